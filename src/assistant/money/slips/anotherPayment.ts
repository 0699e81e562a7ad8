import { hasQuestionWord } from '../../language/questionTests';
import { saysIsAnother } from '../../reading/toldOfOthers';
import { onlyOpenWork } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { isNextPayment } from './invoicesPaid';
import type { SlipBatchDraft } from './slipBatch';
import type { SlipDrafts } from './slipDrafts';
import { readTwinAnswer } from './slipTwins';
import { takeSlips } from './takeSlips';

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
