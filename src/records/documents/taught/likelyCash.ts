import { chancesOfEach } from './choices';
import type { Weights } from './oddsOf';
import WEIGHTS from './weightsOfCash.json';
import { stemsOf } from './wordsOnPaper';

/** What a paper was paid with */
export const MEANS = ['other', 'cash'] as const;

export const signsOfCash = (text: string): ReadonlySet<string> => new Set(['any', ...stemsOf(text)]);

/** A few words are like those of many papers. */
const LEAST_SIGNS = 15;
const LEAST_CHANCE = 0.8;

/** Are papers like this one mostly paid in cash? */
export function isLikelyCash(text: string, weights: Weights = WEIGHTS): boolean {
  const signs = signsOfCash(text);
  const [, cash = 0] = chancesOfEach(MEANS, signs, weights);
  return signs.size >= LEAST_SIGNS && cash >= LEAST_CHANCE;
}
