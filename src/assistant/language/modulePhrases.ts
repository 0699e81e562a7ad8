import type { ModuleId } from '@/core/navigation/moduleIds';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { ALL_MODULES } from '@/navigation/modules/registry';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** What people call a module, besides its id and title. */
const MODULE_EXTRA_PHRASES: Readonly<Partial<Record<ModuleId, string>>> = {
  'reports-center': 'kituo cha ripoti, ripoti zote, reports',
  suppliers: 'wasambazaji, msambazaji, supplier',
  customers: 'wateja, mteja, wateja wote, customer, client, clients',
  creditors: 'wafanyabiashara wa mkopo, mkopeshaji, creditor',
  debtors: 'wadaiwa, mdaiwa, debtor, deni',
  'truck-owners': 'wamiliki wa magari, mmiliki wa lori, truck owner, truck owners',
  'reports-invoices': 'ripoti za ankara, ripoti ya ankara, invoice report',
  'reports-trips': 'ripoti za safari, ripoti ya safari, trip report',
  'reports-trucks': 'ripoti za magari, ripoti ya lori, truck report',
  'reports-expenses': 'ripoti za matumizi, ripoti ya gharama, expense report',
  'reports-expense-type-export': 'financial export, ripoti matumizi, ripoti ya faida, profit report, p/l',
  'reports-personal-expenses': 'ripoti personal expense, ripoti gharama za mmiliki',
  'reports-orders': 'ripoti za order, ripoti ya order, order report',
  'reports-truck-indirect': 'ripoti gharama za mwezi, truck indirect report',
  'reports-route-expenses': 'ripoti gharama za route, route expense report',
  'reports-tracking': 'ripoti tracking, ripoti fuatilia, tracking report',
  'reports-stocks': 'ripoti stock, ripoti hifadhi, stock report',
  trucks: 'lori, magari, magari ya usafiri, truck, trucks',
  trailers: 'trela, trela zote, trailer, trailers',
  trips: 'safari, safari zote, trip, trips',
  routes: 'njia, ratiba, tracking list, fuatilia, route, routes',
  invoices: 'ankara, ankara zote, invoice, invoices',
  'my-invoices': 'ankara zangu, invoice zangu, my invoices',
  banks: 'benk, akaunti za benk, bank accounts, bank account',
  'bank-transfers': 'balance transfer, balance transfers, hamisha salio, hamisha pesa',
  'cash-transfers': 'hamisha fedha, cash transfer, cash transfers',
  'cash-deposits': 'weka fedha, cash deposit, cash deposits, deposit',
  'cash-withdraws': 'toa benk, toa pesa benk, cash withdraw, cash withdrawal',
  'supplier-topups': 'supplier topup, supplier top-up, ongeza supplier',
  'supplier-balances': 'salio la supplier, salio ya wasambazaji, supplier balance',
  payments: 'malipo ya matumizi, malipo ya gharama, expense payments, expense payment',
  transactions: 'miamala, muamala, transaction, transactions',
  'monthly-expenses': 'gharama ya mwezi, matumizi ya mwezi, monthly expense, indirect expense',
  'payment-plans': 'mpango wa malipo, payment plan, order payment plan, malipo ya order',
  'monthly-payments': 'malipo ya mwezi, monthly payment, monthly payments',
  expenses: 'matumizi, gharama, expense, expenses',
  'expense-types': 'aina za gharama, expense types, expense type',
  'personal-revenues': 'mapato ya mmiliki, mapato binafsi, revenue binafsi, personal revenue, personal revenues',
  'personal-expenses': 'gharama ya mmiliki, personal expense, personal expenses',
  users: 'watumiaji, mtumiaji, user, users',
  roles: 'majukumu, role, roles',
  employees: 'wafanyakazi, mfanyakazi, employee, employees',
  guarantors: 'wadhamini, mdhamini, guarantor, guarantors',
  brands: 'brand, brands, chapa',
  designations: 'designation, designations, cheo',
  'registration-names': 'jina la usajili, majina ya usajili, registration name',
  'sales-by-registration': 'mauzo kwa usajili, sales by registration',
  'pl-by-registration': 'faida hasara, p/l by registration, profit loss registration',
  'payment-types': 'aina za malipo, payment types, payment type',
  'document-types': 'aina za nyaraka, document types',
  positions: 'nafasi za lori, truck positions, position',
  'permit-providers': 'wapa kibali, permit providers, permit provider',
  'permit-provider-brands': 'permit provider brands',
  'tracking-summaries': 'muhtasari wa tracking, tracking summaries',
  'stock-items': 'vitu vya stock, stock items, stock catalog',
  stocks: 'hifadhi, inventory, stock, stocks',
  'stock-orders': 'agizo la stock, stock orders, stock order',
  'long-due-orders': 'long due, maagizo ya kale, orders zisizolipwa, unpaid orders, long due orders',
  'order-payments': 'malipo ya order, order payments, order payment',
  'route-documents': 'nyaraka za route, route documents',
  'truck-documents': 'nyaraka za lori, truck documents',
  'trailer-documents': 'nyaraka za trela, trailer documents',
  'routes-open': 'routes wazi, open routes, safari wazi, active routes',
  'routes-needing-invoice': 'bila invoice, bila ankara, haija invoice, routes bila invoice, going return bila invoice',
  'routes-closed': 'routes zote, all routes, closed routes',
  'owner-assets': 'thamani ya mali, owner assets, asset values',
  stats: 'takwimu, muhtasari wa mfumo, system stats, stats',
  'metadata-trucks': 'metadata trucks, truck metadata',
};

