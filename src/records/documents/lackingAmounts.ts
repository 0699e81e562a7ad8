import { isBalanceLabel } from '../statements/balanceLabel';
import { plateNamedIn } from '../trucks/plates';
import { countsLitres } from './expenseColumns';
import { isTitle, wordsOf } from './expenseRow';
import { figuresOf } from './rowFigures';
import { cellText, saysSum } from './sheetCells';
import type { NumberedRow, Row, TableFacts } from './tableFacts';

/** Of the lines with an amount, so many fill a column that tells what a line is. */
const MOST = 0.75;
/** A form lists all trucks, and has amounts for some of them. */
const LINES_FOR_EACH = 2;

/** "0", "-" and "none" say that there was no cost; "bado" and "?" don't. */
const SAYS_NONE = /^\W*(?:0[\d.,]*|-+|–|nil|none|n\/?a|hakuna|hamna|free|bure)\W*(?:=)?$/i;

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
  const telling = Array.from({ length: width }, (_, at) => at).filter(
    (at) =>
      !figures.has(at) &&
      !facts.counters.includes(at) &&
      costs.filter((row) => cellText(row[at])).length >= costs.length * MOST,
  );
  const namesTruck = (row: Row) => telling.some((at) => at === columns.truck && plateNamedIn(cellText(row[at])) !== '');
  const lacking = others.filter(
    ({ row }) =>
      (namesTruck(row) || !isTitle(row)) &&
      telling.every((at) => cellText(row[at])) &&
      !row.some((cell) => isBalanceLabel(cellText(cell))) &&
      !SAYS_NONE.test(cellText(row[total])),
  );
  const areFew = lacking.length * LINES_FOR_EACH <= costs.length;
  return new Set(telling.length > 1 && areFew ? lacking.map(({ rowIndex }) => rowIndex) : []);
}
