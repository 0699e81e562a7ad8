import { cellText, currencyIn, normalizeHeader, saysSum } from '@/records/documents/sheets/sheetCells';
import { printedFigure } from '@/records/statements/printedFigure';
import { isDayCell, type Row } from '@/records/statements/tableHeadings';
import { plateNamedIn } from '@/records/trucks/plates';

const LEAST_LINES = 2;
/** A till takes a few per cent of what it has received. */
const LEAST_TIMES = 20;
const IS_TAX = /\b(?:vat|wht|withh\w*|tax|paye|kodi|discount|punguzo)\b/;

const textOf = (row: Row) => row.map(cellText).filter(Boolean).join(' ');
const sizeIn = (row: Row, column: number) => printedFigure(row[column])?.size ?? 0;

/** The company's name stands above as that of the till, and says nothing of the account that gets the money. */
const numbersIn = (text: string) => [currencyIn(text) ?? '', ...(text.match(/\d[\d/.-]*/g) ?? [])].join(' ').trim();

/** Of each payment: what was paid, what the till kept of it, and what is left for the company. */
interface Columns {
  readonly gross: number;
  readonly fee: number;
  readonly net: number;
}

/** Small payments may cost nothing. */
const isLeft = (row: Row, { gross, fee, net }: Columns) =>
  sizeIn(row, gross) >= sizeIn(row, fee) * LEAST_TIMES &&
  Math.abs(sizeIn(row, gross) - sizeIn(row, fee) - sizeIn(row, net)) < 0.011;

function columnsIn(row: Row): Columns | undefined {
  const figures = row.flatMap((cell, at) => (printedFigure(cell) && !isDayCell(cell) ? at : []));
  return figures
    .flatMap((gross, at) =>
      figures.slice(at + 1).map((fee, next) => ({ gross, fee, net: figures[at + next + 2] ?? -1 })),
    )
    .find((columns) => sizeIn(row, columns.fee) > 0 && isLeft(row, columns));
}

/**
 * What customers have paid at a till or by card is proven by what was kept of each payment. As a table of an account, the
 * payments came in whole and their fees went out; what the till hands on is the same money once more.
 */
export function rowsOfSettlement(rows: readonly Row[]): readonly Row[] | null {
  const dated = rows.filter((row) => row.some(isDayCell) && !row.some(saysSum));
  const columns = dated.flatMap((row) => columnsIn(row) ?? [])[0];
  if (!columns) return null;
  const paid = dated.filter((row) => sizeIn(row, columns.gross) > 0);
  const others = dated.filter((row) => !paid.includes(row) && printedFigure(row[columns.net]));
  const first = rows.findIndex((row) => paid.includes(row));
  const isTaxed = rows.slice(0, first).some((row) => IS_TAX.test(normalizeHeader(row[columns.fee])));
  const areOfTill =
    paid.length >= LEAST_LINES && paid.every((row) => isLeft(row, columns) && !plateNamedIn('', textOf(row)));
  const sumOf = (lines: readonly Row[]) => lines.reduce((sum, row) => sum + sizeIn(row, columns.net), 0);
  const isHandedOn = others.length === 0 || Math.abs(sumOf(others) - sumOf(paid)) < 1;
  // A balance behind them proves the lines as they are.
  const hasBalance = paid.every((row) => row.some((cell, at) => at > columns.net && printedFigure(cell)));
  if (isTaxed || !areOfTill || !isHandedOn || hasBalance) return null;
  const headings = rows.findLastIndex((row, at) => at < first && cellText(row[columns.gross]) !== '');
  return [
    ...rows.slice(0, Math.max(0, headings)).map((row) => [numbersIn(textOf(row))]),
    ['Date', 'Details', 'Money in', 'Fee'],
    ...paid.map((row) => {
      const day = row.findIndex(isDayCell);
      const words = row.filter((cell, at) => at !== day && !Object.values(columns).includes(at) && cellText(cell));
      return [row[day], textOf(words), row[columns.gross], row[columns.fee]];
    }),
  ];
}
