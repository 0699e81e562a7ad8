/*
 * Sets the search text of an already chosen action anew from the user's own words. The kind of
 * action decides how the words are read, and a name is what remains of them once module phrases
 * and request words are cut out. Where the action had no search text of its own, or is an export,
 * fetch or email, that rest counts only if it directly follows a connector or a module phrase.
 */
import { stripCommandShell } from '../language/moduleCommand';
import { modulePhraseCatalog } from '../language/modulePhrases';
import { anywhere, literally, oneOf, tidy } from '../language/phrases';
import { withCorrectSpelling } from '../language/spelling';
import type { AssistantAction } from './assistantAction';
import { parseCrudCreateRequest } from './newParty';
import { parseAssistantRequest } from './requestParser';

/** What belongs to the request and not to the name that is searched for. */
const REQUEST_WORDS = anywhere(
  'edit, update, change, modify, badilisha, rekebisha, futa, delete, remove, ongeza, add, create, unda, tengeneza, weka, ' +
    'record, rekodi, fungua, onyesha, nionyeshe, nifungulie, tafuta, angalia, nenda, kwenye, open, show, me, find, search, ' +
    'check, list, go to, orodha, data, nipe, toa, export, pdf, excel, xlsx, csv, picha, picture, png, unpaid, paid, not, ' +
    'yet, hazijalipwa, haijalipwa, zisizolipwa, zilizolipwa, ambazo, ambao, statement, taarifa, ledger, summary, details, ' +
    'account, bank, menu, module, gps, live, live tracking, track, tracking, fuatilia, iko wapi, wapi, wote, zote, yote, ' +
    'all, yetu, zetu, wetu, our, my, zangu, wangu, tafadhali, please, sasa, now, leo, today, jana, wiki, week, mwezi, ' +
    'month, whatsapp, csv, spreadsheet, huu, hii, hizi, this, last, uliopita, iliyopita, mwaka, year, the, new, mpya, ' +
    'yangu, langu, overdue, namba ya simu, phone number, benki, benk, wateja, customers, ' +
    'nitumie, tuma, send, email, e-mail, barua pepe, mail, download, pakua, share, save, image, photo, report, ripoti, ' +
    'naomba, nataka, kwangu, to, via, by, as',
  'gi',
);
const CONNECTORS = 'za, ya, wa, la, kwa, for, of, from, na, customer, client, mteja, supplier, msambazaji';
/**
 * Cuts connectors at the two ends only, so one inside a name stays.
 */
const AROUND_NAME = new RegExp(`^(?:${oneOf(CONNECTORS)}\\s+)+|(?:\\s+${oneOf(CONNECTORS)})+$`, 'gi');

/** The name that the user wants to see in a module, in the user's own words. */
export function searchTextFor(moduleId: string, words: string): string | undefined {
  // Alternation takes the first form that fits, so a short phrase placed first would leave the
  // tail of a longer one behind as a name.
  const longestFirst = [...phrasesOf(moduleId)].sort((a, b) => b.length - a.length).map(literally);
  // Module phrases go before the request words, because a phrase that contains such a word would
  // no longer be found whole.
  const rest = stripCommandShell(withCorrectSpelling(words))
    .replace(/\([^)]*\)/g, ' ')
    .replace(new RegExp(`\\b(?:${longestFirst.join('|')})\\b`, 'gi'), ' ')
    .replace(REQUEST_WORDS, ' ')
    .replace(/[?!.,;:"—–]+(?=\s|$)|(?<=^|\s)["—–-]+/g, ' ');
  const name = tidy(` ${tidy(rest)} `.trim().replace(AROUND_NAME, ''));
  // A lone connector can survive the cut, which needs a space beside it: "za ya" becomes "ya", and
  // that is no name.
  return name.length >= 2 && !new RegExp(`^${oneOf(CONNECTORS)}$`, 'i').test(name) ? name : undefined;
}

/** Names somebody whom the list shall show: "invoice hazijalipwa za KOPEL". */
function isNamed(name: string, words: string, moduleId: string): boolean {
  const before = [CONNECTORS, ...phrasesOf(moduleId)].join(',');
  // Looks in the uncorrected words, so a name whose spelling was changed, or that had a word cut
  // from its middle, is not found.
  return new RegExp(`\\b${oneOf(before)}\\s+${literally(name)}(?!\\w)`, 'i').test(words);
}

function phrasesOf(moduleId: string): readonly string[] {
  return modulePhraseCatalog().find((entry) => entry.moduleId === moduleId)?.phrases ?? [];
}

function namedIn(moduleId: string, words: string): string | undefined {
  const search = searchTextFor(moduleId, words);
  return search && isNamed(search, words, moduleId) ? search : undefined;
}

function isDataRequest(
  action: AssistantAction,
): action is AssistantAction<'fetch_data' | 'export_data' | 'export_module_list'> {
  return ['fetch_data', 'export_data', 'export_module_list'].includes(action.kind);
}

function isInvoiceRequest(
  action: AssistantAction,
): action is AssistantAction<
  'email_invoices' | 'export_invoices_pdf' | 'export_invoices_excel' | 'export_invoices_picture'
> {
  return action.kind === 'email_invoices' || action.kind.startsWith('export_invoices_');
}

/**
 * Actions without a module all give '', so two of them compare as equal.
 */
function moduleOf(action: AssistantAction): string {
  return 'moduleId' in action ? action.moduleId : '';
}

/**
 * An action is chosen by the best form of a text; its names are those that the user wrote. What only an example named
 * is left out.
 */
export function inOwnWords(action: AssistantAction, words: string): AssistantAction {
  if (action.kind === 'crud_create') {
    const own = parseCrudCreateRequest(words);
    return own ? { ...action, ...own } : action;
  }
  if (action.kind !== 'navigate_module') {
    const own = parseAssistantRequest(words);
    // The user's own reading counts only if it agrees on kind and module; otherwise the chosen
    // action stays.
    const meant = own.kind === action.kind && moduleOf(own) === moduleOf(action) ? own : action;
    if (isInvoiceRequest(meant)) return { ...meant, searchQuery: namedIn('invoices', words) };
    return isDataRequest(meant) ? { ...meant, searchQuery: namedIn(meant.moduleId, words) } : meant;
  }
  // Whoever makes a new one looks for none.
  if (action.hint === 'create_row') return { ...action, searchQuery: undefined };
  // An action that already had a search text needs no connector before the name; undefined here
  // clears the old text.
  const searchQuery = action.searchQuery ? searchTextFor(action.moduleId, words) : namedIn(action.moduleId, words);
  return { ...action, searchQuery };
}
