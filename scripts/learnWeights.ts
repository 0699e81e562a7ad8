/** What there was to choose from, each with its signs, and which of them was right. */
export interface Lesson {
  readonly options: readonly ReadonlySet<string>[];
  readonly right: number;
}

/** A sign that fewer lessons show tells more of them than of others. */
const LEAST_LESSONS = 5;
const ROUNDS = 15;
const PACE = 0.1;
const FORGETTING = 3e-4;

/** In another order each round, and the same each time: a new lesson changes only what it teaches. */
function shuffled<T>(all: readonly T[], round: number): readonly T[] {
  let state = round + 1;
  const keyed = all.map((each) => {
    state = (state * 16_807) % 2_147_483_647;
    return { each, key: state };
  });
  return keyed.toSorted((one, other) => one.key - other.key).map(({ each }) => each);
}

/** Gives each sign a weight, so that those of the right options outweigh the others. */
export function learnWeights(lessons: readonly Lesson[]): Readonly<Record<string, number>> {
  const shownBy = new Map<string, number>();
  for (const { options } of lessons)
    for (const sign of new Set(options.flatMap((signs) => [...signs]))) shownBy.set(sign, (shownBy.get(sign) ?? 0) + 1);
  const weights = new Map<string, number>(
    [...shownBy].flatMap(([sign, count]) => (count < LEAST_LESSONS ? [] : [[sign, 0] as const])),
  );
  const moved = new Map<string, number>();
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const { options, right } of shuffled(lessons, round)) {
      const odds = options.map((signs) =>
        Math.exp([...signs].reduce((sum, sign) => sum + (weights.get(sign) ?? 0), 0)),
      );
      const all = odds.reduce((sum, each) => sum + each, 0);
      const slopes = new Map<string, number>();
      for (const [at, signs] of options.entries())
        for (const sign of signs)
          slopes.set(sign, (slopes.get(sign) ?? 0) + (odds[at] ?? 0) / all - (at === right ? 1 : 0));
      for (const [sign, slope] of slopes) {
        const weight = weights.get(sign);
        const step = slope + FORGETTING * (weight ?? 0);
        if (weight === undefined || step === 0) continue;
        const sum = (moved.get(sign) ?? 0) + step * step;
        moved.set(sign, sum);
        weights.set(sign, weight - (PACE * step) / Math.sqrt(sum));
      }
    }
  }
  return Object.fromEntries(
    [...weights]
      .map(([sign, weight]) => [sign, Math.round(weight * 10) / 10] as const)
      .filter(([, weight]) => weight !== 0)
      .toSorted(([one], [other]) => (one < other ? -1 : 1)),
  );
}
