/*
 * Turns a request in English or Swahili into the module or tab to open, with an optional search
 * text and invoice filter and a confidence. The request is first prepared, and small talk and
 * owner report requests are turned away. The rest passes through stages: fixed rules for tabs and
 * filtered invoices, a bare module name, further fixed rules, scoring of all modules, and last a
 * customer search by name. The first stage with an answer ends the search, so the order of stages
 * and rules decides between overlapping phrases.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { ALL_MODULES } from '@/navigation/modules/registry';
import type { MainTabName } from '@/navigation/roles/workspaces';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import type { InvoicePaymentFilter } from '../requests/assistantAction';
import { formatSpokenModuleId, matchBareModulePhrase, modulePhraseCatalog } from './modulePhrases';
import { isTruckOwnerReportRequest } from './ownerReportRequest';
import { collapseWhitespace, createPhraseRegex, escapeRegExp, phrasePattern } from './phrases';
import { invoiceFilterFromText } from './reportFormats';
import { isAssistantChitchat } from './smallTalk';
import { prepareAssistantUserText } from './textPreparation';

/** A module or tab that the user asks to open. */
export interface ModuleCommandMatch {
  readonly moduleId: ModuleId;
  /** Opens this tab instead of the module. */
  readonly tab?: MainTabName;
  readonly searchQuery?: string;
  readonly invoiceFilter?: InvoicePaymentFilter;
  /**
   * A rank, not a percentage: fixed rules and bare names give 55 to 90, the name search gives 6,
   * and scored matches start at 8 and have no set upper limit.
   */
  readonly confidence: number;
  readonly reason?: string;
}

const OPENING = new RegExp(
  `^\\s*(?:please\\s+)?${phrasePattern(
    'open, show, go to, check, find, search, list, view, get, navigate, load, display, fungua, onyesha, nenda, angalia, ' +
      'tafuta, export, nataka, naomba, nionyeshe, nielekeze, niweke, peleka, leta, nifungue, take me to, let me see, ' +
      'i want to see, i need to see, want to see, need to see, can i see',
  )}\\s+`,
  'i',
);
/**
 * Nouns such as "invoice" or "statement" count as well, so a request without a verb can still pass
 * as one to open something.
 */
const ACTING = createPhraseRegex(
  'nataka kuona, naomba kuona, nionyeshe, nielekeze, niweke kwenye, peleka kwenye, nifungulie, nifungue, take me, ' +
    'let me see, want to see, need to see, can i see, i need, open, show, go to, check, find, search, list, view, get, ' +
    'navigate, load, display, fungua, onyesha, nenda, angalia, tafuta, export, nataka, naomba, niweke, peleka, leta, edit, ' +
    'update, change, modify, badilisha, rekebisha, delete, remove, futa, create, add, ongeza, unda, post, save, weka, ' +
    'record, rekodi, andika, unpaid, haijalipwa, hazijalipwa, zisizolipwa, invoice, invoices, ankara, statement, ledger, report, ' +
    'ripoti, balance transfer, payment advice, module, menu, dashboard, profile, wasifu',
);
const IN_THE_APP = /\b(?:in|on|from|the|a|an)\s+(?:menu|system|app|qim|harbo)\b/gi;

export function stripCommandShell(text: string): string {
  return collapseWhitespace(text.trim().replace(OPENING, '').replace(IN_THE_APP, ' '));
}

/**
 * The longer forms stand first: with "for" ahead of them, "statement for customer KOPEL" would
 * give "customer kopel" instead of "kopel". There is no `i` flag, so the text must be normalised
 * before.
 */
const TAIL = /\b(?:for customer|for client|for|named|called|ya|wa|kwa)\s+(.+)/;
const NO_NAME = createPhraseRegex(
  'please, now, today, for me, module, screen, page, list, pdf, excel, xlsx, report, ripoti',
  'g',
);

/** The name after words such as "for" or "ya" (of). */
export function extractTailAfterFor(text: string): string {
  return collapseWhitespace((TAIL.exec(normalizeAssistantText(text))?.[1] ?? '').replace(NO_NAME, ' '));
}

/** Whether the text asks to open a screen, or to do something that a screen is for. */
export function impliesModuleNavigation(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (!said) return false;
  const bare = stripCommandShell(text);
  return (
    OPENING.test(text) ||
    ACTING.test(said) ||
    modulePhraseCatalog().some(({ phrases }) => phrases.includes(said) || phrases.includes(bare)) ||
    matchBareModulePhrase(text) !== null
  );
}

function withoutPhrase(text: string, phrase: string): string {
  // Only whole words go: "hr" is not cut out of "three". Escaping keeps signs in a phrase from
  // acting as regex syntax.
  return collapseWhitespace(text.replace(new RegExp(`\\b${escapeRegExp(phrase)}\\b`, 'gi'), ' '));
}

const NO_SEARCH = createPhraseRegex(
  'open, show, check, find, statement, ledger, summary, unpaid, paid, pdf, excel, export, details, account, bank, menu',
  'gi',
);

