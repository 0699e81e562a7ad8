import { gridOfText, printedCells } from '@/records/documents/sheets/printedColumns';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { extractBankStatementMetadata } from '@/records/documents/slips/bankStatementHeader';
import { withAmountsBehind } from '@/records/statements/printed-lines/amountsInFront';
import { withoutDailyBalances } from '@/records/statements/printed-lines/dailyBalances';
import { contradicted, withNarrationsBeside } from '@/records/statements/printed-lines/narrationsApart';
import { TAILS, type Tail } from '@/records/statements/printed-lines/printedAmounts';
import { type Bare, textLines } from '@/records/statements/printed-lines/statementText';
import { balancesBeside, readBalanceRow } from '@/records/statements/tables/balanceRows';
import { withDayOfHead } from '@/records/statements/tables/dayOfHead';
import { withDaysInFront } from '@/records/statements/tables/daysInFront';
import { withHeadingsBySums } from '@/records/statements/tables/headingsBySums';
import { isDayWithoutYear, type Period, readPeriod } from '@/records/statements/tables/lineDays';
import { rowText, tableLines } from '@/records/statements/tables/statementTable';
import { findTable, type Table } from '@/records/statements/tables/tableColumns';
import { printedFigure } from './printedFigure';
import { type ReadStatement, readProven } from './statementLine';
import { findHeadings, isDayCell, isHeadingAgain, type Row } from './tableHeadings';

const HEAD_LINES = 40;
const LEAST_LINES = 2;

function periodIn(head: readonly string[]) {
  const { periodFrom, periodTo } = extractBankStatementMetadata(head);
  return readPeriod(periodFrom, periodTo);
}

/** The place of each word in a printed line tells its column. */
const printedText = (row: Row) => (row.length === 1 && typeof row[0] === 'string' ? row[0] : rowText(row));

const isLine = (row: Row) => {
  const first = row.findIndex((cell) => cellText(cell));
  const isDated = isDayCell(row[first]) || isDayWithoutYear(row[first]);
  return isDated && !readBalanceRow(row) && row.some((cell, at) => at > first && printedFigure(cell));
};

/** A page's headings may stand below its first lines: they tell of those above, too. */
function withHeadingsOnTop(rows: readonly Row[]): readonly Row[] {
  const { from = 0, to = 0 } = findHeadings(rows) ?? {};
  const lines = rows.slice(0, from).flatMap((row, at) => (isLine(row) ? at : []));
  return lines.length < LEAST_LINES ? rows : rows.toSpliced(lines[0] ?? 0, 0, ...rows.slice(from, to + 1));
}

/** A statement of a sheet; one without a table is read as the text that stands in it. */
export function readStatementRows(printed: readonly Row[]): ReadStatement {
  const rows = withHeadingsOnTop(printed);
  const table = findTable(rows);
  if (!table) {
    const dated = withDaysInFront(rows);
    const filled = dated && (withHeadingsBySums(dated) ?? dated);
    const ofDays = filled && findTable(filled);
    if (ofDays) return readTable(filled, ofDays);
    const ofHead = withDayOfHead(rows);
    if (ofHead) return readTable(ofHead.rows, ofHead.table);
    return readStatementText(rows.map(printedText));
  }
  return readTable(rows, table);
}

function readTable(rows: readonly Row[], table: Table): ReadStatement {
  return readProven(tableLines(rows, table, periodIn(rows.slice(0, table.headingRow).map(rowText))));
}

/** In all tries together. */
const MOST_READ = 10_000;
/** Balances that bear out fewer than one line in so many are none. */
const FEW = 4;

/** What the account held at first and at last may stand in one line below all others: it says that of the whole file. */
function withBalancesOnTop(lines: readonly string[]): readonly string[] {
  const headings = lines.findIndex((line) => isHeadingAgain([line.trim()]));
  const balances = lines.map((line, at) => (at > headings ? balancesBeside(line) : []));
  if (headings < 0) return lines;
  return lines.flatMap((line, at) => (at === headings ? [...balances.flat(), line] : balances[at]?.length ? [] : line));
}

/** A text without cells. Where narrations stand apart from their figures, what they say tells to which ones they belong. */
export function readStatementText(printed: readonly string[]): ReadStatement {
  const lines = withoutDailyBalances(
    withAmountsBehind(withBalancesOnTop(printed)),
    periodIn(printed.slice(0, HEAD_LINES)),
  );
  const [first = lines, second] = withNarrationsBeside(lines);
  const read = readLines(first);
  const other = second && readLines(second);
  const best = other && contradicted(other) < contradicted(read) ? other : read;
  return inColumns(lines, best) ?? (best.lines.length === 0 ? ofDayAbove(printed) : null) ?? best;
}

/** "HARBO DSM OFFICE   29 December 2026", above lines that have only their time */
function ofDayAbove(lines: readonly string[]): ReadStatement | null {
  const start = lines.findIndex((line) => isHeadingAgain([line.trim()]));
  const grid = start < 0 ? null : gridOfText(lines.slice(start));
  const dated = grid && withDayOfHead([...lines.slice(0, start).map((line) => [line]), ...grid]);
  return dated && readTable(dated.rows, dated.table);
}

