import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { ModuleId } from '@/core/navigation/moduleIds';

import type { MainTabName } from '@/navigation/roles/workspaces';
import { findWordPositions, type NamedEntity, type TextWord } from '@/records/matching/mentions';
import { matchBareModulePhrase, modulePhraseCatalog } from '../language/modulePhrases';
import type { AssistantAction } from './assistantAction';
import type { UnderstoodRequest } from './readRequest';
import { readFirstMeaning } from './wordMeanings';

/** Names of tabs that aren't modules. */
const TABS: ReadonlyMap<string, MainTabName> = new Map([
  ['track', 'Tracking'],
  ['tracking', 'Tracking'],
  ['ramani', 'Tracking'],
  ['ramani ya magari', 'Tracking'],
  ['map', 'Tracking'],
  ['dashibodi', 'Dashboard'],
  ['dashboard', 'Dashboard'],
]);
/** Other names that people use for modules. */
const OTHER_NAMES: readonly (readonly [name: string, moduleId: ModuleId])[] = [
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
  // Payments are shown with their invoice.
  ['invoice payments', 'invoices'],
  ['bank statement', 'banks'],
  ['bank statements', 'banks'],
  ['malipo ya invoice', 'invoices'],
  // Suppliers are paid for their orders.
  ['supplier payments', 'order-payments'],
  ['suppliers payments', 'order-payments'],
  ['malipo ya suppliers', 'order-payments'],
  ['malipo ya supplier', 'order-payments'],
  ['malipo ya wasambazaji', 'order-payments'],
  ['ripoti', 'reports-center'],
  ['reports', 'reports-center'],
];
const LONGEST_NAME = 6;
/** "Matumizi ya magari" (costs of the trucks) asks about all trucks, not about somebody named "magari". */
const LABELS: readonly string[] = ['trucks', 'customers', 'suppliers', 'owners', 'drivers'];
/** These words belong to the name of a page, as in "customer balances". They aren't a search text. */
const PAGES: readonly string[] = ['payments', 'report', 'records', 'balance'];

const modulesByName = memoizeByObject((catalog: ReturnType<typeof modulePhraseCatalog>) => {
  const names = new Map(OTHER_NAMES);
  for (const { moduleId, phrases } of catalog) {
    for (const phrase of phrases) {
      // Without punctuation, as messages are read: "ripoti: orders" becomes "ripoti orders".
      const name = findWordPositions(phrase)
        .map(({ word }) => word)
        .join(' ');
      if (!names.has(name)) names.set(name, moduleId);
    }
  }
  // A report may have the same name as a module. The module wins.
  for (const { moduleId } of catalog) names.set(moduleId.replaceAll('-', ' '), moduleId);
  return names;
});

/** "Wateja" (customers) alone opens the module, whatever was asked before. */
export function readModuleNameRequest({ words, says, left }: UnderstoodRequest): AssistantAction | null {
  const isName = says.size === 1 && left.length === 0 && !says.has('report') && !says.has('payments');
  const moduleId = isName ? matchBareModulePhrase(words)?.moduleId : undefined;
  return moduleId === undefined ? null : { kind: 'navigate_module', moduleId, hint: 'bare_module_name' };
}

const SAYS_WHY = /^(?:kabla|baada|before|after|ili|because|maana|niangalie|nione|tuone)$/;

/**
 * In "fungua expenses za parking" (open expenses for parking), the module follows the verb, and the search text follows
 * the module.
 */
