import { withoutPlate } from '@/records/documents/columns/rowWords';
import { type Cell, cellText, headingWords, saysSum } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE, MONTH_OF_YEAR, withoutPeriod } from '@/records/documents/sheets/sheetDays';
import { printedFigure } from '@/records/statements/printedFigure';
import { plateNamedIn } from '@/records/trucks/plates';
import { NO_INVOICE, PAYMENTS } from './customerStatementLines';

const LABELS_NUMBER = /\b(?:tax|invoices?|inv|ankara|number|namba|no|ya)\b/gi;

/** "5 invoices", below them */
const COUNT = /^\d{1,3}\s+\p{L}{3,}$/u;

/** "31-60 days 0", below them */
const AGE = /\d\s*\+?\s*(?:days|siku)\b/i;

/** "Balance due 20.10.26" has a day, and words where a number has letters. */
export function saysNumber(stated: string): boolean {
  const own = stated.replace(LABELS_NUMBER, ' ');
  return (
    /\d/.test(own) &&
    !COUNT.test(stated) &&
    !AGE.test(stated) &&
    !/\p{L}{3}[\s,]+\p{L}{2}/u.test(own) &&
    !/^\p{L}{3,}\W*$/u.test(own.replace(DAY_IN_LINE, ''))
  );
}

/** "USD 23,200", at the foot of a list, is its total. */
export const isOnlyMoney = (row: readonly Cell[]) =>
  row.every((cell) => printedFigure(cell) !== null || headingWords(cell) === '');

/** "T 632 DFU", beside the name of its company or its driver, has a row of its own. */
export function truckAlone(row: readonly Cell[]): string | undefined {
  const words = row.map(cellText).join(' ');
  return /\d/.test(withoutPlate(words).replace(MONTH_OF_YEAR, '')) ? undefined : plateNamedIn('', words) || undefined;
}

const AMOUNT_BEHIND = /(?:\b\d{1,3}(?:,\d{3})+|(?<=\b(?:usd|tzs|tshs?)\s*)\d+)(?:\.\d\d?)?\W*$/i;
/** Also "Total November", and "TOTAL USD 15,200" in one cell */
export const isTotalRow = (row: readonly Cell[]) =>
  row.some((cell) => saysSum(withoutPeriod(cellText(cell).replace(AMOUNT_BEHIND, ''))));

const SAYS_SENT =
  /\b(?:pay|pmt|paid|rct|rcpt|(?:bank )?transfer|trf|tt|eft|rtgs|swift|che(?:que|ck)|chq|cash|bank|deposit|advance|(?:tu|wa|i)(?:me|li)lip\w+)\b/i;
/** "DN 17, T 810 DVD, broken tiles": what is taken off for a truck's trip is a claim, unless it says that money was sent. */
export const isClaim = (words: string) =>
  plateNamedIn('', words) !== '' && !SAYS_SENT.test(words) && !PAYMENTS.test(words);

export const isPayment = (row: readonly Cell[]) => NO_INVOICE.test(row.map(cellText).join(' '));
