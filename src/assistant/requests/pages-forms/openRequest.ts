import { matchBareModulePhrase, modulePhraseCatalog } from '@/assistant/language/guessed-commands/modulePhrases';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import type { Meaning } from '@/assistant/requests/meanings';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { meaningAt, nearestWord } from '@/assistant/requests/said-with/askedWords';
import type { AskedBefore, ConversationMemory } from '@/assistant/turn/conversationMemory';
import { oncePer } from '@/core/json/oncePer';
import type { MainTabName } from '@/navigation/roles/workspaces';
import { type TextWord, textWords } from '@/records/matching/mentions';

/** Tabs whose names belong to no module. */
const TABS: ReadonlyMap<string, MainTabName> = new Map([
  ['track', 'Tracking'],
  ['tracking', 'Tracking'],
  ['ramani', 'Tracking'],
  ['ramani ya magari', 'Tracking'],
  ['map', 'Tracking'],
  ['dashibodi', 'Dashboard'],
  ['dashboard', 'Dashboard'],
]);
/** What people call modules beside their names. */
const OTHER_NAMES = [
  ['payroll', 'hr'],
  ['tasks', 'planner'],
  ['kazi zangu', 'planner'],
  ['reminders', 'planner'],
  ['documents', 'truck-documents'],
  ['hati', 'truck-documents'],
  ['leave', 'hr'],
  ['likizo', 'hr'],
  ['mishahara', 'hr'],
  ['malipo ya mishahara', 'hr'],
  ['maintenance', 'fleet-maintenance'],
  ['matengenezo', 'fleet-maintenance'],
  ['ripoti za wamiliki', 'truck-owners'],
  ['ripoti za wamiliki wa magari', 'truck-owners'],
  ['ripoti za wamiliki wa malori', 'truck-owners'],
  ['gharama za mwezi', 'monthly-expenses'],
  ['matumizi ya mwezi', 'monthly-expenses'],
  // Payments stand with their invoice.
  ['invoice payments', 'invoices'],
  ['malipo ya invoice', 'invoices'],
  ['malipo ya wateja', 'invoices'],
  ['customer payments', 'invoices'],
  // What suppliers are paid for are their orders.
  ['supplier payments', 'order-payments'],
  ['suppliers payments', 'order-payments'],
  ['malipo ya suppliers', 'order-payments'],
  ['malipo ya supplier', 'order-payments'],
  ['malipo ya wasambazaji', 'order-payments'],
  ['tyres', 'fleet-maintenance'],
  ['breakdowns', 'fleet-maintenance'],
  ['payment requests', 'requests-approvals'],
  ['requests', 'requests-approvals'],
  ['drivers', 'employees'],
  ['ripoti', 'reports-center'],
  ['reports', 'reports-center'],
] as const;
const LONGEST_NAME = 6;
/** "Matumizi ya magari" looks for nobody called so. */
const LABELS: readonly string[] = ['trucks', 'trips', 'customers', 'suppliers', 'owners', 'drivers'];
/** The end of a page's name, and nothing that is on it. */
const PAGES: readonly string[] = ['payments', 'report', 'records', 'balance'];

const modulesByName = oncePer((catalog: ReturnType<typeof modulePhraseCatalog>) => {
  const names = new Map<string, string>(OTHER_NAMES);
  for (const { moduleId, phrases } of catalog) {
    for (const phrase of phrases) {
      // As a message is read: "ripoti: orders" without its colon.
      const name = textWords(phrase)
        .map(({ word }) => word)
        .join(' ');
      if (!names.has(name)) names.set(name, moduleId);
    }
  }
  // A module's own id beats the name that a report shares with it.
  for (const { moduleId } of catalog) names.set(moduleId.replaceAll('-', ' '), moduleId);
  return names;
});

/** "Wateja" and nothing else opens them, whatever was spoken of before. */
export function bareModule({ words, says, left }: ReadRequest): AssistantAction | null {
  const isName = says.size === 1 && left.length === 0 && !says.has('report') && !says.has('payments');
  const moduleId = isName ? matchBareModulePhrase(words)?.moduleId : undefined;
  return moduleId === undefined ? null : { kind: 'navigate_module', moduleId, hint: 'bare_module_name' };
}

