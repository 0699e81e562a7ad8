import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { OCR_DOCUMENT_BREAK } from '@/records/documents/photo-text/ocrLines';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { printedTitleOf } from './paperTitle';
import { paymentStateIn, showsPaid } from './paymentState';

const IS_BILL = /\b(?:(?:tax|sales|fiscal) )?(?:invoice|ankara|bill)\b\W*(?:(?:no|na|number)\b\W*)?/gi;

const NUMBER_OF_BILL = new RegExp(`${IS_BILL.source}([\\w/-]*\\d[\\w/-]*)`, 'i');
/** "Kutoka: ****4389 USD", "From 06619236980" */
const OUT_OF_ACCOUNT = /^\W*(?:from|kutoka|debit(?:ed)?)\b.*\d{4}/im;

/** The screen of a bank may only have a tick for "paid": the account that it was taken from and the bill's number say so, too. */
function hasSentFor(paper: string, bill: string): boolean {
  const [, number] = NUMBER_OF_BILL.exec(bill) ?? [];
  const isOpen = printedTitleOf(paper) === 'offer' || paymentStateIn(paper) !== undefined;
  return !isOpen && OUT_OF_ACCOUNT.test(paper) && number !== undefined && paper.split(/\s+/).includes(number);
}

const isPaid = (paper: string) => showsPaid(paper, 'told') && paymentStateIn(paper) === undefined;
const isProof = (paper: string, bill: string) =>
  printedTitleOf(paper) !== 'bill' && (isPaid(paper) || hasSentFor(paper, bill));
const isBill = (paper: string) => printedTitleOf(paper) === 'bill' && !isPaid(paper);

/** "Pay to: Ziwa Commercial Bank 08230077196" */
const ASKS = /^\W*(?:(?:please|tafadhali) )?(?:pay|lipa)\b/i;

/** Its own day and title, and where it wants its money, are none of the payment's, but what it was for is. */
function asDetails(bill: string): string {
  const lines = bill.split('\n').filter((line) => line.match(DAY_IN_LINE) === null && !ASKS.test(line));
  return lines.join('\n').replace(IS_BILL, '');
}

/** The proof of a payment, with what its bill tells of it */
export const withDetailsOf = (bill: string, proof: string) => `${proof}\n${asDetails(bill)}`;

/** A bill that lies beside the proof that just its sum was paid tells what that payment was for: together they are one slip. */
export function withBillPaid(text: string): string {
  const [one = '', other = '', another] = text.split(OCR_DOCUMENT_BREAK);
  const [proof, bill] = isProof(one, other) ? [one, other] : [other, one];
  if (!proof || !bill || another !== undefined || !isProof(proof, bill) || !isBill(bill)) return text;
  const billed = Math.max(...figuresIn(bill).map(({ amount }) => amount));
  return figuresIn(proof).some(({ amount }) => amount === billed) ? withDetailsOf(bill, proof) : text;
}
