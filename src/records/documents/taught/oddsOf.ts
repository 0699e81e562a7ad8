/** What each sign speaks for or against, as `npm run teach` has found. */
export type Weights = Readonly<Record<string, number>>;

/** How strongly signs speak for something. Only beside the odds of something else do they say how likely it is. */
export function oddsOf(signs: Iterable<string>, weights: Weights): number {
  return Math.exp([...signs].reduce((sum, sign) => sum + (weights[sign] ?? 0), 0));
}
