import type { BankReconLine } from './reconciliationTypes';
import { isMonthFirst, parseDate, type StatementCell, withDays } from './statementDays';

type Row = readonly StatementCell[];

/** How banks head their columns; currencies beside these words don't matter. */
const HEADERS = {
  date: ['date', 'transaction date', 'value date', 'posting date', 'posted date'],
  narration: [
    ...['description', 'narration', 'details', 'particulars', 'transaction details', 'transaction description'],
    ...['reference', 'remarks'],
  ],
  debit: ['debit', 'withdraw', 'withdrawal', 'withdrawals', 'money out', 'paid out', 'dr', 'debit amount'],
  credit: ['credit', 'deposit', 'deposits', 'money in', 'paid in', 'cr', 'credit amount'],
  balance: ['balance', 'running balance', 'closing balance', 'available balance'],
  amount: ['amount', 'transaction amount'],
} as const;

type Column = keyof typeof HEADERS;
type Columns = Partial<Record<Column, number>>;

const HEADER_ROWS = 25;
/** Of a sheet without headers. */
const USUAL: Columns = { date: 0, narration: 1, debit: 2, credit: 3, balance: 4 };
/** Sums and balances between the lines: nothing happened there. */
const SUMMED =
  /^(?:(?:grand |sub ?)?totals?\b|jumla\b|(?:opening|closing) balance\b|balance (?:[bc]\/?[df]|brought|carried)\b)/i;

function columnOf(cell: StatementCell): Column | undefined {
  const title = String(cell)
    .toLowerCase()
    .replace(/[^a-z0-9]+|\b(?:tzs|tsh|usd)\b/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
  return COLUMNS.find((column) => HEADERS[column].some((known) => known === title));
}

const COLUMNS: readonly Column[] = ['date', 'narration', 'debit', 'credit', 'balance', 'amount'];

/** Headers may stand in several rows; the last of them ends the head of the sheet. */
function findColumns(rows: readonly Row[]): { readonly columns: Columns; readonly headerRow: number } {
  const columns: Columns = {};
  for (const [headerRow, row] of rows.slice(0, HEADER_ROWS).entries()) {
    for (const [place, cell] of row.entries()) {
      const column = columnOf(cell);
      if (column) columns[column] ??= place;
    }
    const hasMoney = [columns.debit, columns.credit, columns.amount].some((place) => place !== undefined);
    if (columns.date !== undefined && columns.narration !== undefined && hasMoney) return { columns, headerRow };
  }
  return { columns: { ...USUAL, amount: columns.amount }, headerRow: 0 };
}

/** The amount of a cell, below 0 for "(500.00)", "500 DR" and "-500"; 0 for what is none. */
export function parseMoney(cell: StatementCell | undefined): number {
  if (typeof cell === 'number') return cell;
  const text = (cell ?? '').trim();
  const isNegative = /^\(.*\)$|\bdr\b|^-/i.test(text);
  const digits = text
    .replace(/\((.*?)\)/, '$1')
    .replace(/\b(?:TZS|Tsh|USD|CR|DR)\b|,/gi, '')
    .replace(/[^\d.-]/g, '');
  const amount = Math.abs(Number(digits));
  if (!Number.isFinite(amount) || amount === 0) return 0;
  return isNegative ? -amount : amount;
}

export function lineId(date: string, index: number, narration: string, debit: number, credit: number): string {
  return `${date || 'row'}-${index}-${narration.slice(0, 24)}-${debit}-${credit}`;
}

export interface StatementSheet {
  readonly lines: readonly BankReconLine[];
  /** What stands above the columns, a text for each row. */
  readonly head: readonly string[];
}

/** The lines of a bank's statement that came as a workbook. */
export function statementRowsFromRows(rows: readonly Row[]): StatementSheet {
  const { columns, headerRow } = findColumns(rows);
  const cellOf = (row: Row, column: Column) => row[columns[column] ?? -1];
  const below = rows.slice(headerRow + 1);
  const monthFirst = isMonthFirst(below.map((row) => cellOf(row, 'date') ?? ''));
  const lines = below.flatMap((row, index) => {
    const date = parseDate(cellOf(row, 'date') ?? '', monthFirst);
    const narration = String(cellOf(row, 'narration') ?? '').trim();
    const [out, into] = [Math.abs(parseMoney(cellOf(row, 'debit'))), Math.abs(parseMoney(cellOf(row, 'credit')))];
    const amount = out || into ? 0 : parseMoney(cellOf(row, 'amount'));
    const [debit, credit] = [out || Math.max(0, -amount), into || Math.max(0, amount)];
    const isSum = SUMMED.test(narration) || (!date && SUMMED.test(String(row.find(Boolean) ?? '')));
    if ((!date && !narration && !debit && !credit) || isSum || (debit > 0 && credit > 0)) return [];
    const balance = columns.balance === undefined ? undefined : parseMoney(cellOf(row, 'balance'));
    return { id: lineId(date, index, narration, debit, credit), date, narration, debit, credit, balance };
  });
  const head = rows.slice(0, headerRow).map((row) => row.filter((cell) => cell !== '').join(' '));
  return { lines: withDays(lines), head: head.filter(Boolean) };
}

/** The balance at the end of the statement, which may begin with its newest line. */
export function closingBalanceFromUpload(lines: readonly BankReconLine[]): number | null {
  const [first, last] = [lines[0], lines.at(-1)];
  if (!first || !last) return null;
  const isNewestFirst = first.date === last.date ? followsUpwards(lines) : first.date > last.date;
  const inOrder = isNewestFirst ? [...lines].reverse() : lines;
  return inOrder.findLast(({ balance }) => balance !== undefined)?.balance ?? null;
}

/** Does each balance follow from the one below it? Asked where the days don't tell. */
function followsUpwards(lines: readonly BankReconLine[]): boolean {
  const [first, second] = lines;
  if (first?.balance === undefined || second?.balance === undefined) return false;
  return Math.abs(second.balance + first.credit - first.debit - first.balance) < 0.01;
}