const SAYS_WHEN = /^(?:kabla|baada|before|after)$/;
const SAYS_WHY = /^(?:ili|because|maana|niangalie|nione|tuone|nataka|ninataka|tunataka|nahitaji|want|need)$/;

/** "…, I want to edit the trailer of T 402 DAB": whichever record the reason names is looked for. */
function namedInReason({ words, names, plates, numbers }: ReadRequest, from: number): string | undefined {
  const said = words.slice(from).toUpperCase();
  const called = names.flatMap(({ from: at, meant }) => (at >= from && meant.length === 1 ? meant : []));
  return [...plates, ...numbers].find((one) => said.includes(one.toUpperCase())) ?? called[0]?.name;
}

/** "Fungua hiyo invoice" is the one that was spoken of, "fungua invoice zao" are those of a customer. */
function pointedAt({ says }: ReadRequest, { names, plates, numbers, told }: AskedBefore): string | undefined {
  const [number, anotherNumber] = told?.numbers.length ? told.numbers : numbers;
  const [plate, anotherPlate] = plates.length > 0 ? plates : (told?.plates ?? []);
  if (says.has('invoices') && number && !anotherNumber && isInvoiceNumber(number)) return number;
  if (says.has('trucks') && plate && !anotherPlate) return plate;
  return names[0]?.name;
}

/** "Sasa invoices", right behind "fungua ukurasa wa madereva", wants the next page. */
export function nextPage(read: ReadRequest, { lastActionKind, lastAsked }: ConversationMemory): AssistantAction | null {
  const { words, says, names, plates, numbers, left } = read;
  const isOnlyPage = says.size === 1 && names.length + plates.length + numbers.length + left.length === 0;
  const wasOpened = lastActionKind === 'navigate_module' && lastAsked?.says.includes('open');
  if (!isOnlyPage || !wasOpened) return null;
  return openRequest({ ...read, words: `fungua ${words}`, says: new Set<Meaning>(['open', ...says]) });
}

/** "Fungua expenses za parking": behind the verb stands the module, and behind its name what to search for. */
export function openRequest(read: ReadRequest, before?: AskedBefore): AssistantAction | null {
  const { words, says, names, periods, pointsBack, except, leftOut } = read;
  const asks = (['count', 'amount', 'where', 'when', 'who', 'which'] as const).some((meaning) => says.has(meaning));
  // "Show all trips apart from those to Dar" looks for nothing called so.
  const chooses = says.has('without') || except.length + leftOut.length > 0;
  if (!says.has('open') || asks || chooses || periods.length > 0) return null;
  const isNamed = (word: TextWord) => names.some(({ from, to }) => from <= word.from && word.to <= to);
  // Only connects the module with what is searched for.
  const isFiller = (word: TextWord) => !isNamed(word) && meaningAt([word.word])?.says === null;
  // "Open trucks and search 742", "fungua hizo breakdown"
  const isBack = (word: TextWord) => !isNamed(word) && ['that', 'open'].includes(meaningAt([word.word])?.says ?? '');
  const all = textWords(words);
  const saidFrom = (at: number) => understoodAt(all.slice(at).map(({ word }) => word));
  const verb = all.findIndex((_, at) => saidFrom(at)?.says === 'open');
  // "Trips that are open" opens nothing.
  if (verb < 0 || all.slice(0, verb).some((word) => !isFiller(word))) return null;
  const from = verb + (saidFrom(verb)?.length ?? 1);
  // "Fungua stocks kabla ya kikao": it says why, and is sought nowhere.
  const aside = all.find(({ word }, at) => at > from && (SAYS_WHEN.test(word) || SAYS_WHY.test(word)));
  const behind = all.slice(from, aside && all.indexOf(aside));
  const inReason = aside && SAYS_WHY.test(aside.word) ? namedInReason(read, aside.from) : undefined;
  const start = behind.findIndex((word) => !isFiller(word) && !isBack(word));
  const named = start < 0 ? null : moduleAt(behind.slice(start));
  if (!named) return null;
  const isLabel = ({ word }: TextWord) => LABELS.includes(meaningAt([word])?.says ?? '');
  const said = behind.slice(start + named.length).filter((word) => !isFiller(word) && !isBack(word));
  // "Customer balances" looks for nobody called so.
  const isOfPage = ({ word }: TextWord) => PAGES.includes(meaningAt([word])?.says ?? '');
  const rest = said.every((word) => isLabel(word) || isOfPage(word)) ? [] : said;
  if ('tab' in named) return rest.length === 0 ? { kind: 'navigate_tab', tab: named.tab } : null;
  const { moduleId } = named;
  const isInvoices = moduleId === 'invoices';
  const states = rest.filter(({ word }) => ['unpaid', 'paid'].includes(meaningAt([word])?.says ?? ''));
  const searched = isInvoices ? rest.filter((word) => !states.includes(word)) : rest;
  const [first, last] = [searched[0], searched.at(-1)];
  // "Trela iliyofungwa kwenye T 617 DAR" asks, and is called nothing so.
  if (searched.length > 1 && searched.some(({ word }) => DOES.test(word))) return null;
  const typed = first && last ? words.slice(first.from, last.to) : undefined;
  const known = names.find(({ from, to }) => from === first?.from && to === last?.to)?.meant;
  const invoiceFilter = isInvoices && states.length > 0 ? (says.has('unpaid') ? 'unpaid' : 'paid') : undefined;
  return {
    kind: 'navigate_module',
    moduleId,
    // A name that was misspelt finds nothing.
    searchQuery: typed
      ? known?.length === 1 && !isPartOf(typed, known[0]?.name)
        ? known[0]?.name
        : typed
      : (inReason ?? (pointsBack && before ? pointedAt(read, before) : undefined)),
    invoiceFilter,
    hint: 'bare_module_name',
  };
}

