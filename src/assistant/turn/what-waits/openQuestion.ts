import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { isNonTransferAssistantCommand } from '@/assistant/language/draftInterruption';
import { matchBareModulePhrase } from '@/assistant/language/guessed-commands/modulePhrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { namesItsFunds } from '@/assistant/money/monthly-expense/costPayers';
import { readMonthlyDraft } from '@/assistant/money/monthly-expense/monthlyDraft';
import { asksWhatWillBeLeft } from '@/assistant/money/talk/changes-nothing/tellOfPaid';
import { isPaidFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { withoutPoliteness } from '@/assistant/reading/left-out/withoutPoliteness';
import { withTruckSaidAgain } from '@/assistant/reading/names/truckSaidAgain';
import { putsOff, readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import { readMessage } from '@/assistant/requests/readMessage';
import { readRequest } from '@/assistant/requests/readRequest';
import type { Conversation } from '@/assistant/turn/conversation';
import {
  afterReply,
  hasClosableDraft,
  isAnythingOpen,
  isOnlyWorkOpen,
  isWork,
  openDrafts,
  waitingIn,
} from '@/assistant/turn/draftSlots';
import { type AssistantTurnOptions, type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { turnStages } from '@/assistant/turn/turnStages';
import { fieldText } from '@/core/json/jsonRecord';

const conversations: readonly Conversation<unknown>[] = turnStages.flatMap((stage) =>
  'conversation' in stage ? stage.conversation : [],
);

interface Open {
  readonly conversation: Conversation<unknown>;
  readonly draft: unknown;
  readonly isWork: boolean;
}

/** What is open, in the order in which replies belong to it. */
function openConversations({ session }: Turn): readonly Open[] {
  const slots: readonly Conversation<unknown>['slot'][] = [...openDrafts(session), 'pendingAction'];
  return slots.flatMap((slot) => {
    const conversation = session[slot] && conversations.find((each) => each.slot === slot);
    return conversation ? { conversation, draft: session[slot], isWork: slot !== 'pendingAction' && isWork(slot) } : [];
  });
}

export function startsConversation(turn: Turn): boolean {
  return conversations.some((conversation) => conversation.starts(turn));
}

/** A list has many trucks: whoever tells of several lines names one, and then only points at it. */
const ofLines = (turn: Turn): Turn =>
  isOnlyWorkOpen(turn.session) ? { ...turn, words: withTruckSaidAgain(turn.words) } : turn;

/**
 * Whoever asked gets the answer, before anybody else looks at the text. With work behind a draft, yes, no and changes
 * are the draft's; then come the work's own commands, then answers to the draft's question.
 */
export async function answerOpenQuestion(heard: Turn): Promise<AssistantTurnResult | null> {
  const turn = ofLines(heard);
  const open = openConversations(turn);
  const asking = open.filter((each) => !each.isWork);
  const isReply = readAnswer(turn.words) !== null;
  const [waiting] = asking.filter(({ conversation }) => conversation.slot !== 'pendingAction');
  const isChange = waiting?.conversation.changes?.(waiting.draft, turn) === true;
  // "Asante" names nobody.
  if (waiting && !isReply && !isChange && !putsOff(turn.words) && isAssistantChitchat(withoutPoliteness(turn.words)))
    return askAgain(turn);
  const isModule =
    matchBareModulePhrase(turn.words) !== null || (!isReply && !isChange && (await asksBesideName(turn)));
  const meant = [
    ...open.filter(({ conversation }) => conversation.ordersAll?.(turn)),
    ...asking.filter(({ conversation, draft }) => isReply || conversation.changes?.(draft, turn)),
    ...open.filter((each) => each.isWork && each.conversation.continues(each.draft, turn)),
    ...asking.filter(({ conversation, draft }) => !isModule && conversation.continues(draft, turn)),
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

/** Without words, the draft that is open asks again. */
export async function askAgain({ session, options }: Turn): Promise<AssistantTurnResult | null> {
  const asked = createTurn('', session, options);
  const [open] = openConversations(asked);
  return (await open?.conversation.answer(asked)) ?? null;
}

/** What was summed up stands there once more, and waits for its yes. */
export async function showAgain({ session, options }: Turn): Promise<AssistantTurnResult | null> {
  if (!isAnythingOpen(session)) return null;
  // As below the answer to something else, a yes only brings it back.
  const turn = createTurn('ndio', afterReply(session, session), options);
  return (await bringSummaryBack(turn)) ?? (await answerOpenQuestion(turn));
}

/** While only a file lies open, what is told of all its lines at once. */
export async function answerToldOfAll(turn: Turn): Promise<AssistantTurnResult | null> {
  const [open] = isOnlyWorkOpen(turn.session) ? openConversations(turn) : [];
  return (await open?.conversation.hearsOfAll?.(open.draft, turn)) ?? null;
}

/** While only a file lies open, what is told of its lines needs no order of its own. "Toa benk Petty cash Dar" is another one. */
export async function answerTold(heard: Turn): Promise<AssistantTurnResult | null> {
  const turn = ofLines(heard);
  const isOther = beginsWithCommand(turn.words) && startsConversation(turn);
  const [open] = isOnlyWorkOpen(turn.session) && !isOther ? openConversations(turn) : [];
  return (await open?.conversation.hears?.(open.draft, turn)) ?? null;
}

/** Lines of an open file are spoken of, and neither the file nor anybody else has understood how. */
export async function answerSpokenOf(heard: Turn): Promise<AssistantTurnResult | null> {
  const turn = ofLines(heard);
  const file = openConversations(turn).find(({ conversation, draft }) => conversation.speaksOf?.(draft, turn));
  return file ? file.conversation.answer(turn) : null;
}

/** What a draft asks for when it lacks somebody's name. */
const NAMES: readonly string[] = ['name', 'supplier', 'owner', 'bank', 'source', 'from', 'to'];

/** "Safari zilizo wazi" is nobody's name: while one is asked for, it wants to see them. */
async function asksBesideName(turn: Turn): Promise<boolean> {
  const asked = openDrafts(turn.session).map((slot) => fieldText(turn.session[slot]?.asked));
  if (!asked.some((field) => NAMES.includes(field))) return false;
  const read = await readMessage(turn);
  const namesNobody = read.names.length + read.plates.length + read.numbers.length === 0;
  return read.says.size + read.periods.length > 1 && read.left.length === 0 && namesNobody && findAnswer(read) !== null;
}

const OF_BALANCE: readonly Meaning[] = ['balance', 'banks', 'suppliers'];
/** "Kwenye salio la QIM" says where money comes from, or goes. */
const BEGINS_WITH_SIDE = /^(?:ni\s+)?(?:kwenye|katika|kutoka|toka|kwenda|kwa|from|to|in|into|out of)\s/i;

/** "Salio QIM", "balance ya operations": whoever says no more than that wants to know it, whatever is open. */
export async function asksForBalance(turn: Turn): Promise<boolean> {
  const { words, session } = turn;
  const payment = session.monthlyExpenseDraft;
  if (payment && namesItsFunds(readMonthlyDraft(payment), words)) return false;
  // "Hapana, petty cash Dar. Operations imebaki kidogo" changes the draft.
  if (
    !hasClosableDraft(session) ||
    BEGINS_WITH_SIDE.test(words) ||
    isPaidFromFunds(words) ||
    afterNo(words) ||
    asksWhatWillBeLeft(words) ||
    !readRequest(words).says.has('balance')
  )
    return false;
  const { says, names, left, amounts } = await readMessage(turn);
  const isOnly = [...says].every((said) => OF_BALANCE.includes(said)) && left.length + amounts.length === 0;
  return isOnly && names.length > 0;
}

/**
 * Is a text that no open draft has taken a request of its own? The draft waits on behind the answer. One that would start
 * the same draft changes it.
 */
export function asksBeside(turn: Turn): boolean {
  const { session, text, words } = turn;
  if (!hasClosableDraft(session)) return false;
  if (hasQuestionWord(words) || isNonTransferAssistantCommand(text)) return true;
  const startsAgain = conversations.some((each) => session[each.slot] && each.starts(turn));
  return beginsWithCommand(words) && !startsAgain;
}

const WAITS = 'Sawa, nasubiri.';
const ONLY_YES = 'Andika ndio pekee kuthibitisha.';

/**
 * A yes books only what the reply above it has summed up. After any other reply it brings the summary back, and so do
 * the wish to wait and a yes with something else behind it.
 */
export async function bringSummaryBack(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const waiting = waitingIn(session);
  const { says, rest } = readOpening(words);
  const isYes = readAnswer(words) === 'yes';
  if (!waiting || (isYes ? !session.isSummaryPast : !says)) return null;
  const summary = await conversations
    .find(({ slot }) => slot === waiting)
    ?.answer(createTurn('', { ...session, isSummaryPast: false }, options));
  if (!summary) return null;
  const note = isYes ? '' : says === 'wait' ? WAITS : `Sijaelewa: ${rest}. ${ONLY_YES}`;
  return { ...summary, message: [note, summary.message].filter(Boolean).join('\n\n') };
}

/** A draft has ended: the work that it was started from says how it goes on. */
export async function letWorkGoOn(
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
    // What was booked is reported all the same; the work waits for the user's next word.
    return result;
  }
}
