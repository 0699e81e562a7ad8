import type { MainTabName } from '@/navigation/roles/workspaces';

import { isMenuListRequest } from '../help/capabilities';
import { matchModuleCommand, stripCommandShell } from '../language/moduleCommand';
import { matchBareModulePhrase } from '../language/modulePhrases';
import { SOME_DAYS } from '../language/periods';
import { atStart, oneOf } from '../language/phrases';
import { hasQuestionWord, isAssistantQuestion } from '../language/questionTests';
import { namesFileFormat } from '../language/reportFormats';
import { parseInvoiceRef } from '../reading/readInvoiceReference';
import { planIn } from '../schedules/planIn';
import type { ConversationMemory } from '../turn/conversationMemory';
import type { AssistantAction } from './assistantAction';
import { stripExecuteCommandPrefix } from './confirmationRules';
import { type ResolvedIntent, resolveIntent } from './intentResolution';
import { inOwnWords, searchTextFor } from './ownWords';
import { moduleMatchToAction, parseAssistantRequest } from './requestParser';

const OPENS = atStart('fungua, nifungulie, nifungue, open, go to, nenda, tafuta, find, search');
const LOOKS = atStart('fungua, nifungulie, nifungue, open, go to, nenda, show, onyesha');
const OPENS_BY_NAME = 20;
/** Tabs whose names belong to no module. */
const TABS: ReadonlyMap<string, MainTabName> = new Map([
  ['track', 'Tracking'],
  ['tracking', 'Tracking'],
  ['dashibodi', 'Dashboard'],
]);

/** What people call modules beside their names. */
const OTHER_NAMES: ReadonlyMap<string, string> = new Map([
  ['payroll', 'hr'],
  ['mishahara', 'hr'],
]);

/** "Fungua wafanyakazi" opens them, whatever else such words may ask for. */
function moduleToOpen(words: string): AssistantAction | null {
  if (!OPENS.test(words) || namesFileFormat(words) || isMenuListRequest(words)) return null;
  const name = stripCommandShell(words);
  const tab = TABS.get(name.toLowerCase());
  if (tab) return { kind: 'navigate_tab', tab };
  const moduleId = OTHER_NAMES.get(name.toLowerCase()) ?? matchBareModulePhrase(name)?.moduleId;
  if (moduleId) return { kind: 'navigate_module', moduleId, hint: 'bare_module_name' };
  const match = matchModuleCommand(words);
  return match && match.confidence >= OPENS_BY_NAME ? moduleMatchToAction(match) : null;
}

const LOOKS_FOR_ONE = new RegExp(
  `^(?:${oneOf(
    'invoice, ankara, fungua, onyesha, nionyeshe, tafuta, angalia, nipe, nitumie, naomba, open, show, find, search, get, ' +
      'send, me, export, download, pdf, excel, picha, ya, namba, nambari, number, tafadhali, please',
  )}\\b|[\\s#.:-])+$`,
  'i',
);

/** "Nipe invoice HC-0193 pdf" is about that invoice, not about the whole list. */
function invoiceToOpen(words: string): AssistantAction | null {
  const number = /\b(?:invoice|ankara)\b/i.test(words) ? parseInvoiceRef(words) : null;
  if (!number || !LOOKS_FOR_ONE.test(words.replace(number, ' '))) return null;
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: number, hint: 'bare_module_name' };
}

/** What a message asks for, when no conversation has taken it. */
export function understandRequest(words: string, memory: ConversationMemory): ResolvedIntent {
  const invoice = invoiceToOpen(words);
  if (invoice) return { action: invoice };
  const plan = planIn(words);
  if (plan) return { action: plan };
  const opened = moduleToOpen(words);
  if (opened) return { action: inOwnWords(opened, words) };
  const own = parseAssistantRequest(words);
  // "nitumie" asks for a mail, however near a file is, and an owner's report is no list of owners.
  if (own.kind.startsWith('email_') || own.kind === 'export_truck_owner_report') {
    return { action: inOwnWords(own, words) };
  }
  const { action, guessedFrom } = resolveWithoutPrefix(words, memory);
  if (opensBySound(action, words) || asksAboutSome(action, words)) {
    return { action: { kind: 'ask_question', question: words } };
  }
  const named = matchBareModulePhrase(words);
  if (named && soundsLikeQuestion(action)) {
    return { action: { kind: 'navigate_module', moduleId: named.moduleId, hint: 'bare_module_name' } };
  }
  return { action: inOwnWords(action, words), guessedFrom };
}

const WRITES = ['create_row', 'edit_row', 'edit_or_delete'];

/** Who asks how many invoices are unpaid wants the number, not the list. */
function opensBySound(action: AssistantAction, words: string): boolean {
  if (action.kind !== 'navigate_tab' && action.kind !== 'navigate_module') return false;
  if (action.kind === 'navigate_module') {
    const { hint = '', moduleId, searchQuery = '' } = action;
    if (WRITES.includes(hint)) return false;
    // "Malipo ya jana" names nobody.
    if (hint === 'name_search_customers') {
      return searchTextFor(moduleId, words)?.toLowerCase() !== searchQuery.toLowerCase();
    }
  }
  const asks = isAssistantQuestion(words) || hasQuestionWord(words);
  return asks && !LOOKS.test(words) && !matchBareModulePhrase(words);
}

const COUNTS =
  /\b(?:how many|ngapi|mangapi|wangapi|count|idadi|kuna|tuna|tunao|tunazo|ni|do|does|we|have|are|is|there|in|total|jumla)\b/gi;

/** "How many trips did we do this month?" isn't answered by the list of all trips. */
function asksAboutSome(action: AssistantAction, words: string): boolean {
  if (action.kind !== 'fetch_data' || !(hasQuestionWord(words) || isAssistantQuestion(words))) return false;
  return SOME_DAYS.test(words) || searchTextFor(action.moduleId, words.replace(COUNTS, ' ')) !== undefined;
}

/** Names of modules such as "Document types" and "Cargo jobs" hold words that questions are known by. */
function soundsLikeQuestion(action: AssistantAction): boolean {
  if (action.kind === 'ops_brief') return action.topic === 'documents' && action.query !== '';
  return action.kind === 'ask_question' || action.kind === 'fleet_ops';
}

/** "fanya" and the like hide a command only where they aren't part of it. */
function resolveWithoutPrefix(words: string, memory: ConversationMemory): ResolvedIntent {
  const resolved = resolveIntent(words, undefined, memory);
  const bare = stripExecuteCommandPrefix(words);
  if (resolved.action.kind !== 'ask_question' || bare === words) return resolved;
  const command = resolveIntent(bare, undefined, memory);
  return command.action.kind === 'ask_question' ? resolved : command;
}