/** How well a module fits the text, and what the text says besides the module's name. */
function scoreModule(
  { id, title }: ModuleEntry,
  longestFirst: readonly string[],
  text: string,
): { readonly score: number; readonly remainder: string } {
  const said = normalizeAssistantText(text);
  // Phrases are looked up in `said`, which stays unchanged, but are cut from this copy, which
  // keeps the typed case for the search text.
  let remainder = text;
  let score = 0;
  // Cutting longer phrases first keeps a short one from breaking them up and leaving scraps in the
  // search text. All that occur add to the score: with the phrases "roles" and "role", the id
  // "roles" and the title "Roles", the text "roles admin" gets 15 + 14 for the phrases, 12 for the
  // id, 15.25 for the title and 3 for the title's word, 59.25 in all, and leaves "admin".
  for (const phrase of longestFirst) {
    if (!said.includes(phrase)) continue;
    score += 10 + phrase.length;
    remainder = withoutPhrase(remainder, phrase);
  }
  if (said.includes(id) || said.includes(formatSpokenModuleId(id))) {
    score += 12;
    remainder = withoutPhrase(withoutPhrase(remainder, id), formatSpokenModuleId(id));
  }
  const name = normalizeAssistantText(title);
  if (name.length >= 4 && said.includes(name)) {
    score += 14 + name.length / 4;
    remainder = withoutPhrase(remainder, name);
  }
  const words = said.split(' ');
  score += 3 * name.split(' ').filter((word) => word.length >= 4 && words.includes(word)).length;
  return { score, remainder: collapseWhitespace(remainder.replace(NO_SEARCH, ' ')) };
}

let longestFirstById: ReadonlyMap<string, readonly string[]> | undefined;

function phrasesLongestFirst(moduleId: ModuleId): readonly string[] {
  // Built on first use and then kept, so later changes to the catalog are not seen. The phrases
  // are copied because `sort` would reorder the catalog's own list.
  longestFirstById ??= new Map(
    modulePhraseCatalog().map((entry) => [entry.moduleId, [...entry.phrases].sort((a, b) => b.length - a.length)]),
  );
  return longestFirstById.get(moduleId) ?? [];
}

function bestScored(text: string): (ModuleCommandMatch & { readonly remainder: string }) | null {
  let best: (ModuleCommandMatch & { readonly remainder: string }) | null = null;
  for (const entry of ALL_MODULES) {
    const { score, remainder } = scoreModule(entry, phrasesLongestFirst(entry.id), text);
    // A tie keeps the module that comes first in `ALL_MODULES`, and a score of 0 never wins.
    if (score > (best?.confidence ?? 0)) best = { moduleId: entry.id, confidence: score, remainder };
  }
  return best;
}

/** A request, prepared for the rules below. */
interface Said {
  /** The normalised request. */
  readonly text: string;
  readonly filter?: InvoicePaymentFilter;
  readonly opens: boolean;
  /** The text to search for: a name after "for", or what is left of the request without `words`. */
  search(words: RegExp): string | undefined;
}

type FixedRule = (said: Said) => ModuleCommandMatch | null;

const DASHBOARD = createPhraseRegex('dashboard, dashbord, nyumbani, home page, home tab');
const PROFILE = createPhraseRegex('profile, wasifu, akaunti yangu, account settings');
const INVOICES = /\binvoice|ankara\b/;
const BANK_STATEMENT = createPhraseRegex(
  'bank statement, bank ledger, account statement, bank transactions, statement ya benki, statement ya benk, statement ya bank',
);
const STATEMENT = createPhraseRegex('statement, ledger, account summary, customer balance, balance statement');
const TRACKING = createPhraseRegex('live tracking, track live, gps, fuatilia, route tracking');
const TRUCKS = createPhraseRegex('trucks, lori, magari');
const TRIPS = createPhraseRegex('trip, trips, safari');
const REPORT = createPhraseRegex('report, ripoti');

/**
 * Global patterns are for cutting out words only. With `test` they would remember where they
 * stopped and could miss the next match, hence the separate patterns above.
 */
const BANK_WORDS = createPhraseRegex(
  'bank statement, bank ledger, account statement, statement ya benki, statement ya benk, statement ya bank',
  'gi',
);
const STATEMENT_WORDS = createPhraseRegex('statement, ledger, summary, check, show, find', 'gi');
const TRACKING_WORDS = createPhraseRegex('live tracking, track, tracking, gps, fuatilia', 'gi');
const TRUCK_WORDS = createPhraseRegex('truck, trucks, lori, magari', 'gi');
const TRIP_WORDS = createPhraseRegex('trip, trips, safari', 'gi');

/** Opens the module with a search. If the request names nothing to search for, opens the tab with the same records. */
function searchOrTab(
  said: Said,
  [moduleId, tab, name]: readonly [ModuleId, MainTabName, string],
  words: RegExp,
  [found, plain]: readonly [number, number],
): ModuleCommandMatch {
  const searchQuery = said.search(words);
  // "gps T 123 ABC" leaves "T 123 ABC" and searches routes with 80; "live tracking" leaves nothing
  // and opens the Tracking tab with 75. A single leftover letter does not count as a name.
  return searchQuery && searchQuery.length >= 2
    ? { moduleId, searchQuery, confidence: found, reason: `${name}_search` }
    : { moduleId, tab, confidence: plain, reason: `${name}_tab` };
}