const openIn = ({ lines }: ReadStatement) => lines.filter(({ movement }) => movement.is === 'open').length;

/** A line without its fee has its amount where others have theirs: only the columns tell which is which. */
const FEES = /(?<!\p{L})(?:fees?|charges?|makato|ada|tozo)(?!\p{L})/iu;

/** "Date  Withdrawals  Deposits  Balance  Particulars": what no line ends with is found below its heading. */
function inColumns(lines: readonly string[], asText: ReadStatement): ReadStatement | null {
  const { proof } = asText;
  const inText = lines.findIndex((line) => isHeadingAgain([line.trim()]));
  // "Tarehe   Kwa / Kutoka   Kiasi   Ada": only as columns are they headings.
  const start =
    inText < 0 ? lines.findIndex((line) => isHeadingAgain(printedCells(line).map(({ text }) => text))) : inText;
  const isProven = proof.proven > 0 && proof.breaks.length === 0;
  const mayHaveFees = FEES.test(lines[start] ?? '') && asText.lines.every(({ movement }) => !movement.fee);
  const grid = start < 0 || (isProven && !mayHaveFees) ? null : gridOfText(lines.slice(start));
  const table = grid && findTable(grid);
  if (!table) return null;
  const head = lines.slice(0, start);
  const read = readProven(tableLines(grid, table, periodIn(head)));
  // Without balances, the heading above an amount may be all that tells its side.
  const isClearer = read.lines.length >= asText.lines.length && openIn(read) < openIn(asText);
  const hasMore = read.lines.length > 2 * asText.lines.length && 2 * openIn(read) < read.lines.length;
  // "180,000   tyre money": with words behind its amount, a line may be lost as text.
  const losesNone = proof.proven === 0 && read.lines.length > asText.lines.length && openIn(asText) > 0;
  const tellsFees = mayHaveFees && read.lines.some(({ movement }) => movement.fee) && read.proof.proven >= proof.proven;
  return read.proof.proven > proof.proven || isClearer || hasMore || losesNone || tellsFees
    ? { ...read, head: [...head, ...read.head] }
    : null;
}

/** The form of the amounts in which most lines have one, and their balances close. */
function readLines(lines: readonly string[]): ReadStatement {
  const period = periodIn(lines.slice(0, HEAD_LINES));
  let best: TextReading | undefined;
  for (const tail of TAILS) {
    const first = readIn(lines, period, tail);
    // "PUMA 3,200.00 0.00 500,000.00" ends in a balance, or in what came in: the balance of a day stands at one end of it.
    const ways = first.mayBeOfDay ? [first, readIn(lines, period, tail, 'but one a day')] : [first];
    for (const way of ways) if (!best || isBetter(way, best)) best = way;
    if (best && best.doubts <= 1) break;
  }
  if (!best) return readProven(textLines(lines, period));
  const { read, tail, lone, bare } = best;
  // What stands last in each line may be no balance at all.
  const isLone = lone * 2 > read.lines.length && read.proof.proven * FEW < read.lines.length;
  if (isLone) return readProven(textLines(lines, period, tail, 'all'));
  return typeof bare === 'string' ? read : withBareLines(lines, period, tail, read);
}

/** One way to tell amounts, balances and narrations apart. */
interface TextReading {
  readonly read: ReadStatement;
  readonly tail: Tail;
  readonly bare: Bare;
  readonly lone: number;
  readonly doubts: number;
  readonly mayBeOfDay: boolean;
}

function readIn(lines: readonly string[], period: Period | null, tail: Tail, bare: Bare = []): TextReading {
  const raw = textLines(lines, period, tail, bare);
  const read = readProven(raw);
  const open = read.lines.filter(({ movement }) => movement.is === 'open').length;
  // A line without any amount is worse than one that waits for a person.
  const doubts = 3 * raw.unread + read.proof.doubts + open;
  const mayBeOfDay = raw.haveZeros && read.proof.proven < raw.lines.length - 1;
  return { read, tail, bare, lone: raw.lone, doubts, mayBeOfDay };
}

function isBetter(one: TextReading, other: TextReading): boolean {
  return one.doubts === other.doubts ? one.read.proof.proven > other.read.proof.proven : one.doubts < other.doubts;
}

/** "4 TYRES @ 720,000 2,880,000" may end without a balance: where it doesn't close, that reading is tried. */
function withBareLines(
  lines: readonly string[],
  period: Period | null,
  tail: Tail,
  first: ReadStatement,
): ReadStatement {
  let bare: readonly number[] = [];
  let read = first;
  if (read.lines.every(({ balance }) => balance !== undefined)) return read;
  const tried = new Set<number>();
  for (let left = MOST_READ / lines.length; left > 0; left -= 1) {
    const broken = read.proof.breaks.flatMap((at) => read.lines[at]?.row ?? []).find((row) => !tried.has(row));
    if (broken === undefined) break;
    tried.add(broken);
    const other = readProven(textLines(lines, period, tail, [...bare, broken]));
    if (other.proof.doubts >= read.proof.doubts) continue;
    bare = [...bare, broken];
    read = other;
  }
  return read;
}
