import { bankLineAmount } from './matchStatement';
import type { BankReconLine } from './reconciliationTypes';

/**
 * The name of each line, by its id. It says only what the bank says, never where the line stands or what people make of
 * it: all tabs, users and files that have the line give it the same one. Equal amounts of a day are counted.
 */
export function lineNames(lines: readonly BankReconLine[]): ReadonlyMap<string, string> {
  const counts = new Map<string, number>();
  // Files begin with the newest line or with the oldest.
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