export interface ModulePhraseEntry {
  readonly moduleId: ModuleId;
  readonly phrases: readonly string[];
}

export interface ModulePhraseMatch {
  readonly moduleId: ModuleId;
  readonly phrase: string;
}

export function formatSpokenModuleId(moduleId: ModuleId): string {
  return moduleId.replaceAll('-', ' ');
}

function phrasesOf({ id, title }: ModuleEntry): readonly string[] {
  const name = normalizeAssistantText(title);
  const extra = (MODULE_EXTRA_PHRASES[id] ?? '').split(', ').map(normalizeAssistantText);
  const phrases = [formatSpokenModuleId(id), name, name.replace(/^ripoti:\s*/, ''), ...extra];
  return [...new Set(phrases)].filter(({ length }) => length >= 2);
}

export function buildModulePhraseCatalog(): readonly ModulePhraseEntry[] {
  return ALL_MODULES.map((entry) => ({ moduleId: entry.id, phrases: phrasesOf(entry) }));
}

let catalog: readonly ModulePhraseEntry[] | undefined;

/** In the order of the module registry. If two modules fit equally well, the first one wins. */
export function modulePhraseCatalog(): readonly ModulePhraseEntry[] {
  catalog ??= buildModulePhraseCatalog();
  return catalog;
}

/** The longest phrase that fits. If several are equally long, the first one wins. */
function longest(fits: (phrase: string, entry: ModulePhraseEntry) => boolean): ModulePhraseMatch | null {
  let best: ModulePhraseMatch | null = null;
  for (const entry of modulePhraseCatalog()) {
    for (const phrase of entry.phrases) {
      const isLonger = phrase.length > (best?.phrase.length ?? 0);
      if (isLonger && fits(phrase, entry)) best = { moduleId: entry.moduleId, phrase };
    }
  }
  return best;
}

/** Finds a module by a text that contains nothing but its name. */
export function matchBareModulePhrase(text: string): ModulePhraseMatch | null {
  const name = normalizeAssistantText(text)
    .replace(/[.!?]+$/, '')
    .trim();
  if (name.length < 2) return null;
  return longest((phrase, { moduleId }) => phrase === name || formatSpokenModuleId(moduleId) === name);
}

/** Finds the longest module name in a text, even inside a longer word. */
export function findModuleIdInText(text: string): ModulePhraseMatch | null {
  const said = normalizeAssistantText(text);
  return said ? longest((phrase) => phrase.length >= 3 && said.includes(phrase)) : null;
}

export function moduleIdsMatchingWord(word: string): readonly ModuleId[] {
  const wanted = normalizeAssistantText(word);
  if (wanted.length < 2) return [];
  return ALL_MODULES.filter(({ id, title }) => `${id} ${title}`.toLowerCase().includes(wanted)).map(({ id }) => id);
}
