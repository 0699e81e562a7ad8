import { amountOf } from '@/records/documents/columns/rowWords';
import { cellText, headingWords, saysSum } from '@/records/documents/sheets/sheetCells';
import type { SheetCell } from '@/records/documents/sheets/workbookRows';

type Row = readonly SheetCell[];

interface NumberedRow {
  readonly row: Row;
  readonly rowIndex: number;
}

/** A "no" alone is an answer. */
const NAMES_NUMBER = /(?:\p{L}\W+no|(?<!\p{L})(?:no(?=[.:])|number|namba))\W*$/iu;

/** "Job no." with 4471 behind it, wherever in its row: a number of a paper costs nothing. */
function withNumberNamed(row: Row): Row {
  const at = row.findIndex((cell) => NAMES_NUMBER.test(cellText(cell)));
  const value = at < 0 ? -1 : row.findIndex((cell, place) => place > at && cellText(cell) !== '');
  if (value < 0 || !/^\d+$/.test(cellText(row[value]))) return row;
  return row.with(value, '').with(at, `${cellText(row[at])} ${cellText(row[value])}`);
}

const filled = (row: Row) => row.filter((cell) => cellText(cell)).length;

/** "Job total", too */
function saysTotal(row: Row): boolean {
  const words = headingWords(row.map(cellText).join(' ')).replace(/\d+/g, '').trim();
  return row.some(saysSum) || /\b(?:total|jumla)$/.test(words);
}

/**
 * The rows below some headings, as jobs are listed. Where each line has a total of its own below it, that is what it costs:
 * the line itself has no amount, or the number of its job.
 */
export function withJobsRead(rows: readonly NumberedRow[], total: number | undefined): readonly NumberedRow[] {
  const named = rows.map((each) => ({ ...each, row: withNumberNamed(each.row) }));
  if (total === undefined) return named;
  const costAt = (at: number) => amountOf(named[at]?.row[total]);
  const isTotal = named.map(({ row }) => saysTotal(row));
  const lines = named.flatMap(({ row }, at) => (!isTotal[at] && filled(row) > 2 ? at : []));
  const isOfNext = (at: number) => isTotal[at + 1] && costAt(at + 1) !== 0 && costAt(at + 1) !== costAt(at);
  if (lines.length < 2 || !lines.every(isOfNext)) return named;
  return named.flatMap((each, at) => {
    if (lines.includes(at - 1)) return [];
    return lines.includes(at) ? { ...each, row: each.row.with(total, costAt(at + 1)) } : each;
  });
}
