/*
 * Turns the text of a message into one action. Several rewordings of the text are parsed and
 * scored, and the best result is returned at once unless it is only a question. A question gets
 * two more chances: a similar command from the catalog, then a module command. If both fail, it
 * stays a question, enriched first if the message is explanatory. Earlier messages and the
 * conversation memory only help with the rewording and matching; nothing is stored here between
 * calls.
 */
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { expandUserMessageWithContext } from '../language/completion';
import {
  enrichAskQuestionFromExplanation,
  extractActionCandidatesFromExplanation,
} from '../language/explanationMapping';
import { isExplanatoryMessage } from '../language/explanationTest';
import { matchModuleCommand } from '../language/moduleCommand';
import { smartMatchAssistantCommand } from '../language/smartCommand';
import { prepareAssistantUserText } from '../language/textPreparation';
import { naturalLanguageVariants } from '../language/textVariants';
import type { ConversationMemory } from '../turn/conversationMemory';
import type { EarlierMessage } from '../turn/turn';
import type { ActionKind, AssistantAction } from './assistantAction';
import { moduleMatchToAction, parseAssistantRequest } from './requestParser';

/** Score of each kind of action. The more specific the action, the higher. */
const WORTH: Readonly<Record<ActionKind, number>> = {
  ops_brief: 72,
  proactive_alerts: 72,
  research_query: 72,
  fleet_ops: 72,
  audit_query: 72,
  manage_schedule: 72,
  email_truck_owner_report: 70,
  email_invoices: 70,
  export_truck_owner_report: 70,
  export_bank_balance_report: 70,
  export_supplier_balance_report: 70,
  export_bank_pdf: 70,
  export_bank_picture: 70,
  export_invoices_pdf: 70,
  export_invoices_excel: 70,
  export_invoices_picture: 70,
  export_module_list: 70,
  export_data: 70,
  fetch_data: 70,
  tell_records: 70,
  export_records: 70,
  export_shown: 70,
  email_file: 70,
  export_routes_without_invoice: 70,
  list_routes_without_invoice: 70,
  crud_create: 68,
  ceo_intel: 60,
  smart_query: 60,
  navigate_tab: 55,
  navigate_module: 55,
  list_modules: 50,
  personal_brief: 50,
  truck_location: 50,
  post_position: 50,
  guide: 45,
  reply: 40,
  ask_question: 10,
  help: 5,
};

/**
 * Misspellings stand here on purpose, because anchors are compared as plain substrings:
 * "transferred" counts for "transfer".
 */
const ANCHORS = (
  'invoice, ankara, salio, balance, bank, benk, truck, slip, withdraw, withraw, toa pesa, deposit, supplier, transfer, ' +
  'reconciliation, linganisha, lipa, post, statement, expense, gharama, route, lori, customer, mteja, report, ripoti'
).split(', ');

/**
 * Counts different anchors, not occurrences: a word said twice adds one.
 */
export function countIntentAnchors(text: string): number {
  const said = normalizeAssistantText(text);
  return ANCHORS.filter((anchor) => said.includes(anchor)).length;
}

export interface ResolvedIntent {
  /**
   * Comes without `guessedFrom` unless the catalog match supplied it.
   */
  readonly action: AssistantAction;
  /** The example from the command catalog that the text resembles. Its names and amounts aren't the user's. */
  readonly guessedFrom?: string;
}

/** All versions of the text, without duplicates. If two score the same, the first one wins. */
function candidatesOf(
  question: string,
  context: readonly EarlierMessage[] | undefined,
  memory: ConversationMemory | undefined,
): ReadonlySet<string> {
  const { normalized, primary } = prepareAssistantUserText(question);
  const expanded = expandUserMessageWithContext(primary, context, memory);
  const candidates = new Set<string>();
  // The set drops equal bases, so a text that preparation leaves unchanged is expanded once.
  for (const base of new Set([question, normalized, primary, expanded])) {
    const explained = extractActionCandidatesFromExplanation(base, memory);
    const forms = [
      ...naturalLanguageVariants(base, memory),
      ...explained.flatMap((command) => [command, ...naturalLanguageVariants(command, memory)]),
    ];
    // A set keeps the order of first insertion, and `bestParse` relies on that order for ties.
    for (const form of forms) candidates.add(form);
  }
  return candidates;
}

function bestParse(question: string, candidates: ReadonlySet<string>): AssistantAction {
  const { normalized } = prepareAssistantUserText(question);
  // Also the result if there are no candidates.
  const asked: AssistantAction = { kind: 'ask_question', question };
  // Below any possible score, so the first candidate always replaces it.
  let best: { readonly action: AssistantAction; readonly score: number } = { action: asked, score: -1 };
  for (const candidate of candidates) {
    const parsed = parseAssistantRequest(candidate);
    const isQuestion = parsed.kind === 'ask_question';
    // For `list_modules` (50), a reworded candidate gets 54, the raw text 52, or 57 if it equals
    // the normalized text, and a normalized text that differs from the raw one 59. Bonuses reach
    // 9, so they can outweigh small gaps in `WORTH`, such as 55 against 60.
    const score =
      WORTH[parsed.kind] +
      (candidate === question ? 2 : 0) +
      (candidate === normalized ? 5 : 0) +
      (isQuestion || candidate === question ? 0 : 4);
    // The server gets the question as the user wrote it.
    if (score > best.score) best = { action: isQuestion ? asked : parsed, score };
  }
  return best.action;
}

/** Finds the action that a message asks for. */
export function resolveIntent(
  text: unknown,
  context?: readonly EarlierMessage[],
  memory?: ConversationMemory,
): ResolvedIntent {
  // Null and undefined become an empty text, which asks for help just as blanks do.
  const question = String(text ?? '').trim();
  if (!question) return { action: { kind: 'help' } };
  const action = bestParse(question, candidatesOf(question, context, memory));
  if (action.kind !== 'ask_question') return { action };

  const near = smartMatchAssistantCommand(question, context, memory);
  // Two anchors make a business request likelier, so a weaker resemblance will do: a score of 0.45
  // passes with two anchors but not with one.
  const nearEnough = countIntentAnchors(question) >= 2 ? 0.44 : 0.48;
  if (near && near.score >= nearEnough) {
    const guess = parseAssistantRequest(near.command);
    // A catalog command that itself parses as a question gains nothing, so the module match is
    // still tried.
    if (guess.kind !== 'ask_question') return { action: guess, guessedFrom: near.command };
  }
  const { primary } = prepareAssistantUserText(question);
  const forms = [primary, expandUserMessageWithContext(primary, context, memory), question];
  // The first form with any match decides. If its confidence is below 50, later forms aren't
  // consulted.
  const match = forms.map(matchModuleCommand).find((found) => found !== null);
  const opened = match && match.confidence >= 50 ? moduleMatchToAction(match) : null;
  if (opened) return { action: opened };
  if (!isExplanatoryMessage(question)) return { action };
  return { action: { kind: 'ask_question', question: enrichAskQuestionFromExplanation(question, context) } };
}

/**
 * Drops `guessedFrom`, so callers who must tell a guess from a clear request need `resolveIntent`.
 */
export function resolveAssistantIntent(
  text: unknown,
  context?: readonly EarlierMessage[],
  memory?: ConversationMemory,
): AssistantAction {
  return resolveIntent(text, context, memory).action;
}
