import { holdImport, importIn } from '@/assistant/imports/importState';
import { withOthersLater } from '@/assistant/imports/payers/payersFirst';
import { isDollarRate } from '@/assistant/lists/lastRate';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { SUM_UP } from '@/assistant/reconciliation/reconciliationCommands';
import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { isOnlyWorkOpen, openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { POST_ALL } from '@/assistant/uploads/line-orders/bookingOrders';
import { staysOwed } from '@/assistant/uploads/line-orders/goAhead';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { LEAST_AMOUNT } from '@/assistant/uploads/which-line/spokenLine';
import { amountsOpen, leavesOutNoOpenLine, namesOpenLine } from './linesOpen';
import { holdSpokenOf, namesOpenPayer } from './remarkUnheard';

/** Answers a message as if it came alone. */
export type Answer = (words: string, session: AssistantSession) => Promise<AssistantTurnResult>;

/** Whoever has allowed a reconciliation to post reads first, all the same, what a go-ahead in other words would book. */
export function orderToBook({ bankReconDraft: bank, isSummaryPast }: AssistantSession): string {
  return isReconDraft(bank) && (isSummaryPast || !bank.proposal) ? SUM_UP : POST_ALL;
}

/** "Weka za Dar kwanza", of costs that two tills have paid */
export async function sumUpPayerFirst({ words, session }: Turn, answer: Answer): Promise<AssistantTurnResult | null> {
  const costs = isOnlyWorkOpen(session) ? importIn(session) : null;
  const first = costs && withOthersLater(words, costs);
  return first ? answer(POST_ALL, { ...holdImport(session, first), isSummaryPast: true }) : null;
}

export const notedAbove = (note: string, summary: AssistantTurnResult): AssistantTurnResult => ({
  ...summary,
  message: `${note}\n\n${summary.message}`,
});

export const changedNothing = (said: string) => `❔ Sijabadilisha kitu kwa "${said}".`;

/** "One more, we sent 3,000,000 to Mizani, add it": money that no line has, and no rate, is an order of its own. */
function isOfOtherMoney(said: string, session: AssistantSession): boolean {
  const sums = readNamedAmounts(said).flatMap(({ value }) => (value && !isDollarRate(value) ? value : []));
  const open = amountsOpen(session);
  return sums.some((sum) => sum >= LEAST_AMOUNT && !open.includes(sum)) && !namesOpenLine(said, session);
}

/**
 * "Sawa weka, Safina walikatwa 100": what is said beside the order to book is heard by itself. What nobody understands of it
 * holds back the lines that it names, and is named above the summary of the others.
 */
export async function sumUpBeside(
  remark: string,
  session: AssistantSession,
  answer: Answer,
): Promise<AssistantTurnResult | null> {
  if (isOfOtherMoney(remark, session)) return null;
  const before = { ...session, unheard: null };
  const told = await answer(remark, before);
  // "We sent 3,000,000 to Mizani …, add it" is an order of its own.
  if (!told.isPassedOn && openDrafts(told.session).length > openDrafts(before).length) return told;
  const isHeard = !told.isPassedOn && told.unheard === undefined && !told.navigated && isOnlyWorkOpen(told.session);
  const mayLeaveOut = leaves(remark) && !staysOwed(remark) && !leavesOutNoOpenLine(remark, session);
  if (!isHeard && (mayLeaveOut || namesOpenPayer(remark, session)) && !namesOpenLine(remark, session)) return null;
  const held = isHeard ? null : holdSpokenOf(remark, before, true);
  const from = isHeard ? told.session : (held?.session ?? before);
  const past = { ...from, unheard: null, isSummaryPast: true };
  const summary = await answer(orderToBook(past), past);
  const note = isHeard ? (told.message.split('\n')[0] ?? '') : (held?.message ?? changedNothing(remark));
  const noted = summary.message.startsWith(note) ? summary : notedAbove(note, summary);
  return isHeard ? noted : { ...noted, unheard: remark };
}

/**
 * "Cheque ya Fundi ni advance. Sasa post zilizobaki": where a bank's statement has only taken the remark, the order behind it
 * is carried out, too.
 */
export async function sumUpBehind(
  before: AssistantSession,
  { message, session, isPassedOn, unheard, navigated }: AssistantTurnResult,
  answer: Answer,
): Promise<AssistantTurnResult | null> {
  const { bankReconDraft: bank } = before;
  const { bankReconDraft: next } = session;
  const wasSummedUp = !isReconDraft(bank) || bank.proposal;
  const isSummedUp = !isReconDraft(next) || (next.proposal ?? next.orderedFirst) !== undefined;
  if (wasSummedUp || isSummedUp || isPassedOn || unheard !== undefined || navigated || !isOnlyWorkOpen(session))
    return null;
  return notedAbove(message.split('\n')[0] ?? '', await answer(SUM_UP, { ...session, unheard: null }));
}
