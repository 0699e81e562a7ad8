import { type Cell, cellText, saysSum } from '@/records/documents/sheetCells';

import type { BankReconLine } from './reconciliationTypes';
import { signAmounts } from './signAmounts';
import { IS_BALANCE, lineOf, parseMoney, type StatementSheet, statementDays, withDays } from './statementCells';
import { type Column, type Columns, findColumns, isHeadingAgain } from './statementColumns';

type Row = readonly Cell[];

/** Of a sheet without headings. */
const USUAL: Columns = { date: 0, narration: 1, debit: 2, credit: 3, balance: 4 };
const FAILED = /\b(?:fail|declin|cancel|reject)/i;
const NO_COLUMNS =
  'Sikuzitambua safu za statement hii. Ziandikie vichwa: Date, Description, Debit, Credit, Balance — kisha ipakie tena.';

interface StatementRow {
  readonly index: number;
  readonly date: string;
  readonly narration: string;
  /** Below 0 for money that left the account. */
  readonly amount: number;
  readonly balance?: number;
}

/** Whichever way the columns tell money in from money out. */
function amountOf(cell: (column: Column) => Cell): number {
  const [out, into] = [Math.abs(parseMoney(cell('debit'))), Math.abs(parseMoney(cell('credit')))];
  if (out || into) return into - out;
  const amount = parseMoney(cell('amount'));
  const direction = cellText(cell('direction'));
  if (/^(?:dr?|debit|withdraw\w*|out)\b/i.test(direction)) return -Math.abs(amount);
  return /^(?:cr?|credit|deposit|in)\b/i.test(direction) ? Math.abs(amount) : amount;
}

function readRows(rows: readonly Row[], columns: Columns): readonly StatementRow[] {
  const days = statementDays(rows.map((row) => row[columns.date ?? -1]));
  const read: StatementRow[] = [];
  for (const [index, row] of rows.entries()) {
    const cell = (column: Column) => row[columns[column] ?? -1];
    if (isHeadingAgain(row, columns) || FAILED.test(cellText(cell('status')))) continue;
    const [date = '', narration] = [days[index], cellText(cell('narration'))];
    const balance = cellText(cell('balance')) ? parseMoney(cell('balance')) : undefined;
    const amount = amountOf(cell);
    const isSum = saysSum(narration) || (!date && saysSum(row.find((each) => cellText(each))));
    const before = read.at(-1);
    if (isSum || (!date && !narration && amount === 0)) continue;
    if (date || amount !== 0 || balance !== undefined) read.push({ index, date, narration, amount, balance });
    // The rest of a long narration.
    else if (before && !IS_BALANCE.test(narration)) {
      read[read.length - 1] = { ...before, narration: `${before.narration} ${narration}` };
    }
  }
  return read;
}

/** Amounts of which none has a sign: the balance tells which way the money went. */
function withSigns(rows: readonly StatementRow[], columns: Columns, head: string): readonly StatementRow[] {
  const isTold = (columns.debit ?? columns.credit ?? columns.direction) !== undefined || columns.balance === undefined;
  if (isTold || rows.some(({ amount }) => amount < 0)) return rows;
  const entries = rows.map((row) => ({ ...row, amounts: [row.amount, row.balance ?? 0].map(String) }));
  return signAmounts(entries, null, head);
}

function isSame(one: number, other: number): boolean {
  return Math.abs(one - other) < 0.011;
}

/** A fee that the bank gave back stands among the fees, below 0 or not: the balance knows better. */
function withReversals(rows: readonly StatementRow[]): readonly StatementRow[] {
  const inOrder = oldestFirst(rows);
  const changes = new Map(
    inOrder.flatMap((row, at): [StatementRow, number][] => {
      const before = inOrder[at - 1]?.balance;
      return before === undefined || row.balance === undefined || row.amount === 0 ? [] : [[row, row.balance - before]];
    }),
  );
  const count = (sign: 1 | -1) => [...changes].filter(([{ amount }, change]) => isSame(change, sign * amount)).length;
  // An overdraft may be printed without its sign: then all of them seem turned round.
  if (count(-1) >= count(1)) return rows;
  return rows.map((row) => (isSame(changes.get(row) ?? 0, -row.amount) ? { ...row, amount: -row.amount } : row));
}

/** Does the balance follow from the amounts? Where it doesn't, the columns are others. */
function addsUp(rows: readonly StatementRow[]): boolean {
  const steps = rows.flatMap(({ amount, balance }, at) => {
    const next = rows[at + 1];
    if (balance === undefined || next?.balance === undefined) return [];
    const change = Math.abs(next.balance - balance);
    return [next.amount, amount].some((each) => isSame(Math.abs(each), change));
  });
  if (steps.length === 0) return rows.every(({ narration }) => /[a-z]/i.test(narration));
  return steps.filter(Boolean).length * 2 >= steps.length;
}

/** The lines of a bank's statement that came as a workbook. */
export function statementRowsFromRows(rows: readonly Row[]): StatementSheet {
  const found = findColumns(rows);
  const { columns, headerRow } = found ?? { columns: USUAL, headerRow: 0 };
  const head = rows.slice(0, headerRow).map((row) => row.map(cellText).filter(Boolean).join(' '));
  const read = readRows(rows.slice(headerRow + 1), columns);
  if (!found && !addsUp(read)) throw new Error(NO_COLUMNS);
  const signed = withReversals(withSigns(read, columns, head.join('\n')));
  const moved = signed.filter(({ narration }) => !IS_BALANCE.test(narration));
  return { lines: withDays(moved.map((row) => lineOf(row, row.index))), head: head.filter(Boolean) };
}

/** The balance at the end of the statement, which may begin with its newest line. */
export function closingBalanceFromUpload(lines: readonly BankReconLine[]): number | null {
  const rows = lines.map(({ date, debit, credit, balance }) => ({ date, amount: credit - debit, balance }));
  return oldestFirst(rows).findLast(({ balance }) => balance !== undefined)?.balance ?? null;
}

type Step = Pick<StatementRow, 'date' | 'amount' | 'balance'>;

function oldestFirst<Row extends Step>(rows: readonly Row[]): readonly Row[] {
  const [first, last] = [rows[0], rows.at(-1)];
  const isNewestFirst = first?.date === last?.date ? followsUpwards(rows) : (first?.date ?? '') > (last?.date ?? '');
  return isNewestFirst ? [...rows].reverse() : rows;
}

/** Does each balance follow from the one below it? Asked where the days don't tell. */
function followsUpwards([first, second]: readonly Step[]): boolean {
  if (first?.balance === undefined || second?.balance === undefined) return false;
  return isSame(second.balance + first.amount, first.balance);
}
