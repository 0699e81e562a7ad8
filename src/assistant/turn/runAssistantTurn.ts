/*
 * Takes one message through to a reply and the session for the next one. Requests that still wait
 * from earlier messages are set aside first. The message is then tried against whatever is open:
 * as a reply, a new order, a question or a request beside it. What none of these takes goes
 * through the turn stages in their order, and the first answer wins. The session travels inside
 * the results, so a later step has to start from the one that the step before it returned.
 */
import { isJsonRecord } from '@/core/json/jsonRecord';

import { logFailedTurn, logTurn } from '../audit/turnOutcome';
import { isImportConfirmation } from '../imports/importCommands';
import { beginsWithCommand } from '../language/commandWords';
import { isQuestionMessage } from '../language/questionChecks';
import { mentionsAmount } from '../money/commandChecks';
import { isAmountChange } from '../money/corrections';
import { findMentionedRequests, type MentionedRequests } from '../money/findMentionedRequests';
import { answerChangedPaymentKind } from '../money/multiMessageCommands';
import { queueAdditionalCommand } from '../money/queueAdditionalCommand';
import { readDraftSubject } from '../money/replaceSupplierPronouns';
import { resolveReferences } from '../money/resolveReferences';
import { readPastedSlips } from '../money/slips/readPastedSlips';
import { splitIntoRequests, startsWithMoneyCommand } from '../money/splitIntoRequests';
import { readReplyOpening, readYesOrNo } from '../reading/readYesOrNo';
import { removeCanYou } from '../reading/removePoliteWords';
import { readTextAfterNo } from '../reading/replyWords';
import {
  isAutonomousPostGrant,
  isBankReconAutoPostCommand,
  isBankReconContinueDepositsCommand,
  isBankReconDedupeCommand,
  isBankReconPostCommand,
} from '../reconciliation/reconciliationCommands';
import { stripCommandIntroduction } from '../requests/confirmationRules';
import { mentionsInvoicePosting } from '../statements/postRequest';
import {
  describeActiveAssistantDraft,
  hasOpenDraftOrAction,
  suspendDrafts,
  updateSessionAfterReply,
} from './draftSlots';
import { findExportableAnswer } from './exportableAnswer';
import {
  answerOpenConversation,
  continueParentConversation,
  isSeparateRequest,
  showSummaryAgain,
} from './openConversations';
import type { AssistantSession } from './session';
import { answerSeveralRequests, continueWithLaterRequests } from './severalRequests';
import { type AssistantTurnOptions, type AssistantTurnResult, createTurn, type Turn } from './turn';
import { findMoneyStages, paymentSlipConversation, type TurnStage, turnStages } from './turnStages';
import { closedDraftNote, withClosedDraft } from './waitingAnswers';

/** Matches commands that make checks and reconciliations save records without asking for a yes. */
const POSTS =
  /\b(?:posti?|chapisha|ruhusa|tume ?kubaliana|ame ?kubali\w*|safisha|i?linganisha|weka (?:zote|yote|kila|hizi|zisizokuwa|deposits?|withdraws?))\b/i;

/** Commands that make an open reconciliation save records. */
const RECONCILES = [
  isAutonomousPostGrant,
  isBankReconAutoPostCommand,
  isBankReconContinueDepositsCommand,
  isBankReconDedupeCommand,
  isBankReconPostCommand,
];

/** Answers one message. The result contains the session for the next one. */
export async function runAssistantTurn(
  words: string,
  session: AssistantSession,
  options: AssistantTurnOptions,
): Promise<AssistantTurnResult> {
  try {
    const ofLater = await findMentionedRequests(session.laterRequests, createTurn(words, session, options));
    // Waiting requests leave the list only if the message drops them. One that was merely
    // mentioned keeps its turn.
    const laterRequests = session.laterRequests.filter(
      (request) => !(ofLater?.isOut && ofLater.requests.includes(request)),
    );
    // A message about waiting requests isn't answered in its own words. If it drops the open one,
    // it becomes a plain "ghairi" (cancel).
    const said = ofLater?.isOpenOut ? 'ghairi' : ofLater ? '' : words;
    // The list is emptied for this answer, so whatever stands in `laterRequests` afterwards comes
    // from this message. The older requests are added behind it in the next step.
    const first = withLastOrder(session, await answerMessage(said, { ...session, laterRequests: [] }, options));
    // This gets the user's own words and not `said`, because "ghairi zote" has to be recognised in
    // them.
    const next = await continueWithLaterRequests(laterRequests, words, first, answerEach(options));
    const answered =
      ofLater && !ofLater.isOpenOut ? { ...next, message: `${tellOfLater(ofLater)}\n\n${next.message}` } : next;
    const after = updateSessionAfterReply(session, answered.session, answered.suggestions);
    // If a summary still waits above this reply, offer "ndio" (yes) to show it again.
    const comesBack = after.isSummaryPast && !options.isHandsFree;
    const suggestions = comesBack ? ['ndio', ...(answered.suggestions ?? [])] : answered.suggestions;
    const result = { ...answered, session: after, suggestions };
    logTurn(words, session, result, options);
    return result;
  } catch (error) {
    logFailedTurn(words, error, options);
    // Logging doesn't settle the failure: the caller gets the error and no new session, so the one
    // it passed in still stands.
    throw error;
  }
}

