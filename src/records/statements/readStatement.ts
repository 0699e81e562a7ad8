import { extractBankStatementMetadata } from '../documents/bankStatementHeader';
import { type Period, readPeriod } from './lineDays';
import { type ReadStatement, readProven } from './statementLine';
import { rowText, tableLines } from './statementTable';
import { TAILS, type Tail, textLines } from './statementText';
import { findTable } from './tableColumns';
import type { Row } from './tableHeadings';

const HEAD_LINES = 40;

function periodIn(head: readonly string[]) {
  const { periodFrom, periodTo } = extractBankStatementMetadata(head);
  return readPeriod(periodFrom, periodTo);
}

/** A statement of a sheet; one without a table is read as the text that stands in it. */
export function readStatementRows(rows: readonly Row[]): ReadStatement {
  const table = findTable(rows);
  if (!table) return readStatementText(rows.map(rowText));
  return readProven(tableLines(rows, table, periodIn(rows.slice(0, table.headingRow).map(rowText))));
}

/** In all tries together. */
const MOST_READ = 10_000;
/** Balances that bear out fewer than one line in so many are none. */
const FEW = 4;

/** The form of the amounts in which most lines have one, and their balances close. */
export function readStatementText(lines: readonly string[]): ReadStatement {
  const period = periodIn(lines.slice(0, HEAD_LINES));
  let best:
    | { readonly read: ReadStatement; readonly tail: Tail; readonly lone: number; readonly doubts: number }
    | undefined;
  for (const tail of TAILS) {
    const raw = textLines(lines, period, tail);
    const read = readProven(raw);
    const open = read.lines.filter(({ movement }) => movement.is === 'open').length;
    // A line without any amount is worse than one that waits for a person.
    const doubts = 3 * raw.unread + read.proof.doubts + open;
    if (!best || doubts < best.doubts) best = { read, tail, lone: raw.lone, doubts };
    if (doubts <= 1) break;
  }
  if (!best) return readProven(textLines(lines, period));
  const { read, tail, lone } = best;
  // What stands last in each line may be no balance at all.
  const isLone = lone * 2 > read.lines.length && read.proof.proven * FEW < read.lines.length;
  return !isLone ? withBareLines(lines, period, tail, read) : readProven(textLines(lines, period, tail, 'all'));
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