/** Trips have no letters. */
const isInvoiceNumber = (number: string) => /^(?!so-)[a-z]/i.test(number);

const DOES = /^(?:i|zi|li|ya|a|wa)li(?:yo|zo|lo|ye|o)[a-z]{3,}$/;

function isPartOf(typed = '', name = ''): boolean {
  return name.toLowerCase().includes(typed.toLowerCase());
}

/** Also where it is misspelt. */
function understoodAt(words: readonly string[]): ReturnType<typeof meaningAt> {
  const [first = ''] = words;
  return meaningAt(words) ?? meaningAt([nearestWord(first) ?? '']);
}

/** What a name says, in any language: "stoo" is "stock". Empty where a word of it isn't known. */
function meaningOfName(words: readonly string[]): string {
  const said: string[] = [];
  for (let at = 0; at < words.length; ) {
    const meant = understoodAt(words.slice(at));
    if (!meant) return '';
    if (meant.says) said.push(meant.says);
    at += meant.length;
  }
  return said.sort().join(' ');
}

const modulesByMeaning = oncePer((modules: ReadonlyMap<string, string>) => {
  const byMeaning = new Map<string, string>();
  // A module's own name beats others that say the same.
  const isOwn = ([name, id]: readonly [string, string]) => name === id.replaceAll('-', ' ');
  const isReport = ([name, id]: readonly [string, string]) =>
    id.startsWith('reports-') && !/\b(?:ripoti|reports?)\b/.test(name);
  const names = [...modules].filter((each) => !isReport(each)).sort((a, b) => Number(isOwn(b)) - Number(isOwn(a)));
  for (const [name, moduleId] of names) {
    const meaning = meaningOfName(name.split(' '));
    if (meaning && !byMeaning.has(meaning)) byMeaning.set(meaning, moduleId);
  }
  return byMeaning;
});

type NamedModule = { readonly length: number } & ({ readonly moduleId: string } | { readonly tab: MainTabName });

function moduleAt(words: readonly TextWord[]): NamedModule | null {
  const modules = modulesByName(modulePhraseCatalog());
  // Only a whole name, and nothing to search for, may be said in other words: "matumizi binafsi", "stoo".
  const byMeaning = modulesByMeaning(modules).get(meaningOfName(words.map(({ word }) => word)));
  const whole = words.map(({ word }) => word).join(' ');
  const isExact = modules.has(whole) || TABS.has(whole);
  if (byMeaning !== undefined && !isExact) return { moduleId: byMeaning, length: words.length };
  for (let length = Math.min(LONGEST_NAME, words.length); length > 0; length -= 1) {
    const name = words
      .slice(0, length)
      .map(({ word }) => word)
      .join(' ');
    const tab = TABS.get(name);
    if (tab) return { tab, length };
    const moduleId = modules.get(name);
    if (moduleId) return { moduleId, length };
  }
  return null;
}