/** The first rule that matches decides. */
const BEFORE_BARE_NAMES: readonly FixedRule[] = [
  ({ text, opens }) =>
    DASHBOARD.test(text) && opens
      ? { moduleId: 'stats', tab: 'Dashboard', confidence: 88, reason: 'dashboard_tab' }
      : null,
  ({ text, opens }) =>
    PROFILE.test(text) && opens ? { moduleId: 'users', tab: 'Profile', confidence: 88, reason: 'profile_tab' } : null,
  ({ text, opens, filter }) => {
    if (!filter || !INVOICES.test(text) || !opens) return null;
    const confidence = filter === 'unpaid' ? 90 : 88;
    return { moduleId: 'invoices', invoiceFilter: filter, confidence, reason: `${filter}_invoices` };
  },
];
/**
 * Bank statements must come before customer statements: "account statement" fits both patterns and
 * has no word "bank" that would keep it out of the second. Truck requests need a sign of opening,
 * so "Trucks T 123 ABC" yields nothing here, while "safari T 123 ABC" is enough for trips.
 */
const AFTER_BARE_NAMES: readonly FixedRule[] = [
  (said) =>
    BANK_STATEMENT.test(said.text)
      ? { moduleId: 'banks', searchQuery: said.search(BANK_WORDS), confidence: 90, reason: 'bank_statement' }
      : null,
  (said) =>
    STATEMENT.test(said.text) && !/\bbank\b/.test(said.text)
      ? {
          moduleId: 'customers',
          searchQuery: said.search(STATEMENT_WORDS),
          confidence: 85,
          reason: 'customer_statement',
        }
      : null,
  (said) =>
    TRACKING.test(said.text) && !/\breport\b/.test(said.text)
      ? searchOrTab(said, ['routes', 'Tracking', 'tracking'], TRACKING_WORDS, [80, 75])
      : null,
  (said) =>
    TRUCKS.test(said.text) && !REPORT.test(said.text) && said.opens
      ? searchOrTab(said, ['trucks', 'Trucks', 'trucks'], TRUCK_WORDS, [78, 70])
      : null,
  (said) =>
    TRIPS.test(said.text) && !/\breport\b/.test(said.text)
      ? searchOrTab(said, ['trips', 'Trips', 'trips'], TRIP_WORDS, [78, 70])
      : null,
];

function firstMatch(rules: readonly FixedRule[], said: Said): ModuleCommandMatch | null {
  for (const rule of rules) {
    const match = rule(said);
    if (match) return match;
  }
  return null;
}

/** Finds the module or tab that a text asks to open, with its search text and filter. */
export function matchModuleCommand(text: string): ModuleCommandMatch | null {
  const asked = prepareAssistantUserText(text).primary;
  if (!asked || isAssistantChitchat(asked) || isTruckOwnerReportRequest(asked)) return null;
  const bare = stripCommandShell(asked);
  // An empty tail must become undefined, or the `??` in `search` would take it instead of the
  // leftover words.
  const tail = extractTailAfterFor(asked) || undefined;
  const invoiceFilter = invoiceFilterFromText(asked);
  const said: Said = {
    text: normalizeAssistantText(asked),
    filter: invoiceFilter === 'all' ? undefined : invoiceFilter,
    opens: impliesModuleNavigation(asked),
    // A name after "for" wins and is in normalised form ("kopel"), whereas leftover words keep the
    // typed case ("NMB").
    search: (words) => tail ?? (collapseWhitespace(bare.replace(words, ' ')) || undefined),
  };
  const onInvoices = (moduleId: ModuleId) => (moduleId === 'invoices' ? said.filter : undefined);

  const fixed = firstMatch(BEFORE_BARE_NAMES, said);
  if (fixed) return fixed;
  // "open the menu" strips to nothing, so the whole request is used then.
  const named = matchBareModulePhrase(bare || said.text);
  if (named) {
    const { moduleId } = named;
    return { moduleId, invoiceFilter: onInvoices(moduleId), confidence: 55, reason: 'bare_module_name' };
  }
  const later = firstMatch(AFTER_BARE_NAMES, said);
  if (later) return later;

  const scored = bestScored(bare || said.text);
  // One phrase gives at least 11 points. The threshold stops matches made only of one or two title
  // words, worth 3 each.
  if (scored && scored.confidence >= 8 && said.opens) {
    const { moduleId, confidence, remainder } = scored;
    // Here the leftover comes before the tail, the reverse of `search`, since the module's own
    // words are already cut from it.
    const searchQuery = remainder.length >= 2 ? remainder : tail;
    return { moduleId, searchQuery, invoiceFilter: onInvoices(moduleId), confidence };
  }
  // As a last resort, a name without a known module, as in "tafuta kwa KOPEL", is taken for a
  // customer's.
  return tail && tail.length >= 2 && said.opens
    ? { moduleId: 'customers', searchQuery: tail, confidence: 6, reason: 'name_search_customers' }
    : null;
}
