import { SAYS_RETURNED } from '@/records/documents/expenseFileRow';
import {
  cellAmount,
  cellText,
  currencyIn,
  headingWords,
  normalizeHeader,
  saysSum,
} from '@/records/documents/sheets/sheetCells';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';
import { costKindIn } from '@/records/expenses/costKind';
import { isPaidHeading } from '@/records/invoices/customer-statements/settledColumns';
import { plateNamedIn } from '@/records/trucks/plates';
import { type Columns, IS_INCOME, NO_AMOUNT, type Row } from './columnHeadings';
import { amountColumns, findColumnSum } from './figureColumns';
import { wordsOf } from './rowWords';

/** How a cost was paid, and no cost of its own. */
const IS_SETTLED = /\b(?:paid|unpaid|due|outstanding|cash|bank|net|gross)\b/;

/** "Clearance TZS", "Parking TZS", "Toll ZMW": kinds of cost beside each other, and no total of them. */
export function kindColumns({ total, qty, unitPrice }: Columns, headings: Row, below: SheetGrid): readonly number[] {
  const found = amountColumns(headings, below).flatMap((at) => {
    const kind = at === qty || at === unitPrice ? null : costKindIn(cellText(headings[at]));
    return kind ? { at, kind } : [];
  });
  // Litres and their price may stand beside "Diesel" and "Posho".
  const isPriced = total === undefined && qty !== undefined && unitPrice !== undefined;
  const areKinds =
    new Set(found.map(({ kind }) => kind)).size > 1 && (isPriced || found.some(({ at }) => at === total));
  return areKinds ? found.map(({ at }) => at) : [];
}

/** Beside it, parts are what one job cost, and "Wheel bearing" is what somebody has worked on. */
export const LABOUR = /\b(?:labou?r|ufundi|workmanship)\b/;

/** "Council levy (ZMW)", beside kinds of cost in shillings, is another one: their total doesn't count it. */
function costsInOtherMoney(columns: Columns, headings: Row, below: SheetGrid): readonly number[] {
  const taken = Object.values(columns);
  return amountColumns(headings, below).filter((at) => {
    const heading = headings[at];
    const words = headingWords(heading);
    const isCost = !saysSum(heading) && !NO_AMOUNT.test(words) && !IS_SETTLED.test(words);
    return isCost && !taken.includes(at) && (currencyIn(cellText(heading)) ?? 'TZS') !== 'TZS';
  });
}

/** "Fuel", "Toll", "Per diem", "Total": each truck has a line, and each kind of cost a column. */
export function costColumns(columns: Columns, headings: Row, below: SheetGrid): readonly number[] {
  const own = ownCostColumns(columns, headings, below);
  return own.length > 0 ? [...new Set([...own, ...costsInOtherMoney(columns, headings, below)])] : own;
}

function ownCostColumns(columns: Columns, headings: Row, below: SheetGrid): readonly number[] {
  if (headings.some((cell) => LABOUR.test(normalizeHeader(cell)))) return [];
  const kinds = kindColumns(columns, headings, below);
  if (kinds.length > 0) return kinds;
  if (columns.total === undefined) return [];
  const taken = Object.entries(columns).flatMap(([column, at]) => (column === 'total' ? [] : at));
  const free = amountColumns(headings, below).filter((at) => !taken.includes(at));
  const sum = findColumnSum(free, below);
  // Beside remarks, only what each column is headed by tells its kind.
  const isNamed = columns.description !== undefined || columns.type !== undefined;
  if (isNamed && !sum?.parts.every((at) => costKindIn(cellText(headings[at])) !== null)) return [];
  // "Disbursements" and "Agency fee" are what one cost is made of.
  const isKind = (at: number) => costKindIn(cellText(headings[at])) !== null || /\d/.test(cellText(headings[at]));
  if (!sum?.parts.some(isKind)) return [];
  const isCost = (at: number) =>
    !NO_AMOUNT.test(headingWords(headings[at])) && !IS_SETTLED.test(headingWords(headings[at]));
  return sum?.whole === columns.total && sum.parts.every(isCost) ? sum.parts : [];
}

const DEBIT = /^(?:debits?|dr)\b/;
const CREDIT = /^(?:credits?|cr|cn|marejesho)\b/;

/** "Credit" or "Returns" beside "Debit" or "Invoice", or "Debit" beside "Credit": a line has only one of them. */
export function otherSide(total: number, headings: Row, below: SheetGrid): number | undefined {
  const [debit = -1, credit = -1] = [[DEBIT], [CREDIT, SAYS_RETURNED, IS_INCOME]].map((side) =>
    headings.findIndex((heading) => side.some((words) => words.test(normalizeHeader(heading)))),
  );
  const other = total === credit ? debit : credit;
  const isApart = (row: Row) => row.some(saysSum) || cellAmount(row[total]) === 0 || cellAmount(row[other]) === 0;
  return other >= 0 && below.every(isApart) ? other : undefined;
}

/** Beside what each truck has cost, what the supplier has received: its lines have neither truck nor cost. */
export function receivedColumn(
  { truck, total, foreign }: Columns,
  headings: Row,
  below: SheetGrid,
): number | undefined {
  const cost = total ?? foreign;
  if (cost === undefined) return undefined;
  const credit = otherSide(cost, headings, below);
  if (credit !== undefined) return credit;
  const others = amountColumns(headings, below).filter((at) => at !== total && at !== foreign);
  return others.find((at) => {
    // Without a column of trucks, "Paid TZS" has to say so, and no line with a truck was paid.
    if (truck === undefined && !isPaidHeading(headings[at])) return false;
    const namesTruck = (row: Row) => plateNamedIn('', truck === undefined ? wordsOf(row) : cellText(row[truck])) !== '';
    return below.every(
      (row) => cellAmount(row[at]) === 0 || row.some(saysSum) || (cellAmount(row[cost]) === 0 && !namesTruck(row)),
    );
  });
}

/** "Cash" beside "On account", or "Paid" beside "Unpaid": each line costs what stands in either. */
export function otherCosts({ total, ...others }: Columns, headings: Row, below: SheetGrid): number | undefined {
  if (total === undefined || otherSide(total, headings, below) !== undefined) return undefined;
  const lines = below.filter((row) => !row.some(saysSum) && plateNamedIn('', wordsOf(row)) !== '');
  return amountColumns(headings, below).find((at) => {
    const isTaken = at === total || Object.values(others).includes(at) || NO_AMOUNT.test(headingWords(headings[at]));
    const isOnly = (row: Row) => (cellAmount(row[total]) === 0) !== (cellAmount(row[at]) === 0);
    return !isTaken && lines.length > 1 && lines.every(isOnly) && lines.some((row) => cellAmount(row[at]) > 0);
  });
}
