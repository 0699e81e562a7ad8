import type { ReadStatement } from '../statements/statementLine';

/** What a running balance proves of the rows of a supplier's statement. */
export interface ProvenCosts {
  /** Below 0 for what was paid or taken back. Null: the balance doesn't tell of this row. */
  amountAt(row: number): number | null;
  /** Nothing was owed more or less by it: a sum, or a balance. */
  movedNothing(row: number): boolean;
}

/**
 * Null where the balances don't bear out most lines. Fuel raises what is owed, or lowers what was paid ahead: `isCost`
 * names rows that are surely costs, such as those with a truck.
 */
export function provenCosts({ lines, proof }: ReadStatement, isCost: (row: number) => boolean): ProvenCosts | null {
  if (!proof.hasBalances || proof.proven < 2 || proof.proven * 3 < lines.length * 2) return null;
  const moves = new Map(lines.map(({ row, movement }) => [row, movement.is === 'moved' ? movement.amount : null]));
  let votes = 0;
  for (const [row, amount] of moves) if (isCost(row)) votes += Math.sign(amount ?? 0);
  const sign = votes < 0 ? -1 : 1;
  return {
    amountAt: (row) => (moves.get(row) ?? 0) * sign || null,
    movedNothing: (row) => !moves.has(row),
  };
}
