import type { PaperKind } from '@/records/documents/payment-proof/paperState';
import { chancesOfEach, signsForEach } from './choices';
import { oddsOf, type Weights } from './oddsOf';
import { OPINION } from './signsOfAmounts';
import WEIGHTS from './weightsOfStates.json';
import { stemsOf } from './wordsOnPaper';

/** `owed` names a price or asks for money, or is about no money at all; `waiting` may still go through, or has failed. */
export const STATES = ['paid', 'owed', 'waiting'] as const;
export type TaughtState = (typeof STATES)[number];

const HEAD_LINES = 3;

/** All that may tell whether a paper proves a payment: its words, which of them follow each other, and what the rules say. */
export function signsOfState(text: string, rules: PaperKind | 'payment'): ReadonlySet<string> {
  const lines = text.split(/[\n\f]/);
  const pairs = lines.map(stemsOf).flatMap((words) => words.slice(1).map((word, at) => `${words[at]} ${word}`));
  const head = stemsOf(lines.slice(0, HEAD_LINES).join(' ')).map((word) => `head: ${word}`);
  return new Set(['any', `${OPINION}${rules}`, ...stemsOf(text), ...pairs, ...head]);
}

/** How likely each state is, from 0 to 1. */
export function chancesOfStates(
  signs: ReadonlySet<string>,
  weights: Weights = WEIGHTS,
): Readonly<Record<TaughtState, number>> {
  const [paid = 0, owed = 0, waiting = 0] = chancesOfEach(STATES, signs, weights);
  return { paid, owed, waiting };
}

/** What the rules say of a payment counts, unless papers like this one hardly ever bear it out. */
const LEAST_PAID = 0.4;
const MOST_UNPAID = 0.95;

export function stateHeldAgainst(
  isPaidByRules: boolean,
  { paid, owed, waiting }: ReturnType<typeof chancesOfStates>,
): TaughtState | 'as by rules' {
  if (isPaidByRules) return paid >= LEAST_PAID ? 'paid' : owed > waiting ? 'owed' : 'waiting';
  return paid > MOST_UNPAID ? 'paid' : 'as by rules';
}

/** The line of a paper that speaks most for a state */
export function lineSaying(state: TaughtState, text: string): string | undefined {
  const lines = text.split(/[\n\f]/).map((line) => {
    const signs = new Set(stemsOf(line));
    const own = signsForEach(STATES, signs)[STATES.indexOf(state)] ?? [];
    return { line: line.trim(), odds: signs.size > 0 ? oddsOf(own, WEIGHTS) : 0 };
  });
  return lines.toSorted((one, other) => other.odds - one.odds)[0]?.line || undefined;
}
