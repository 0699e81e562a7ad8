import { isAdviceOfPayer } from '@/records/documents/own-accounts/ownSides';
import { readPaymentList } from '@/records/documents/payment-lists/listedPayments';
import { isNumberedPaper } from '@/records/documents/payment-proof/paperTitle';
import { DAY_PIECE } from '@/records/documents/sheets/sheetDays';

const ENDS_IN_AMOUNT = /\d(?:,\d{3}|\.\d\d)(?:\s?(?:cr|dr))?\W*$/i;
/** In front of its day, a row may have its number. */
const LONGEST_NUMBER = 14;
const LEAST_ROWS = 3;

function isRow(line: string): boolean {
  const [day] = line.matchAll(DAY_PIECE);
  return day !== undefined && day.index <= LONGEST_NUMBER && ENDS_IN_AMOUNT.test(line);
}

/**
 * What the screen of a bank or a wallet lists, a statement, or any list whose rows have a day and an amount each: it is no
 * single payment. What a bill is made of, or a payment was for, is one.
 */
export function isListOfPayments(text: string): boolean {
  if (readPaymentList(text)) return true;
  const isOne = isNumberedPaper(text) || isAdviceOfPayer(text);
  return !isOne && text.split('\n').filter(isRow).length >= LEAST_ROWS;
}
