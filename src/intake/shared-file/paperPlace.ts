import type { DocumentIntake } from '@/records/documents/documentIntake';
import { titleOf } from '@/records/documents/paperTitle';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';

const CREDIT = /\bcredit (?:note|memo)\b/i;

/** A bank also prints a transaction's receipt for what was sent. */
function cameIn(text: string): boolean {
  const { transactionKind, isReceived } = parseSlipHintsFromText(text);
  return transactionKind === 'deposit' || isReceived === true;
}

/** What the user should know of a paper that the forms here may not be for; empty for any other. */
export function placeNote({ kind, truckPlate }: DocumentIntake, text: string, isReceived = false): string {
  const title = titleOf(text);
  if (title === 'offer' && CREDIT.test(text)) return 'This is a credit note: the supplier gives money back.';
  if (kind === 'uncertain' && title === 'goods') return 'This paper is about goods. It proves no payment.';
  if (kind === 'uncertain' && title === 'offer') return 'This is an order or an offer. Nothing was paid yet.';
  if (kind === 'transaction_receipt' && (isReceived || cameIn(text))) {
    return 'If this came into the company’s own account, record it on the customer’s invoice.';
  }
  return kind === 'personal_expense' && truckPlate ? 'A cost of a truck is recorded under Expenses.' : '';
}
