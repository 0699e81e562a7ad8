/*
 * Turns a message about changing records into a step that opens the matching module's list, and
 * words the reply for a message that wasn't understood. The two paths don't call each other. The
 * first passes the text through phrase filters, then a module match, and gives null as soon as one
 * of them fails. The second gathers likely commands from several matchers and puts them into a
 * Swahili reply. No state is kept between calls: earlier messages and memory come in as arguments
 * and are only handed on to the matchers.
 */
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { extractActionCandidatesFromExplanation } from '../language/explanationMapping';
import { matchModuleCommand } from '../language/moduleCommand';
import { createPhraseRegex } from '../language/phrases';
import { smartMatchAssistantCommand } from '../language/smartCommand';
import { prepareAssistantUserText } from '../language/textPreparation';
import type { ConversationMemory } from '../turn/conversationMemory';
import type { EarlierMessage } from '../turn/turn';
import type { AssistantAction } from './assistantAction';

const WRITING = createPhraseRegex(
  'edit, update, change, modify, badilisha, rekebisha, futa, delete, remove, ongeza, add, create, unda, tengeneza, post, ' +
    'save, weka, record, rekodi, andika, lipia, pay, hamisha, transfer',
);
/**
 * One of these is enough to give up, even beside a word of `WRITING`: "hamisha pesa" has "hamisha"
 * from there, yet yields null.
 */
const OTHERS_ANSWER = createPhraseRegex(
  'invoice list, export, download, pdf, excel, picha, report, ripoti, audit, kagua, salio la, balance report, statement, ' +
    'email, nitumie, nisaidie leo, payment advice, personal expense, personal revenue, cash withdraw, supplier topup, ' +
    'toa kutoka supplier, pakia slip, monthly expense, indirect expense, gharama ya mwezi, hamisha pesa, tuma pesa, ' +
    'hamisha salio, balance transfer',
);
/** Records that users enter in a conversation with the assistant. */
const HAS_CONVERSATION = createPhraseRegex(
  'transfer kutoka, add balance, ongeza salio, unda invoice, create invoice, tengeneza ankara, lipa invoice, pay invoice, ' +
    'rekodi malipo, upload, expense file, edit truck, badilisha lori, update truck, rekebisha lori, post monthly, ' +
    'lipa monthly expense',
);
/** "Andika tangazo la kazi" (write a job advert) asks for a text, not for a record. */
const IS_TEXT = createPhraseRegex(
  'tangazo, barua, barua ya, ujumbe, sms, hotuba, notisi, shairi, letter, announcement, advert, speech, notice, caption',
);
const DELETING = createPhraseRegex('futa, delete, remove');
const EDITING = createPhraseRegex('edit, update, badilisha, rekebisha');

/** For records that users change themselves: opens their list, and says what to do there. */
export function parseWriteNavigateIntent(text: string): AssistantAction<'navigate_module'> | null {
  const said = normalizeAssistantText(text);
  if (!WRITING.test(said) || OTHERS_ANSWER.test(said) || HAS_CONVERSATION.test(said) || IS_TEXT.test(said)) return null;
  // The matcher gets the text as typed, while the phrase tests above use the normalized one.
  const match = matchModuleCommand(text);
  if (!match || match.confidence < 8) return null;
  const { moduleId, searchQuery, invoiceFilter } = match;
  // Deleting is tested first, so a message with both "futa" and "edit" gets 'edit_or_delete'.
  // Whatever has passed `WRITING` without a word from either list, such as "ongeza", ends as
  // 'create_row'.
  const hint = DELETING.test(said) ? 'edit_or_delete' : EDITING.test(said) ? 'edit_row' : 'create_row';
  return { kind: 'navigate_module', moduleId, searchQuery, invoiceFilter, hint };
}

/** Commands that the user may have meant, if a message wasn't understood. */
export function suggestAssistantCommands(
  text: string,
  context?: readonly EarlierMessage[],
  memory?: ConversationMemory,
  limit = 3,
): readonly string[] {
  const near = smartMatchAssistantCommand(text, context, memory);
  const prepared = smartMatchAssistantCommand(prepareAssistantUserText(text).primary, context, memory);
  // A map keeps the order of insertion, so the match on the raw text comes first, then those from
  // the explanation, then the one on the prepared text. The order matters, because the limit cuts
  // from the end.
  const proposals = new Map<string, string>();
  for (const command of [near?.command, ...extractActionCandidatesFromExplanation(text, memory), prepared?.command]) {
    const proposal = command?.trim() ?? '';
    const key = proposal.toLowerCase();
    // Missing commands have become '' and drop out here with those under four characters. Of
    // commands that differ only in case, the first spelling stays.
    if (proposal.length >= 4 && !proposals.has(key)) proposals.set(key, proposal);
  }
  return [...proposals.values()].slice(0, limit);
}

const EXAMPLES = ['Salio la QIM?', 'Routes bila invoice', 'Bank reconciliation NMB', 'TRUCK OWNER REPORT Tuvi'];

/**
 * Uses the default limit, so at most three proposals appear. `EXAMPLES` take their place only if
 * there are none.
 */
export function formatUnrecognizedAssistantMessage(
  text: string,
  moduleTitles: readonly string[],
  context?: readonly EarlierMessage[],
  memory?: ConversationMemory,
): string {
  const proposals = suggestAssistantCommands(text, context, memory);
  // With nine titles, eight are listed and "…" follows; with eight, all are listed without it.
  const more = moduleTitles.length > 8 ? '…' : '';
  return [
    'Nimesikia — bado sijaelewa vizuri unachotaka.',
    '',
    proposals.length > 0
      ? 'Labda unamaanisha moja ya hizi — sema tena au chagua:'
      : 'Eleza tu kwa maneno yako, au tumia mifano hii:',
    ...(proposals.length > 0 ? proposals : EXAMPLES).map((command) => `• "${command}"`),
    '',
    'Unaweza pia kuongea kwa Kiswahili, Kiingereza, au mchanganyiko — nitajaribu kuelewa.',
    ...(moduleTitles.length > 0 ? ['', `Modules zako: ${moduleTitles.slice(0, 8).join(', ')}${more}.`] : []),
  ].join('\n');
}
