import { readNamedAmounts } from '../reading/namedAmounts';

const UNITS: Readonly<Record<string, number>> = { laki: 100_000, milioni: 1_000_000, million: 1_000_000 };

/** "Ile laki", "hiyo milioni": how much a list has in one line, and not a word of it. */
export function withLoneUnits(words: string, amounts: readonly number[]): string {
  return readNamedAmounts(words)
    .map(({ from, to, value }) => ({ from, to, unit: value === null ? UNITS[words.slice(from, to).toLowerCase()] : 0 }))
    .reduceRight(
      (left, { from, to, unit = 0 }) =>
        amounts.includes(unit) ? `${left.slice(0, from)}${unit}${left.slice(to)}` : left,
      words,
    );
}
