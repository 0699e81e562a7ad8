import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { type PaidAmount, readPaidAmount } from '@/records/documents/paidAmount';
import { heldAgainst } from '@/records/documents/taught/heldAgainstPapers';
import { chancesOf } from '@/records/documents/taught/likelyAmounts';
import { isOpinion, type SignedAmount, signsOfAmounts } from '@/records/documents/taught/signsOfAmounts';

const PAPERS = join(__dirname, 'papers');
const WEIGHTS = join(__dirname, '../src/records/documents/taught/weightsOfSigns.json');

/** What a photo says, and what a careful person reads in it. */
interface Paper {
  readonly paid: number | null;
  /** What it still asks for. */
  readonly asked?: number | null;
  readonly text: string;
}

interface Lesson {
  readonly amount: number;
  readonly read: PaidAmount;
  readonly signed: readonly SignedAmount[];
}

type Weights = Map<string, number>;

const NONE = 'none';
/** A sign that fewer papers show tells more of them than of others. */
const LEAST_PAPERS = 4;
const ROUNDS = 15;
const PACE = 0.1;
const FORGETTING = 3e-4;

const isSame = (one: number, other: number) => Math.abs(one - other) < 1;

/** The rules were written for these papers, so that their opinion on them proves nothing. */
const KNOWN = 'known.json';

function lessonsOf(file: string): readonly Lesson[] {
  const papers: readonly Paper[] = JSON.parse(readFileSync(join(PAPERS, file), 'utf8'));
  return papers.flatMap(({ paid, asked, text }) => {
    const amount = paid ?? asked;
    if (!amount) return [];
    const read = readPaidAmount(text);
    const signed = signsOfAmounts(text, read);
    const unbiased = (signs: ReadonlySet<string>) => new Set([...signs].filter((sign) => !isOpinion(sign)));
    return {
      amount,
      read,
      signed: file === KNOWN ? signed.map((each) => ({ ...each, signs: unbiased(each.signs) })) : signed,
    };
  });
}

const oddsOf = (signs: ReadonlySet<string>, weights: Weights) =>
  Math.exp([...signs].reduce((sum, sign) => sum + (weights.get(sign) ?? 0), 0));

/** In another order each round, and the same each time: a new paper changes only what it teaches. */
function shuffled<T>(all: readonly T[], round: number): readonly T[] {
  let state = round + 1;
  const keyed = all.map((each) => {
    state = (state * 16_807) % 2_147_483_647;
    return { each, key: state };
  });
  return keyed.toSorted((one, other) => one.key - other.key).map(({ each }) => each);
}

/** Gives each sign a weight, so that the right amounts outweigh the others. */
function learn(lessons: readonly Lesson[]): Weights {
  const papers = new Map<string, number>([[NONE, lessons.length]]);
  for (const { signed } of lessons)
    for (const sign of new Set(signed.flatMap(({ signs }) => [...signs])))
      papers.set(sign, (papers.get(sign) ?? 0) + 1);
  const weights: Weights = new Map([...papers].flatMap(([sign, count]) => (count < LEAST_PAPERS ? [] : [[sign, 0]])));
  const moved = new Map<string, number>();
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const { amount, signed } of shuffled(lessons, round)) {
      const isFound = signed.some((each) => isSame(each.amount, amount));
      const options = [
        ...signed.map(({ amount: each, signs }) => ({ signs, isRight: isSame(each, amount) })),
        { signs: new Set([NONE]), isRight: !isFound },
      ].map((option) => ({ ...option, odds: oddsOf(option.signs, weights) }));
      const all = options.reduce((sum, { odds }) => sum + odds, 0);
      const slopes = new Map<string, number>();
      for (const { signs, isRight, odds } of options)
        for (const sign of signs) slopes.set(sign, (slopes.get(sign) ?? 0) + odds / all - (isRight ? 1 : 0));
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
  return weights;
}

function outcomeOf({ amount, read, signed }: Lesson, weights: Weights): string {
  const odds = signed.map((each) => ({ ...each, odds: oddsOf(each.signs, weights) }));
  const { paid } = heldAgainst(read, chancesOf(odds, oddsOf(new Set([NONE]), weights)));
  const isWorth = signed.some((each) => each.amount === paid && each.worth.some((other) => isSame(other, amount)));
  return paid === undefined ? 'asked' : isSame(paid, amount) ? 'right' : isWorth ? 'in other money' : 'wrong';
}

/** Prints how papers would be read that had no part in the lessons. */
function examine(lessons: readonly Lesson[], known: readonly Lesson[]): void {
  const PARTS = 5;
  const outcomes = Array.from({ length: PARTS }, (_, part) => {
    const weights = learn([...lessons.filter((__, at) => at % PARTS !== part), ...known]);
    return lessons.filter((__, at) => at % PARTS === part).map((lesson) => outcomeOf(lesson, weights));
  }).flat();
  for (const outcome of new Set(outcomes))
    console.log(`${outcome}: ${outcomes.filter((each) => each === outcome).length} of ${outcomes.length}`);
}

/** `npm run teach` reads the papers beside it anew, after some were added or the rules have changed. */
function main(): void {
  const known = lessonsOf(KNOWN);
  const files = readdirSync(PAPERS).filter((file) => file !== KNOWN);
  const lessons = files.flatMap(lessonsOf);
  examine(lessons, known);
  const weights = [...learn([...lessons, ...known])]
    .map(([sign, weight]) => [sign, Math.round(weight * 100) / 100] as const)
    .filter(([, weight]) => weight !== 0)
    .toSorted(([one], [other]) => (one < other ? -1 : 1));
  writeFileSync(WEIGHTS, `${JSON.stringify(Object.fromEntries(weights), null, 2)}\n`);
}

main();
