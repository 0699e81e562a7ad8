import { resultOf } from '@/records/documents/columns/figureColumns';
import { isNoPayment, isPostedStatusInFile, tellOutcomes } from '@/records/documents/columns/lineStatus';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { extractBankStatementMetadata } from '@/records/documents/slips/bankStatementHeader';
import { SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import { printedFigure } from '@/records/statements/printedFigure';
import { isDayCell, type Row } from '@/records/statements/tableHeadings';
import { sideAbove } from '@/records/statements/tables/sideOfList';
import { rowText } from '@/records/statements/tables/statementTable';

const LEAST_PAYMENTS = 2;
const FEES = /(?<!\p{L})(?:fees?|charges?|commissions?|makato|ada|tozo)(?!\p{L})/iu;

/** Heads what became of each payment. */
const STATUS = /\b(?:status|hali)\b/i;

const sizeIn = (row: Row, column: number) => printedFigure(row[column])?.size ?? 0;

interface Batch {
  readonly first: number;
  /** Of the rows above the total, those that it counts. */
  readonly payments: readonly Row[];
  readonly total: number;
  readonly column: number;
}

/** The payments right above a total, in the column in which they come to it; of "gross, tax, net", in that of what was paid. */
function batchAbove(rows: readonly Row[], total: number): Batch | null {
  const row = rows[total] ?? [];
  if (!SAYS_SUM.test(rowText(row))) return null;
  const batches = [...row.keys()].flatMap((column) => {
    const first = rows.findLastIndex((above, at) => at < total && sizeIn(above, column) === 0) + 1;
    const all = rows.slice(first, total);
    const sumOf = (some: readonly Row[]) => some.reduce((sum, each) => sum + sizeIn(each, column), 0);
    // "Total successful" has none of those that have failed, and "Total paid" none but those that say so.
    const isFailed = (cell: Row[number]) => isNoPayment(cellText(cell));
    const sent = all.filter((each) => !each.some(isFailed));
    const done = sent.filter((each) => each.some(isOutcome));
    const payments = [all, sent, done].find((some) => sumOf(some) === sizeIn(row, column));
    return all.length >= LEAST_PAYMENTS && payments?.length ? { first, payments, total, column } : [];
  });
  const [batch = null] = batches;
  const result =
    batch &&
    resultOf(
      [...row.keys()].filter((at) => sizeIn(row, at) > 0),
      rows.slice(batch.first, total),
    );
  return batches.find(({ column }) => column === result) ?? batch;
}

const OF_ACCOUNT = /\b(?:account|a\/c|akaunti)\b/i;

/** "Credited to account 0348 …", else "Inward remittances" or "Remitter" */
function cameIn(above: readonly Row[]): boolean {
  const own = above.filter((row) => OF_ACCOUNT.test(rowText(row)) && /\d{4}/.test(rowText(row)));
  const said = own.map(rowText).join(' ');
  if (/\b(?:from|debit\w*|kutoka)\b/i.test(said)) return false;
  return /\bcredit(?:ed)?\b/i.test(said) || sideAbove(above.filter((row) => !own.includes(row))) > 0;
}

const hasFigure = (row: Row = []) => row.some((cell) => printedFigure(cell) !== null);

/** "Reason: account name mismatch", between two payments, is said of the one above it. */
const withoutReasons = (rows: readonly Row[]) =>
  rows.filter((row, at) => {
    const isAlone = row.filter((cell) => cellText(cell)).length === 1 && !hasFigure(row);
    return !(isAlone && hasFigure(rows[at - 1]) && hasFigure(rows[at + 1]));
  });

/**
 * What a bank has paid with one order, or received, on the day and from the account that stand above its payments: they are
 * proven by their total, and went out unless something there says that they came in. Any other list of a day names no account.
 */
export function rowsOfBatch(printed: readonly Row[]): readonly Row[] | null {
  const rows = withoutReasons(printed.filter((row) => row.some((cell) => cellText(cell))));
  const batch = rows.reduce<Batch | null>((found, _, at) => found ?? batchAbove(rows, at), null);
  if (!batch) return null;
  const { first, payments, total, column } = batch;
  const head = rows.slice(0, first - 1);
  const texts = head.map(rowText);
  const [day, another] = new Set(texts.join(' · ').match(DAY_IN_LINE));
  const isOfAccount = extractBankStatementMetadata(texts).accountNumber !== undefined;
  if (!day || another || !isOfAccount || payments.some((row) => row.some(isDayCell))) return null;
  const isIn = cameIn(rows.slice(0, first));
  const headings = (rows[first - 1] ?? []).map((cell, at) =>
    at === column ? (isIn ? 'Money in' : 'Money out') : cell,
  );
  const fees = rows
    .slice(total + 1)
    .filter((row) => sizeIn(row, column) > 0 && FEES.test(rowText(row)) && !SAYS_SUM.test(rowText(row)))
    .map((row) => (isIn ? row.with(column, -sizeIn(row, column)) : row));
  // "ADVANCE", of all of them alike, tells what each was for.
  const tells = [...headings.keys()].filter((at) => {
    const cells = payments.map((row) => row[at]);
    const areOutcomes = STATUS.test(cellText(headings[at])) || cells.some(isOutcome);
    return cells.some((cell) => /\p{L}/u.test(cellText(cell))) && !areOutcomes;
  });
  const lineOf = (row: Row): Row => [
    day,
    rowText(tells.map((at) => row[at])),
    ...row.map((cell, at) => (tells.includes(at) ? '' : cell)),
  ];
  return [...texts.map((text) => [text]), ['Date', 'Details', ...headings], ...[...payments, ...fees].map(lineOf)];
}

const isOutcome = (cell: Row[number]) => isPostedStatusInFile(cell) || tellOutcomes([cell]);
