import { countsLitres } from '@/records/documents/columns/columnHeadings';
import { amountOf, isTitle, wordsOf } from '@/records/documents/columns/rowWords';
import { cellText, currencyIn, headingWords, saysSum } from '@/records/documents/sheets/sheetCells';
import { costKindIn } from '@/records/expenses/costKind';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import { plateNamedIn } from '@/records/trucks/plates';
import { figuresOf } from './rowFigures';
import { type NumberedRow, OF_AMOUNTS, type Row, type TableFacts } from './tableFacts';

/** Of the lines with an amount, so many fill a column that tells what a line is. */
const MOST = 0.75;
/** A form lists all trucks, and has amounts for some of them. */
const LINES_FOR_EACH = 2;

/** "0", "-" and "none" say that there was no cost; "bado" and "?" don't. */
const SAYS_NONE = /^\W*(?:0[\d.,]*|-+|–|nil|none|n\/?a|hakuna|hamna|free|bure)\W*(?:=)?$/i;

const isFigure = (cell: Row[number] | undefined) => /^\W*[\d., ]*$/.test(cellText(cell));

/** "CDF, 50,000" in a line that lacks only its shillings: what it has cost in money of elsewhere. */
export function amountElsewhere(row: Row, { table }: TableFacts) {
  const currency = currencyIn(cellText(row[table.columns.currency ?? -1]));
  const at = table.headings.findIndex(
    (cell, column) => column !== table.columns.total && OF_AMOUNTS.test(headingWords(cell)),
  );
  const total = amountOf(row[at]);
  return currency && currency !== 'TZS' && total > 0 ? { currency, total } : null;
}

/**
 * The rows that have all that the lines have but their amount: they are costs, of which somebody has still to say how much,
 * and no titles.
 */
export function rowsLackingAmount(rows: readonly NumberedRow[], facts: TableFacts): ReadonlySet<number> {
  const { columns } = facts.table;
  // "Litres" and "Price" make their amount.
  const total = columns.total ?? columns.foreign ?? (columns.unitPrice === undefined ? undefined : columns.qty);
  if (total === undefined || facts.kinds.length > 0) return new Set();
  const [costs, others]: [Row[], NumberedRow[]] = [[], []];
  for (const numbered of rows) {
    // "T 103 DNG, Mbeya to Dar, Frank", above the costs of that truck
    const isTitled = columns.truck === undefined && plateNamedIn(wordsOf(numbered.row)) !== '';
    if (isTitled || numbered.row.some(saysSum)) continue;
    const moved = facts.balance?.amountAt(numbered.rowIndex) ?? 0;
    if (moved !== 0 || figuresOf(numbered.row, facts).before !== 0) costs.push(numbered.row);
    else others.push(numbered);
  }
  // A station's form without its price: litres are all that it tells.
  if (costs.length === 0 && countsLitres(columns, facts.table.headings)) {
    const fills = others.filter(
      ({ row }) => figuresOf(row, facts).qty > 0 && plateNamedIn(cellText(row[columns.truck ?? -1])) !== '',
    );
    return new Set(fills.map(({ rowIndex }) => rowIndex));
  }
  const figures = new Set([total, columns.qty, columns.unitPrice, columns.foreign, columns.vat, columns.discount]);
  const width = Math.min(facts.width, Math.max(0, ...costs.map(({ length }) => length)));
  // "Rate" and the amount in kwacha lack with the shillings, and tell nothing.
  const isOfFigures = (at: number) =>
    at !== columns.truck && at !== columns.date && costs.every((row) => isFigure(row[at]));
  const telling = Array.from({ length: width }, (_, at) => at).filter(
    (at) =>
      !figures.has(at) &&
      !isOfFigures(at) &&
      !facts.counters.includes(at) &&
      costs.filter((row) => cellText(row[at])).length >= costs.length * MOST,
  );
  const namesTruck = (row: Row) => telling.some((at) => at === columns.truck && plateNamedIn(cellText(row[at])) !== '');
  /** "28/12, ropes", where each cost has its day: "28/12, to Mbeya" may stand above those of that trip. */
  const isDatedCost = (row: Row) => telling.some((at) => at === columns.date) && costKindIn(wordsOf(row)) !== null;
  const lacking = others.filter(
    ({ row }) =>
      (namesTruck(row) || isDatedCost(row) || !isTitle(row)) &&
      telling.every((at) => cellText(row[at])) &&
      !row.some((cell) => isBalanceLabel(cellText(cell))) &&
      !SAYS_NONE.test(cellText(row[total])),
  );
  const areFew = lacking.length * LINES_FOR_EACH <= costs.length;
  return new Set(telling.length > 1 && areFew ? lacking.map(({ rowIndex }) => rowIndex) : []);
}
