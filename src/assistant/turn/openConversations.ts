import { fieldText } from '@/core/json/jsonRecord';

import { beginsWithCommand } from '../language/commandWords';
import { isNonTransferAssistantCommand } from '../language/draftInterruption';
import { matchBareModulePhrase } from '../language/modulePhrases';
import { isQuestionMessage } from '../language/questionChecks';
import { isAssistantChitchat } from '../language/smallTalk';
import { readReplyOpening, readYesOrNo } from '../reading/readYesOrNo';
import { removePoliteWords } from '../reading/removePoliteWords';
import { findAnswer } from '../requests/question-frame/findAnswer';
import { readWithCompanyNames } from '../requests/readWithCompanyNames';
import type { Conversation } from './conversation';
import { findOpenDraftSlots, findSlotAwaitingConfirmation, hasClosableDraft, isParentDraftSlot } from './draftSlots';
import { type AssistantTurnOptions, type AssistantTurnResult, createTurn, type Turn } from './turn';
import { turnStages } from './turnStages';

const conversations: readonly Conversation<unknown>[] = turnStages.flatMap((stage) =>
  'conversation' in stage ? stage.conversation : [],
);

interface Open {
  readonly conversation: Conversation<unknown>;
  readonly draft: unknown;
  readonly isWork: boolean;
}

/** The open drafts and work, in the order in which they get the user's replies. */
function openConversations({ session }: Turn): readonly Open[] {
  const slots: readonly Conversation<unknown>['slot'][] = [...findOpenDraftSlots(session), 'pendingAction'];
  return slots.flatMap((slot) => {
    const conversation = session[slot] && conversations.find((each) => each.slot === slot);
    return conversation
      ? { conversation, draft: session[slot], isWork: slot !== 'pendingAction' && isParentDraftSlot(slot) }
      : [];
  });
}

/** Loads the code of open work, which is missing after a restart of the app. */
export async function loadOpenConversationCode(turn: Turn): Promise<void> {
  await Promise.all(openConversations(turn).map(({ conversation }) => conversation.fetch?.()));
}

export function isConversationStart(turn: Turn): boolean {
  return conversations.some((conversation) => conversation.isStart(turn));
}

/**
 * Passes a message to the open drafts and work. If a draft was started from some work, the draft gets yes, no and
 * changes. The commands of the work come next, and then answers to the draft's question.
 */
export async function answerOpenConversation(turn: Turn): Promise<AssistantTurnResult | null> {
  await loadOpenConversationCode(turn);
  const open = openConversations(turn);
  const asking = open.filter((each) => !each.isWork);
  const isReply = readYesOrNo(turn.typedText) !== null;
  const [waiting] = asking.filter(({ conversation }) => conversation.slot !== 'pendingAction');
  const isChange = waiting?.conversation.changes?.(waiting.draft, turn) === true;
  if (waiting && !isReply && !isChange && isAssistantChitchat(removePoliteWords(turn.typedText))) {
    // Thanks aren't a name. An empty message makes the draft repeat its question.
    return waiting.conversation.answer(createTurn('', turn.session, turn.options));
  }
  const isModule =
    matchBareModulePhrase(turn.typedText) !== null || (!isReply && !isChange && (await asksBesideName(turn)));
  const meant = [
    ...open.filter(({ conversation }) => conversation.isCommandForAll?.(turn)),
    ...asking.filter(({ conversation, draft }) => isReply || conversation.changes?.(draft, turn)),
    ...open.filter((each) => each.isWork && each.conversation.belongsToDraft(each.draft, turn)),
    ...asking.filter(({ conversation, draft }) => !isModule && conversation.belongsToDraft(draft, turn)),
  ];
  for (const { conversation } of meant) {
    const result = await conversation.answer(turn);
    if (result) return result;
  }
  if (isModule) return null;
  for (const { conversation } of asking) {
    const result = await conversation.takes?.(turn);
    if (result) return result;
  }
  return null;
}

/** Fields of a draft that need the name of a person or company. */
const NAMES: readonly string[] = ['name', 'supplier', 'owner', 'bank', 'source', 'from', 'to'];

/**
 * Whether a message is a request, although a draft is waiting for a name: "safari zilizo wazi" (open trips) isn't
 * anybody's name.
 */
async function asksBesideName(turn: Turn): Promise<boolean> {
  const asked = findOpenDraftSlots(turn.session).map((slot) => fieldText(turn.session[slot]?.asked));
  if (!asked.some((field) => NAMES.includes(field))) return false;
  const read = await readWithCompanyNames(turn);
  const namesNobody = read.names.length + read.plates.length + read.numbers.length === 0;
  return read.says.size + read.periods.length > 1 && read.left.length === 0 && namesNobody && findAnswer(read) !== null;
}

/**
 * Whether a message that no open draft has answered is a separate request. A request that would start the same draft
 * changes it instead.
 */
export function isSeparateRequest(turn: Turn): boolean {
  const { session, normalizedText, typedText } = turn;
  if (!hasClosableDraft(session)) return false;
  if (isQuestionMessage(typedText) || isNonTransferAssistantCommand(normalizedText)) return true;
  const startsAgain = conversations.some((each) => session[each.slot] && each.isStart(turn));
  return beginsWithCommand(typedText) && !startsAgain;
}

const WAITS = 'Sawa, nasubiri.';
const ONLY_YES = 'Kuthibitisha, andika "ndio" tu.';

/**
 * Shows the summary of the open draft again if the user asks to wait, adds something to a yes, or says yes after
 * another reply.
 */
export async function showSummaryAgain(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  const waiting = findSlotAwaitingConfirmation(session);
  const { answer, rest } = readReplyOpening(typedText);
  const isYes = readYesOrNo(typedText) === 'yes';
  if (!waiting || (isYes ? !session.isSummaryPast : !answer)) return null;
  const summary = await conversations
    .find(({ slot }) => slot === waiting)
    ?.answer(createTurn('', { ...session, isSummaryPast: false }, options));
  if (!summary) return null;
  const note = isYes ? '' : answer === 'wait' ? WAITS : `Sijaelewa: ${rest}. ${ONLY_YES}`;
  return { ...summary, message: [note, summary.message].filter(Boolean).join('\n\n') };
}

/** After a draft has ended, lets the work that it was started from continue. */
export async function continueParentConversation(
  result: AssistantTurnResult,
  options: AssistantTurnOptions,
): Promise<AssistantTurnResult> {
  const { ended, session } = result;
  const work = conversations.find(({ slot, goesOn }) => goesOn && session[slot]);
  if (!ended || !work?.goesOn) return result;
  try {
    const next = await work.goesOn(ended, createTurn('', session, options));
    return { ...result, ...next, message: [result.message, next.message].filter(Boolean).join('\n\n') };
  } catch {
    // The draft's result is reported even if the work can't continue now. The user can continue it with the next
    // message.
    return result;
  }
}
