/*
 * Picks one sentence to warn about a shared document, from its kind, its truck plate and the type
 * detected in its text; the first condition that holds decides.
 */
import { detectDocumentType } from '@/records/documents/detectDocumentType';
import type { DocumentIntake } from '@/records/documents/documentIntake';

const CREDIT = /\bcredit (?:note|memo)\b/i;

/** A note about documents that may not belong in the forms on this screen. Empty for all others. */
export function unsuitableFormNote({ kind, truckPlate }: DocumentIntake, text: string): string {
  const title = detectDocumentType(text);
  // Has to come before the other check for an offer, which would tell the user of an uncertain
  // credit note that nothing has been paid yet.
  if (title === 'offer' && CREDIT.test(text)) return 'This is a credit note: the supplier gives money back.';
  if (kind === 'uncertain' && title === 'goods') return 'This document is about goods. It doesn’t prove a payment.';
  if (kind === 'uncertain' && title === 'offer') return 'This is an order or an offer. Nothing has been paid yet.';
  if (kind === 'transaction_receipt') {
    return 'If this is a deposit into the company’s account, record it on the customer’s invoice.';
  }
  return kind === 'personal_expense' && truckPlate ? 'If this is a truck expense, record it under Expenses.' : '';
}
