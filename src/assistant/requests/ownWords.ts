import { stripCommandShell } from '../language/moduleCommand';
import { modulePhraseCatalog } from '../language/modulePhrases';
import { anywhere, literally, oneOf, tidy } from '../language/phrases';
import type { AssistantAction } from './assistantAction';
import { parseCrudCreateRequest } from './moduleRequests';

/** What belongs to the request and not to the name that is searched for. */
const REQUEST_WORDS = anywhere(
  'edit, update, change, modify, badilisha, rekebisha, futa, delete, remove, ongeza, add, create, unda, tengeneza, weka, ' +
    'record, rekodi, fungua, onyesha, nionyeshe, nifungulie, tafuta, angalia, nenda, kwenye, open, show, me, find, search, ' +
    'check, list, go to, orodha, data, nipe, toa, export, pdf, excel, xlsx, csv, picha, picture, png, unpaid, paid, not, ' +
    'yet, hazijalipwa, haijalipwa, zisizolipwa, zilizolipwa, ambazo, ambao, statement, taarifa, ledger, summary, details, ' +
    'account, bank, menu, module, gps, live, live tracking, track, tracking, fuatilia, iko wapi, wapi, wote, zote, yote, ' +
    'all, yetu, zetu, wetu, our, my, zangu, wangu, tafadhali, please, sasa, now, leo, today, jana, wiki, week, mwezi, ' +
    'month, huu, hii, hizi, this, last, uliopita, iliyopita, mwaka, year, the, new, mpya',
  'gi',
);
const CONNECTORS = 'za, ya, wa, la, kwa, for, of, from, na, customer, client, mteja, supplier, msambazaji';
const AROUND_NAME = new RegExp(`^(?:${oneOf(CONNECTORS)}\\s+)+|(?:\\s+${oneOf(CONNECTORS)})+$`, 'gi');

/** The name that the user wants to see in a module, in the user's own words. */
export function searchTextFor(moduleId: string, words: string): string | undefined {
  const names = modulePhraseCatalog().find((entry) => entry.moduleId === moduleId)?.phrases ?? [];
  const longestFirst = [...names].sort((a, b) => b.length - a.length).map(literally);
  const rest = stripCommandShell(words)
    .replace(new RegExp(`\\b(?:${longestFirst.join('|')})\\b`, 'gi'), ' ')
    .replace(REQUEST_WORDS, ' ')
    .replace(/[?!.,;:"—–]+(?=\s|$)|(?<=^|\s)["—–-]+/g, ' ');
  const name = tidy(` ${tidy(rest)} `.trim().replace(AROUND_NAME, ''));
  return name.length >= 2 && !new RegExp(`^${oneOf(CONNECTORS)}$`, 'i').test(name) ? name : undefined;
}

/** Names somebody whom the list shall show: "invoice hazijalipwa za KOPEL". */
function isNamed(name: string, words: string): boolean {
  return new RegExp(`\\b${oneOf(CONNECTORS)}\\s+${literally(name)}(?!\\w)`, 'i').test(words);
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
  if (action.kind !== 'navigate_module') return action;
  const search = searchTextFor(action.moduleId, words);
  const searchQuery = search && (action.searchQuery || isNamed(search, words)) ? search : undefined;
  return { ...action, searchQuery };
}
