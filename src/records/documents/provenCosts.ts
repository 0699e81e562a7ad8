import { readStatementText } from '../statements/readStatement';
import type { ParsedStatement, ParsedStatementLine } from '../statements/statementLine';

export interface ProvenCosts {
  /** The row's amount. Negative for payments and refunds, null if the balance doesn't show it. */
  amountAt(row: number): number | null;
  /** True if the row didn't change the balance, because it is a sum or the balance itself. */
  movedNothing(row: number): boolean;
  /** True for the row that uses up an advance: the last cost, or the money that was given back. */
  settles(row: number): boolean;
}

/** The first line's amount if the balance was 0 before it. The statement may leave out the minus of a debt. */
function openedWith(lines: readonly ParsedStatementLine[]): number | null {
  const [{ movement, balance = 0 } = { movement: null }] = lines;
  if (movement?.is !== 'open' || movement.size !== Math.abs(balance)) return null;
  const directions = lines.slice(1).map((line, at) => {
    const change = (line.balance ?? 0) - (lines[at]?.balance ?? 0);
    return line.movement.is === 'moved' ? Math.sign(line.movement.amount * change) : 0;
  });
  return balance * (directions.find((direction) => direction !== 0) ?? 1);
}

/**
 * Null if the balances don't confirm most lines. `isCost` names rows that are surely costs, because a cost may raise a
 * debt or lower an advance.
 */
export function findProvenCosts(
  { lines, proof }: ParsedStatement,
  isCost: (row: number) => boolean,
): ProvenCosts | null {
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

export function findProvenCostsInText(
  printed: readonly string[],
  isCost: (row: number) => boolean,
): ProvenCosts | null {
  const texts = printed.map((text) => text.replace(/\s+/g, ' ').trim());
  const read = readStatementText(texts);
  // Row numbers of a statement begin at its first line with a date, so add the lines above it.
  const known = read.lines.find(({ text }) => texts.includes(text));
  const above = known ? texts.indexOf(known.text) - known.row : 0;
  const lines = read.lines.map((line) => ({ ...line, row: line.row + above }));
  return findProvenCosts({ ...read, lines }, isCost);
}