function tellOfLater({ requests, isOut }: MentionedRequests): string {
  const named = requests.map((request) => `"${request}"`).join(', ');
  return isOut
    ? `Sawa, nimeacha: ${named}.`
    : `Sijabadilisha kitu, kwa sababu hii bado inasubiri zamu yake: ${named}. Kama huitaki, andika "acha" na jina lake.`;
}

/**
 * The order of the checks decides what a message means, since the first one that fits returns.
 * Most of them apply only while something is open; without that, an ordinary message falls through
 * to the splitting at the end.
 */
async function answerMessage(
  words: string,
  session: AssistantSession,
  options: AssistantTurnOptions,
): Promise<AssistantTurnResult> {
  const said = hasOpenDraftOrAction(session) ? removeCanYou(words) : words;
  // The inner turn serves only to resolve references. The checks below work on the outer one,
  // which carries the resolved words.
  const turn = createTurn(await resolveReferences(createTurn(said, session, options)), session, options);
  // Without hands on the device, a message that would save records is not carried out while
  // something is open. "Weka zote", for example, matches `POSTS` and comes back as a chip to
  // press, with the session unchanged.
  if (options.isHandsFree && hasOpenDraftOrAction(session) && books(turn)) {
    const answer = readYesOrNo(turn.typedText) === 'yes' ? 'ndio' : turn.typedText;
    return { message: sayItByHand(answer), session, suggestions: [answer, 'ghairi'] };
  }
  const pasted = readPastedSlips(turn.typedText);
  if (pasted) return paymentSlipConversation.takeSlips(pasted.slips, createTurn(pasted.words, session, options));
  const laidAnew = await paymentSlipConversation.chooseAgain(turn);
  if (laidAnew) return laidAnew;
  const order = orderBehindNo(turn.typedText);
  // The open draft is cancelled first, and the order starts from the session that the cancellation
  // returned. With nothing open, the message goes on whole.
  if (order && hasOpenDraftOrAction(session)) {
    const ended = await answerMessage('ghairi', session, options);
    const next = await answerMessage(order, ended.session, options);
    return { ...next, message: `${ended.message}\n\n${next.message}` };
  }
  const question = questionBehind(turn.typedText);
  // Only the question is passed on, so the "ndio" before it confirms nothing.
  if (question && hasOpenDraftOrAction(session)) return answerBeside(question, session, options);
  const behind = hasOpenDraftOrAction(session) ? await queueAdditionalCommand(turn, findMoneyStages()) : null;
  if (behind) return behind;
  const otherKind = hasOpenDraftOrAction(session) ? await answerChangedPaymentKind(turn, findMoneyStages()) : null;
  if (otherKind) return continueParentConversation(otherKind, options);
  const isYes = readYesOrNo(turn.typedText) === 'yes';
  // A yes is checked against a summary further up before the open conversation sees it, since it
  // would otherwise confirm what the user no longer has in view. Other replies go to the
  // conversation first, and the summary returns only if that has no answer.
  const again = isYes ? await showSummaryAgain(turn) : null;
  const answered = again ?? (await answerOpenConversation(turn));
  const { answer: says, rest } = readReplyOpening(turn.typedText);
  // The conversation had no use for the reply, so its opening yes or no is left out and the
  // command behind it is answered beside the draft.
  if (!answered && says && hasOpenDraftOrAction(session) && beginsWithCommand(rest))
    return answerBeside(rest, session, options);
  const result = answered ?? (isYes ? null : await showSummaryAgain(turn));
  if (result) return continueParentConversation(result, options);
  const request = stripCommandIntroduction(turn.typedText);
  if (isSeparateRequest(turn)) return answerBeside(request, session, options);
  // While something is open, the message stays one request and isn't split.
  const requests = hasOpenDraftOrAction(session)
    ? [request]
    : await splitIntoRequests(createTurn(request, session, options));
  const answerOne = answerEach(options);
  return requests.length > 1 ? answerSeveralRequests(requests, session, answerOne) : answerOne(request, session);
}

/**
 * Remembers the last booked record. Any other result carries the earlier one over from the session
 * before, with `isNew` turned off, so that it counts as new for one reply.
 */
function withLastOrder(before: AssistantSession, result: AssistantTurnResult): AssistantTurnResult {
  const { ended, session } = result;
  const isBooked = ended?.outcome === 'booked' && isJsonRecord(ended.draft);
  const earlier = before.lastOrder && { ...before.lastOrder, isNew: false };
  const lastOrder = isBooked ? { slot: ended.slot, draft: ended.draft, isNew: true } : earlier;
  return { ...result, session: { ...session, lastOrder } };
}

/**
 * Binds the options, so that the functions for several requests need to pass only words and
 * session. These requests go straight to the stages, without the checks of `answerMessage`.
 */
function answerEach(options: AssistantTurnOptions) {
  return (words: string, session: AssistantSession) => answerRequestOf(createTurn(words, session, options));
}

