import { extractBankStatementMetadata } from '../documents/bankStatementHeader';
import { readBankMessageRows } from './bankMessages';
import { applyDateAboveTable, copyDatesToLinesBelow } from './datesAboveLines';
import { readStatementDateRange, type StatementDateRange } from './statementDates';
import { buildParsedStatement, type ParsedStatement } from './statementLine';
import { readStatementTableLines, rowText } from './statementTable';
import {
  LINE_AMOUNT_FORMATS,
  type LineAmountFormat,
  type LinesWithoutBalance,
  readStatementTextLines,
} from './statementText';
import { findStatementTable, type StatementTable } from './tableColumns';
import type { SheetRow } from './tableHeadings';

const HEAD_LINES = 40;

function periodIn(head: readonly string[]) {
  const { periodFrom, periodTo } = extractBankStatementMetadata(head);
  return readStatementDateRange(periodFrom, periodTo);
}

/** Reads the statement on a sheet. Without a table, the sheet may contain plain text or bank messages. */
export function readStatementRows(rows: readonly SheetRow[]): ParsedStatement {
  const table = findStatementTable(rows);
  if (!table) {
    const filled = copyDatesToLinesBelow(rows);
    const ofDays = filled && findStatementTable(filled);
    if (ofDays) return readTable(filled, ofDays);
    const dated = applyDateAboveTable(rows);
    if (dated) return readTable(dated.rows, dated.table);
    const texts = rows.map(rowText);
    const messages = readBankMessageRows(texts);
    return messages ? readStatementRows(messages) : readStatementText(texts);
  }
  return readTable(rows, table);
}

function readTable(rows: readonly SheetRow[], table: StatementTable): ParsedStatement {
  return buildParsedStatement(
    readStatementTableLines(rows, table, periodIn(rows.slice(0, table.headingRow).map(rowText))),
  );
}

/** Largest number of lines that all attempts may read together. */
const MOST_READ = 10_000;
/** If the figures prove fewer than one line in four, they aren't balances. */
const FEW = 4;

/** Tries several formats of amounts. The best one reads most lines, and their balances add up. */
export function readStatementText(lines: readonly string[]): ParsedStatement {
  const period = periodIn(lines.slice(0, HEAD_LINES));
  let best: TextReading | undefined;
  for (const tail of LINE_AMOUNT_FORMATS) {
    const first = readIn(lines, period, tail);
    // "PUMA 3,200.00 0.00 500,000.00" ends with a balance or with money in. Some banks print only one balance per day.
    const ways = first.mayBeOfDay ? [first, readIn(lines, period, tail, 'but one a day')] : [first];
    for (const way of ways) if (!best || isBetter(way, best)) best = way;
    if (best && best.doubts <= 1) break;
  }
  if (!best) return buildParsedStatement(readStatementTextLines(lines, period));
  const { read, tail, lone, bare } = best;
  // The last figure on each line may not be a balance.
  const isLone = lone * 2 > read.lines.length && read.proof.proven * FEW < read.lines.length;
  if (isLone) return buildParsedStatement(readStatementTextLines(lines, period, tail, 'all'));
  return typeof bare === 'string' ? read : withBareLines(lines, period, tail, read);
}

/** One way to tell amounts, balances and narrations apart. */
interface TextReading {
  readonly read: ParsedStatement;
  readonly tail: LineAmountFormat;
  readonly bare: LinesWithoutBalance;
  readonly lone: number;
  readonly doubts: number;
  readonly mayBeOfDay: boolean;
}

function readIn(
  lines: readonly string[],
  period: StatementDateRange | null,
  tail: LineAmountFormat,
  bare: LinesWithoutBalance = [],
): TextReading {
  const raw = readStatementTextLines(lines, period, tail, bare);
  const read = buildParsedStatement(raw);
  const open = read.lines.filter(({ movement }) => movement.is === 'open').length;
  // A line without an amount is worse than one that the user has to check.
  const doubts = 3 * raw.unread + read.proof.doubts + open;
  const mayBeOfDay = raw.haveZeros && read.proof.proven < raw.lines.length - 1;
  return { read, tail, bare, lone: raw.lone, doubts, mayBeOfDay };
}

function isBetter(one: TextReading, other: TextReading): boolean {
  return one.doubts === other.doubts ? one.read.proof.proven > other.read.proof.proven : one.doubts < other.doubts;
}

/** "4 TYRES @ 720,000 2,880,000" may have no balance. We try this where the balance doesn't add up. */
function withBareLines(
  lines: readonly string[],
  period: StatementDateRange | null,
  tail: LineAmountFormat,
  first: ParsedStatement,
): ParsedStatement {
  let bare: readonly number[] = [];
  let read = first;
  if (read.lines.every(({ balance }) => balance !== undefined)) return read;
  const tried = new Set<number>();
  for (let left = MOST_READ / lines.length; left > 0; left -= 1) {
    const broken = read.proof.breaks.flatMap((at) => read.lines[at]?.row ?? []).find((row) => !tried.has(row));
    if (broken === undefined) break;
    tried.add(broken);
    const other = buildParsedStatement(readStatementTextLines(lines, period, tail, [...bare, broken]));
    if (other.proof.doubts >= read.proof.doubts) continue;
    bare = [...bare, broken];
    read = other;
  }
  return read;
}
