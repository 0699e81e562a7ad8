import { cellText, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';
import { plateNamedIn } from '@/records/trucks/plates';
import { wordsOf } from './rowWords';

const OUT =
  /^(?:dr?|db|debits?|(?:cash |money |pesa )?out|paid|spent|withdraw(?:al|n)?|(?:i|zi)?(?:me|li|ku)?toka|matumizi)$/;
const IN = /^(?:cr?|credits?|(?:cash |money |pesa )?in|received|deposit(?:ed)?|(?:i|zi)?(?:me|li|ku)?ingia|mapato)$/;

/** "DR" or "CR" in a column of its own: which rows tell of money that came in. Costs name trucks, whatever their side is called. */
export function cameInBySide(grid: SheetGrid): (row: SheetGrid[number]) => boolean {
  const width = Math.max(0, ...grid.map((row) => row.length));
  for (let at = 0; at < width; at += 1) {
    const sides = grid.flatMap((row) => {
      const side = normalizeHeader(row[at] ?? '');
      return /[a-z]/.test(side) ? { side, hasTruck: plateNamedIn('', wordsOf(row)) !== '' } : [];
    });
    const [out, into] = [OUT, IN].map((is) => sides.filter(({ side }) => is.test(side)));
    if (!out?.length || !into?.length || out.length + into.length < sides.length) continue;
    const trucks = [out, into].map((rows) => rows.filter(({ hasTruck }) => hasTruck).length);
    const isTurned = (trucks[1] ?? 0) > (trucks[0] ?? 0);
    return (row) => (isTurned ? OUT : IN).test(normalizeHeader(cellText(row[at])));
  }
  return () => false;
}

const TITLE_IN =
  /\b(?:received|(?:cash|money|pesa) in|income|(?:zili|ili|ime|zime)(?:yo|zo)?ingia|mapato|mapokezi|yaliyoingia)\b/i;
const TITLE_OUT =
  /\b(?:paid(?: out)?|(?:cash|money|pesa) out|spent|expen(?:ses|diture)|payments?|(?:zili|ili|ime|zime)(?:yo|zo)?toka|matumizi|malipo)\b/i;

const sideOf = (title: string) => [TITLE_IN, TITLE_OUT].findIndex((side) => side.test(title));

/** With a colon, it stands above what it is about: "LESS: paid out". */
export const isSideTitle = (words: string) => words.includes(':') && sideOf(words) >= 0;

/** "ADD: received" and "LESS: paid out", each above its lines: which of them came in. */
export function cameInByTitle(grid: SheetGrid): (row: SheetGrid[number]) => boolean {
  const titles = grid.map((row) => {
    const [title = '', another] = row.map(cellText).filter(Boolean);
    const isTitle = title !== '' && another === undefined && !/\d/.test(title);
    return isTitle ? sideOf(title) : -1;
  });
  if (!titles.includes(0) || !titles.includes(1)) return () => false;
  return (row) => titles.slice(0, grid.indexOf(row)).findLast((side) => side >= 0) === 0;
}

const FROM = /^(?:from|received from|paid by|payer|kutoka(?: kwa)?|aliyelipa|(?:i|zi)metoka)$/;
const OF_MONEY = /\b(?:payments?|remittances?|deposits?|money|cash|income|malipo|pesa|hela|fedha|mapato|mapokezi)\b/i;
/** "Payments received in December": "Cash received 500,000" only tells what the costs below were paid from. */
const MOST_WORDS = 5;
/** The day, from whom, and how much: beside what was bought, the column would tell which account has paid it. */
const MOST_HEADINGS = 3;

/**
 * "PAYMENTS RECEIVED", or "PAYMENTS" with a column that says from whom: all that is listed below came in. Costs name trucks, and
 * "parts received" are bought.
 */
export function hasComeIn(titles: readonly string[], headings: SheetGrid[number], grid: SheetGrid): boolean {
  const columns = headings.map(normalizeHeader).filter(Boolean);
  const saysFrom = columns.length <= MOST_HEADINGS && columns.some((heading) => FROM.test(heading));
  const isSaid = titles.some(
    (title) =>
      OF_MONEY.test(title) &&
      (saysFrom || TITLE_IN.test(title)) &&
      !/\d/.test(title) &&
      title.split(/\s+/).length <= MOST_WORDS,
  );
  return isSaid && !grid.some((row) => plateNamedIn('', wordsOf(row)));
}
