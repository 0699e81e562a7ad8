import { bankLineAmount } from './matchStatement';
import type { BankReconLine } from './reconciliationTypes';

/**
 * Names each line by its date and amount, with a count for equal amounts of a day. All tabs, users and files that have
 * the line must give it the same name.
 */
export function buildStatementLineKeys(lines: readonly BankReconLine[]): ReadonlyMap<string, string> {
  const counts = new Map<string, number>();
  // Files may begin with the newest or the oldest line, so the texts decide about the order.
  const inOrder = lines.toSorted((a, b) => (a.narration < b.narration ? -1 : a.narration > b.narration ? 1 : 0));
  return new Map(
    inOrder.map((line) => {
      const movement = `${line.date}:${bankLineAmount(line)}`;
      const count = (counts.get(movement) ?? 0) + 1;
      counts.set(movement, count);
      return [line.id, `${movement}:${count}`];
    }),
  );
}
