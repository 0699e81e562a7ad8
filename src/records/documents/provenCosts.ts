import { readStatementText } from '../statements/readStatement';
import type { ReadStatement, StatementLine } from '../statements/statementLine';

/** What a running balance proves of the rows of a supplier's statement. */
export interface ProvenCosts {
  /** Below 0 for what was paid or taken back. Null: the balance doesn't tell of this row. */
  amountAt(row: number): number | null;
  /** Nothing was owed more or less by it: a sum, or a balance. */
  movedNothing(row: number): boolean;
  /** Money that somebody was given is all gone with it: the last cost, or what was handed back. */
  settles(row: number): boolean;
}

/** Before the first line there was nothing: its balance is what it moved. A debt may be printed without its minus. */
function openedWith(lines: readonly StatementLine[]): number | null {
  const [{ movement, balance = 0 } = { movement: null }] = lines;
  if (movement?.is !== 'open' || movement.size !== Math.abs(balance)) return null;
  const directions = lines.slice(1).map((line, at) => {
    const change = (line.balance ?? 0) - (lines[at]?.balance ?? 0);
    return line.movement.is === 'moved' ? Math.sign(line.movement.amount * change) : 0;
  });
  return balance * (directions.find((direction) => direction !== 0) ?? 1);
}

/**
 * Null where the balances don't bear out most lines. Fuel raises what is owed, or lowers what was paid ahead: `isCost`
 * names rows that are surely costs, such as those with a truck. Without any, most lines are costs: few are payments, or
 * cash to spend.
 */
export function provenCosts({ lines, proof }: ReadStatement, isCost: (row: number) => boolean): ProvenCosts | null {
  if (!proof.hasBalances || proof.proven < 2 || proof.proven * 3 < lines.length * 2) return null;
  const inOrder = proof.isNewestFirst ? lines.toReversed() : lines;
  const opening = openedWith(inOrder);
  const moves = new Map(
    lines.map((line) => [
      line.row,
      line.movement.is === 'moved' ? line.movement.amount : line === inOrder[0] ? opening : null,
    ]),
  );
  const votesOf = (rows: readonly number[]) => rows.reduce((sum, row) => sum + Math.sign(moves.get(row) ?? 0), 0);
  const rows = [...moves.keys()];
  const sign = (votesOf(rows.filter(isCost)) || votesOf(rows)) < 0 ? -1 : 1;
  const newest = proof.isNewestFirst ? lines[0] : lines.at(-1);
  return {
    amountAt: (row) => (moves.get(row) ?? 0) * sign || null,
    movedNothing: (row) => !moves.has(row),
    settles: (row) => row === newest?.row && newest.balance === 0 && sign < 0,
  };
}

/** The same of the lines of a text. */
export function provenCostsInText(printed: readonly string[], isCost: (row: number) => boolean): ProvenCosts | null {
  const texts = printed.map((text) => text.replace(/\s+/g, ' ').trim());
  const read = readStatementText(texts);
  // A statement counts its lines from the first one with a day.
  const known = read.lines.find(({ words }) => texts.includes(words));
  const above = known ? texts.indexOf(known.words) - known.row : 0;
  const lines = read.lines.map((line) => ({ ...line, row: line.row + above }));
  return provenCosts({ ...read, lines }, isCost);
}
