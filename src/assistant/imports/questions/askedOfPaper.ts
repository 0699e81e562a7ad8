/*
 * Answers questions about an open receipt or bill from what was read of it. Text printed on the
 * paper is tried first; failing that, a question about price or about the paper in general gets
 * one line of facts per row. Anything else yields null, and the session is left as it is.
 */
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  writtenCurrency,
  writtenFigures,
} from '@/assistant/imports/importTypes';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { asksOfPaper } from '@/assistant/money/slips/on-papers/askedOfSlip';
import { printedAnswer } from '@/assistant/money/slips/on-papers/printedAnswer';
import { formatMoneyWithCents } from '@/core/money/moneyText';

function factsOf(row: ExpenseImportRow): string {
  const { file, supplierLabel } = row;
  const day = file.isUndated ? 'tarehe haisomeki' : file.expenseDate;
  const { qty, unitPrice, total } = writtenFigures(row);
  const [price, money] = [unitPrice, total].map((amount) => formatMoneyWithCents(amount, writtenCurrency(row)));
  // A quantity of 1 is left out, since its unit price would just repeat the total; the empty text
  // then falls to the filter below.
  const each = qty === 1 ? '' : `${qty} × ${price}`;
  const seller = supplierLabel ?? file.supplierName;
  return [day, file.truckHint, file.description, seller, each, money].filter(Boolean).join(' · ');
}

const ASKS = '(?:bei|price|ngapi|how much)';
const LITRE = '(?:lita|lit(?:re|er))';
/** "Bei ya lita?", "walituuzia ngapi kwa lita" */
const ASKS_PRICE = new RegExp(
  String.raw`(?<!\p{L})(?:${ASKS}(?!\p{L}).*(?<!\p{L})${LITRE}|${LITRE}(?!\p{L}).*(?<!\p{L})${ASKS})(?!\p{L})`,
  'iu',
);

/** "Tarehe?", "risiti namba ngapi?", below a receipt or a bill: what was read of it answers. Null for any other text. */
export function tellAskedOfPaper(words: string, open: ExpenseImportSession): string | null {
  // The first row whose printed text has an answer decides, before the tests on digits and on a
  // single bill apply.
  const printed = open.rows.flatMap(({ file }) => printedAnswer(words, file.printed ?? '') ?? [])[0];
  if (printed) return `${open.fileName}:\n${printed}`;
  const asksPrice = ASKS_PRICE.test(words) && !beginsWithCommand(words);
  // A digit in the words rules out the fact list, as does a list whose rows aren't of one bill.
  const isAsked = (asksPrice || asksOfPaper(words)) && !/\d/.test(words) && areOfOneBill(open.rows);
  return isAsked ? [open.fileName, ...open.rows.map(factsOf)].join('\n') : null;
}
