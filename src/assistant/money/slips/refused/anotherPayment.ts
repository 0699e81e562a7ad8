import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readTwinAnswer } from '@/assistant/money/slips/on-papers/slipTwins';
import { isNextPayment } from '@/assistant/money/slips/paid-for/invoicesPaid';
import type { SlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import type { SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import { takeSlips } from '@/assistant/money/slips/takeSlips';
import { saysIsAnother } from '@/assistant/reading/left-out/toldOfOthers';
import { onlyOpenWork } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';

/**
 * "Ni nusu ya pili, ya kwanza iliingia asubuhi", "ni mengine", below a payment that the books seemed to have: it is taken as what
 * was said beside it. Null for any other text.
 */
export async function takeAnotherPayment(
  drafts: SlipDrafts,
  { items, said = '' }: SlipBatchDraft,
  { words, session, options }: Turn,
): Promise<AssistantTurnResult | null> {
  const isMeant = items.every(({ paidInvoice, invoices = [] }) => paidInvoice && invoices.length > 0);
  const isAnother = isNextPayment(words) || readTwinAnswer(words) === false || saysIsAnother(words);
  if (!isMeant || !isAnother || hasQuestionWord(words)) return null;
  const others = items.map((slip) => ({ ...slip, paidInvoice: '' }));
  return takeSlips(drafts, others, createTurn(said, { ...onlyOpenWork(session), heldPapers: null }, options));
}
