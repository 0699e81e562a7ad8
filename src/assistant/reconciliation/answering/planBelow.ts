import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { putsOff, readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import {
  asksForLacking,
  bankReconWantsShowLines,
  isAutonomousPostGrant,
  isBankReconciliationCommand,
  isBankReconDedupeCommand,
  isBankReconRerunCommand,
  lineToTakeIn,
  SUM_UP,
} from '@/assistant/reconciliation/reconciliationCommands';
import { apart, formatReviewableLines } from '@/assistant/reconciliation/reconciliationReport';
import { type BankReconDraft, isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { ordersFile, POST_ALL } from '@/assistant/uploads/line-orders/bookingOrders';
import { withoutIfNeeded } from '@/assistant/uploads/line-orders/goAhead';
import { looksFirst } from '@/assistant/uploads/line-orders/looksFirst';

type Hear = (words: string, session: AssistantSession) => Promise<AssistantTurnResult>;

/** They have an answer of their own, and a yes or a no is for what was summed up before. */
const COMMANDS: readonly ((words: string) => boolean)[] = [
  isBankReconciliationCommand,
  isAutonomousPostGrant,
  isBankReconDedupeCommand,
  isBankReconRerunCommand,
  bankReconWantsShowLines,
  looksFirst,
  putsOff,
  (words) => readAnswer(words) !== null,
];

/** Whatever is said of a statement shows that it is to be booked, but for questions, commands and what puts it off. */
export function wantsPlan(said: string): boolean {
  const words = withoutIfNeeded(said);
  if (!/\p{L}/u.test(words) || COMMANDS.some((test) => test(words))) return false;
  return !hasQuestionWord(words) || asksForLacking(words) || ordersFile(words);
}

/** What a yes is for */
const isSummedUp = ({ proposal, orderedFirst }: BankReconDraft) => (proposal ?? orderedFirst) !== undefined;

/** Nothing else asks for a yes. */
const isInFront = (session: AssistantSession) =>
  session.pendingAction === null && openDrafts(session)[0] === 'bankReconDraft';

/** The statement whose lines wait, where its last reply has neither summed them up nor asked anything. */
function isIdle({ session, unheard, navigated }: AssistantTurnResult): boolean {
  const { bankReconDraft: draft } = session;
  const isAsking = unheard !== undefined || session.unheard !== null;
  return (
    isReconDraft(draft) &&
    isInFront(session) &&
    !(draft.isClosed || isSummedUp(draft) || draft.askedLine !== undefined || isAsking || navigated)
  );
}

/** Where the plan stands below, nobody needs to be told how to get it. */
const LEADS_ON = /\s*(?:Sema \*\*Post zote\*\* kuiweka\.|(?:Bado mistari \d+|Ukaguzi umekamilika) — .*)/g;

async function withPlan<Told extends AssistantTurnResult>(told: Told, hear: Hear): Promise<Told> {
  const plan = await hear(SUM_UP, told.session);
  const isReady = plan.suggestions?.some((chip) => readAnswer(chip) === 'yes') === true;
  if (!isReady) return told;
  const { message, session, suggestions = [] } = plan;
  const { bankReconDraft: draft } = told.session;
  // The plan has all lines of the list itself.
  const isList = isReconDraft(draft) && told.message === formatReviewableLines(draft);
  const above = isList || told.isUnanswered ? [] : [told.message.replace(LEADS_ON, '')];
  const back = told.suggestions?.filter(lineToTakeIn) ?? [];
  return { ...told, message: apart(...above, message), session, suggestions: [...suggestions, ...back] };
}

/** Below what was read, or heard of its lines, stands what a yes would book. */
export const withPlanOfFile = async <Told extends AssistantTurnResult>(words: string, told: Told, hear: Hear) =>
  wantsPlan(words) && isIdle(told) ? withPlan(told, hear) : told;

/** The same in the talk about it. Whoever only thanks for a summary reads it once more: nothing of it is booked yet. */
export async function withPlanBelow(
  words: string,
  before: AssistantSession,
  told: AssistantTurnResult,
  hear: Hear,
): Promise<AssistantTurnResult> {
  const { bankReconDraft: was } = before;
  const { bankReconDraft: is } = told.session;
  if (!isReconDraft(was) || !isReconDraft(is)) return told;
  if (is !== was) return withPlanOfFile(words, told, hear);
  const isLeft = told.suggestions?.includes(POST_ALL) === true;
  const isThanked = isSummedUp(was) && isAssistantChitchat(words);
  // "Angalia kama posho ziko, kama haziko ziweke"
  const isOrder = told.isUnanswered === true && ordersFile(withoutIfNeeded(words));
  return (isThanked || isOrder) && isInFront(told.session)
    ? withPlan(told, hear)
    : isLeft
      ? withPlanOfFile(words, told, hear)
      : told;
}
