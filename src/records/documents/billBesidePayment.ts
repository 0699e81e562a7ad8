import { OCR_DOCUMENT_BREAK } from './ocrLines';
import { printedTitleOf } from './paperTitle';
import { paymentStateIn, showsPaid } from './paymentState';
import { figuresIn } from './printedFigures';
import { DAY_IN_LINE } from './sheetDays';

const IS_BILL = /\b(?:(?:tax|sales|fiscal) )?(?:invoice|ankara|bill)\b\W*(?:(?:no|na|number)\b\W*)?/gi;

const isPaid = (paper: string) => showsPaid(paper, 'told') && paymentStateIn(paper) === undefined;
const isProof = (paper: string) => printedTitleOf(paper) !== 'bill' && isPaid(paper);
const isBill = (paper: string) => printedTitleOf(paper) === 'bill' && !isPaid(paper);

/** Its own day and title are none of the payment's, but what it was for is. */
function asDetails(bill: string): string {
  const lines = bill.split('\n').filter((line) => line.match(DAY_IN_LINE) === null);
  return lines.join('\n').replace(IS_BILL, '');
}

/** A bill that lies beside the proof that just its sum was paid tells what that payment was for: together they are one slip. */
export function withBillPaid(text: string): string {
  const [one = '', other = '', another] = text.split(OCR_DOCUMENT_BREAK);
  const [proof, bill] = isProof(one) ? [one, other] : [other, one];
  if (!proof || !bill || another !== undefined || !isProof(proof) || !isBill(bill)) return text;
  const billed = Math.max(...figuresIn(bill).map(({ amount }) => amount));
  return figuresIn(proof).some(({ amount }) => amount === billed) ? `${proof}\n${asDetails(bill)}` : text;
}
