import { importIn } from '@/assistant/imports/importState';
import { tellNoPayments } from '@/assistant/money/slips/on-papers/noPayment';
import { wantsFee } from '@/assistant/money/slips/said-beside/feeOfPayment';
import { factsToOrder } from '@/assistant/money/slips/said-beside/orderOfSlips';
import type { SlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import type { SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { onlyOpenWork } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { withPapersHeld } from './heldPapers';

/**
 * "Weka na makato", below a transfer between the company's own accounts, or "5,900 ya benki iwe bank charge" below what has paid an
 * order of parts: these have modules of their own, but what the bank took is money that has left an account, and can be booked here.
 */
export async function bookFeeOfPaper(
  drafts: SlipDrafts,
  { items }: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const [slip, another] = items;
  const { charges = 0, amount = 0 } = slip?.hints ?? {};
  // That of a cost which lies open is offered once that is booked.
  const isOpen = importIn(session) !== null;
  if (!slip?.from || isOpen || another || !wantsFee(words, { charges, amount })) return null;
  const order = `toa ${charges}${factsToOrder({ ...slip, into: undefined })}, bank charges`;
  const fee = await drafts.order(createTurn(order, onlyOpenWork(session), options));
  if (!fee) return null;
  const { message } = tellNoPayments(items, turn);
  return { ...fee, session: withPapersHeld(fee.session, items, words), message: paragraphs(message, fee.message) };
}
