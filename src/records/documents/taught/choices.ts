import { oddsOf, type Weights } from './oddsOf';

/** The signs of a paper as they speak for each of several things that it may say. All others are held against the first. */
export const signsForEach = (choices: readonly string[], signs: ReadonlySet<string>): readonly ReadonlySet<string>[] =>
  choices.map((choice, at) => new Set(at === 0 ? [] : [...signs].map((sign) => `${choice}: ${sign}`)));

/** How likely each of them is, from 0 to 1, in their order. */
export function chancesOfEach(
  choices: readonly string[],
  signs: ReadonlySet<string>,
  weights: Weights,
): readonly number[] {
  const odds = signsForEach(choices, signs).map((own) => oddsOf(own, weights));
  const all = odds.reduce((sum, each) => sum + each, 0);
  return odds.map((each) => each / all);
}
