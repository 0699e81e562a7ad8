import type { DocumentIntake } from '@/records/documents/documentIntake';
import { titleOf } from '@/records/documents/paperTitle';

const CREDIT = /\bcredit (?:note|memo)\b/i;

/** What the user should know of a paper that the forms here may not be for; empty for any other. */
export function placeNote({ kind, truckPlate }: DocumentIntake, text: string): string {
  const title = titleOf(text);
  if (title === 'offer' && CREDIT.test(text)) return 'This is a credit note: the supplier gives money back.';
  if (kind === 'uncertain' && title === 'goods') return 'This paper is about goods. It proves no payment.';
  if (kind === 'uncertain' && title === 'offer') return 'This is an order or an offer. Nothing was paid yet.';
  if (kind === 'transaction_receipt') {
    return 'A deposit into the company’s own account is recorded on the customer’s invoice.';
  }
  return kind === 'personal_expense' && truckPlate ? 'A cost of a truck is recorded under Expenses.' : '';
}