/**
 * Finds a new order after a no: "acha hiyo, toa 50000 NMB" (leave that, withdraw 50000 from NMB). "Hapana, toa 50000"
 * (no, withdraw 50000) only changes the open draft.
 */
function orderBehindNo(words: string): string | null {
  // The lookbehind lets only the first separator cut: "acha hiyo, toa 50000 NMB, petty cash" gives
  // "acha hiyo" and "toa 50000 NMB, petty cash". A separator without a space after it, as in
  // 50,000, doesn't cut.
  const [ending = '', order = ''] = (readTextAfterNo(words) || words).split(/(?<=^[^,.;]*)[,.;]\s+/);
  const isOrder =
    startsWithMoneyCommand(order) && mentionsAmount(order) && !isQuestionMessage(order) && !isAmountChange(order);
  // A closing "badala yake" (instead) belongs to the no and not to the order: "toa 50000 NMB
  // badala yake." becomes "toa 50000 NMB".
  return readYesOrNo(ending) === 'no' && isOrder ? order.replace(/\s+(?:instead|badala yake)\W*$/i, '') : null;
}

/** Finds a question after a yes: "Ndio, PUMA ina salio gani?" (yes, what is the balance of PUMA?). */
function questionBehind(words: string): string | null {
  const { answer, rest } = readReplyOpening(words);
  return answer && isQuestionMessage(rest) ? rest : null;
}

/**
 * Answers a request while a draft is open. The draft stays open and the reply mentions it, unless the request starts
 * another one.
 */
async function answerBeside(
  request: string,
  session: AssistantSession,
  options: AssistantTurnOptions,
): Promise<AssistantTurnResult> {
  const beside = suspendDrafts(session);
  const asked = createTurn(request, beside.session, options);
  // This reads from the original session, because the drafts are suspended in the other one. If it
  // fails, the request is still answered, just without the draft's subject as `lastAsked`.
  const lastAsked = options.token ? await readDraftSubject(asked, session).catch(() => undefined) : undefined;
  const { conversationMemory } = beside.session;
  const known = lastAsked
    ? { ...beside.session, conversationMemory: { ...conversationMemory, lastAsked } }
    : beside.session;
  const turn: Turn = { ...createTurn(request, known, options), isBeside: true };
  const result = await continueParentConversation(await askStages(turn), options);
  const label = describeActiveAssistantDraft(session);
  // The suspended draft is put back into the session that the answer produced, so changes made by
  // the answer are kept.
  const { next, isBack } = beside.backIn(result.session);
  const waits = label ? `\n\n(${label} bado inasubiri: andika "ndio" kuona muhtasari.)` : '';
  // If the draft didn't come back, the reply says so instead of claiming that it waits. The
  // original session is passed because the draft still stands there.
  const note = isBack ? waits : closedDraftNote(withClosedDraft({ ...turn, session }));
  return { ...result, message: result.message + note, session: next };
}

/**
 * Tells whether a message would save something. The reconciliation commands count only while a
 * reconciliation is open, the other tests at any time.
 */
function books(turn: Turn): boolean {
  const { typedText, session } = turn;
  const reconciles = session.bankReconDraft !== null && RECONCILES.some((test) => test(typedText));
  return reconciles || isImportConfirmation(typedText) || POSTS.test(typedText) || mentionsInvoicePosting(turn);
}

const sayItByHand = (said: string) =>
  `Nimesikia "${said}", lakini mic ilijifungua yenyewe. Bonyeza "${said}" hapa chini au iandike ili nithibitishe.`;

async function answerRequestOf(turn: Turn): Promise<AssistantTurnResult> {
  return continueParentConversation(await askStages(turn), turn.options);
}

/**
 * Stages with `change` answer nothing but rewrite the turn for those after them, so moving one in
 * the list alters what later stages see.
 */
async function askStages(asked: Turn): Promise<AssistantTurnResult> {
  let turn = asked;
  for (const stage of turnStages) {
    if ('change' in stage) {
      turn = await stage.change(turn);
      continue;
    }
    const result = await answerOf(stage, turn);
    if (result) {
      // For a stage that isn't `noted`, the closed draft is taken out of the turn before the note
      // is made.
      const note = closedDraftNote(stage.noted ? turn : { ...turn, closedDraft: undefined });
      // A message may contain several requests. "Toa Excel" (give me Excel) exports the answer to the last one.
      const session = { ...result.session, handsOut: findExportableAnswer(asked.session, result.session) };
      return { ...result, session, answeredBy: result.answeredBy ?? stage.name, message: result.message + note };
    }
  }
  // The last stage therefore has to answer whatever reaches it. Among several requests, this error
  // becomes the text of a reply; otherwise it ends the turn.
  throw new Error('No stage has answered this message.');
}

/**
 * A conversation is asked if its slot is already filled or the message starts it. Null sends the
 * turn on to the next stage.
 */
async function answerOf(
  stage: Exclude<TurnStage, { change: unknown }>,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  if ('answer' in stage) return stage.answer(turn);
  const { conversation } = stage;
  return turn.session[conversation.slot] || conversation.isStart(turn) ? conversation.answer(turn) : null;
}