export function readOpenRequest(
  { words, says, names, periods, pointsBack, except, leftOut }: UnderstoodRequest,
  spokenOf: readonly NamedEntity[] = [],
): AssistantAction | null {
  const asks = (['count', 'amount', 'where', 'when', 'who', 'which'] as const).some((meaning) => says.has(meaning));
  // "Show all trips apart from those to Dar" filters the records. It has no search text.
  const chooses = says.has('without') || except.length + leftOut.length > 0;
  if (!says.has('open')) return null;
  const isNamed = (word: TextWord) => names.some(({ from, to }) => from <= word.from && word.to <= to);
  // True for a word that only connects the module with the search text.
  const isFiller = (word: TextWord) => !isNamed(word) && readFirstMeaning([word.word])?.says === null;
  const all = findWordPositions(words);
  const saidFrom = (at: number) => readFirstMeaning(all.slice(at).map(({ word }) => word));
  const verb = all.findIndex((_, at) => saidFrom(at)?.says === 'open');
  // "Trips that are open" doesn't ask to open anything.
  if (verb < 0 || all.slice(0, verb).some((word) => !isFiller(word))) return null;
  const from = verb + (saidFrom(verb)?.length ?? 1);
  // In "fungua stocks kabla ya kikao" (open stocks before the meeting), the reason isn't a search text.
  const why = all.findIndex(({ word }, at) => at > from && SAYS_WHY.test(word));
  const behind = all.slice(from, why < 0 ? undefined : why);
  // In "fungua truck positions" and "fungua all routes", words with other meanings belong to the module's name.
  const whole = moduleAt(behind);
  if (whole && 'moduleId' in whole && whole.length === behind.length)
    return { kind: 'navigate_module', moduleId: whole.moduleId, hint: 'bare_module_name' };
  if (asks || chooses || periods.length > 0) return null;
  const start = behind.findIndex((word) => !isFiller(word) && readFirstMeaning([word.word])?.says !== 'open');
  const asked = start < 0 ? [] : withStateLast(behind.slice(start), all[verb]?.word);
  const named = moduleAt(asked);
  if (!named) return null;
  // In "open trucks and search 742", "search" isn't part of the search text.
  const isBack = (word: TextWord) =>
    !isNamed(word) && ['that', 'open'].includes(readFirstMeaning([word.word])?.says ?? '');
  const isLabel = ({ word }: TextWord) => LABELS.includes(readFirstMeaning([word])?.says ?? '');
  const said = asked.slice(named.length).filter((word) => !isFiller(word) && !isBack(word));
  // "Customer balances" doesn't search for a customer named "balances".
  const isOfPage = ({ word }: TextWord) => PAGES.includes(readFirstMeaning([word])?.says ?? '');
  const rest = said.every((word) => isLabel(word) || isOfPage(word)) ? [] : said;
  if ('tab' in named) return rest.length === 0 ? { kind: 'navigate_tab', tab: named.tab } : null;
  const { moduleId } = named;
  const isInvoices = moduleId === 'invoices';
  const states = rest.filter(isPaymentState);
  const searched = isInvoices ? rest.filter((word) => !states.includes(word)) : rest;
  const [first, last] = [searched[0], searched.at(-1)];
  const typed = first && last ? words.slice(first.from, last.to) : undefined;
  const known = names.find(({ from, to }) => from === first?.from && to === last?.to)?.meant;
  const invoiceFilter = isInvoices && states.length > 0 ? (says.has('unpaid') ? 'unpaid' : 'paid') : undefined;
  return {
    kind: 'navigate_module',
    moduleId,
    // Searches for the correct name, because a misspelt one finds nothing.
    searchQuery:
      !typed && pointsBack
        ? spokenOf[0]?.name
        : known?.length === 1 && !isPartOf(typed, known[0]?.name)
          ? known[0]?.name
          : typed,
    invoiceFilter,
    hint: 'bare_module_name',
  };
}

function isPaymentState({ word }: TextWord): boolean {
  return ['unpaid', 'paid'].includes(readFirstMeaning([word])?.says ?? '');
}

/** "Open unpaid invoices" is the same as "open invoices, unpaid". "Show unpaid invoices" is answered in the chat. */
function withStateLast(words: readonly TextWord[], verb = ''): readonly TextWord[] {
  const [state, ...others] = words;
  const named = state && isPaymentState(state) && /^(?:open|fungua|go)$/.test(verb) ? moduleAt(others) : null;
  return state && named && 'moduleId' in named && named.moduleId === 'invoices' ? [...others, state] : words;
}

function isPartOf(typed = '', name = ''): boolean {
  return name.toLowerCase().includes(typed.toLowerCase());
}

type NamedModule = { readonly length: number } & ({ readonly moduleId: ModuleId } | { readonly tab: MainTabName });

function moduleAt(words: readonly TextWord[]): NamedModule | null {
  const modules = modulesByName(modulePhraseCatalog());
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
