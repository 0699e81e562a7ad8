import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';

const UNITS: Readonly<Record<string, number>> = { laki: 100_000, milioni: 1_000_000, million: 1_000_000 };

/** "Ile laki", "hiyo milioni": how much a list has in one line, and not a word of it. */
export function withLoneUnits(words: string, amounts: readonly number[]): string {
  return readNamedAmounts(words)
    .map(({ from, to, value }) => ({ from, to, unit: value === null ? UNITS[words.slice(from, to).toLowerCase()] : 0 }))
    .reduceRight(
      (left, { from, to, unit = 0 }) =>
        // The amount of a line may be unknown yet.
        unit > 0 && amounts.includes(unit) ? `${left.slice(0, from)}${unit}${left.slice(to)}` : left,
      words,
    );
}

const POINTS = /\b(?:hiyo|hii|ile|hizo|zile|that|this|the)\s+$/i;

/** "Hiyo 850", where a single line has 850,000, and none has 850, be it as an amount or in a number or plate. */
export function withThousandsMeant(words: string, lines: readonly { amount: number; words: string }[]): string {
  return words.replace(/(?<![\w.,/-])[1-9]\d{1,3}(?![\w/-]|[.,]\d)/g, (said, at: number) => {
    const [size, before] = [Number(said), words.slice(0, at)];
    const isOther = lines.some((line) => line.amount === size || line.words.includes(said));
    const isOne = lines.filter(({ amount }) => amount === size * 1000).length === 1;
    // "Tarehe 28", "lita 60"
    const isPointed = said.length > 2 || POINTS.test(before);
    return isOne && isPointed && !isOther ? String(size * 1000) : said;
  });
}
