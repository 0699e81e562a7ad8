import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { readPaidAmount } from '@/records/documents/amounts/paidAmount';
import { isBorneOut, wayByRules, wayHeldAgainst } from '@/records/documents/own-accounts/ownMoney';
import { rulesOnState } from '@/records/documents/payment-proof/paperState';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { signsForEach } from '@/records/documents/taught/choices';
import { heldAgainst } from '@/records/documents/taught/heldAgainstPapers';
import { likelyAmounts, NONE } from '@/records/documents/taught/likelyAmounts';
import { isLikelyCash, MEANS, signsOfCash } from '@/records/documents/taught/likelyCash';
import { LEAST_ABOVE, LEAST_LINES, NO_HEAD, partedAtHead, signsOfHeads } from '@/records/documents/taught/likelyHeads';
import {
  chancesOfStates,
  STATES,
  signsOfState,
  stateHeldAgainst,
  type TaughtState,
} from '@/records/documents/taught/likelyState';
import { chancesOfWays, signsOfWay, WAYS, type Way } from '@/records/documents/taught/likelyWay';
import type { Weights } from '@/records/documents/taught/oddsOf';
import { OPINION, signsOfAmounts } from '@/records/documents/taught/signsOfAmounts';

import { createSide } from '../review-service/side';
import { type Lesson, learnWeights } from './learnWeights';

const PAPERS = join(__dirname, 'papers');
const TAUGHT = join(__dirname, '../src/records/documents/taught');

/** What a photo says, and what a careful person reads in it. */
interface Paper {
  readonly text: string;
  readonly paid: number | null;
  /** What it still asks for. */
  readonly asked?: number | null;
  readonly state?: 'paid' | 'unpaid' | 'none' | 'waiting' | 'failed';
  /** Seen from the company; "?" where it has no part in it. */
  readonly way?: Way | '?';
  /** What it was paid with, such as "cash"; "?" where nobody can tell. */
  readonly by?: string;
}

/** A lesson, and what would become of its paper with what others have taught. */
interface Examined extends Lesson {
  /** It counts as much as two others: few papers are like it. */
  readonly isRare?: boolean;
  readonly outcome: (weights: Weights) => string;
}

const isSame = (one: number, other: number) => Math.abs(one - other) < 1;

function amountLesson({ paid, asked, text }: Paper): Examined | [] {
  const amount = paid ?? asked;
  if (!amount) return [];
  const read = readPaidAmount(text);
  const signed = signsOfAmounts(text, read);
  const at = signed.findIndex((each) => isSame(each.amount, amount));
  return {
    options: [...signed.map(({ signs }) => signs), NONE],
    right: at < 0 ? signed.length : at,
    outcome(weights) {
      const held = heldAgainst(read, likelyAmounts(signed, weights)).paid;
      const isWorth = signed.some((each) => each.amount === held && each.worth.some((other) => isSame(other, amount)));
      return held === undefined ? 'asked' : isSame(held, amount) ? 'right' : isWorth ? 'in other money' : 'wrong';
    },
  };
}

/** The rules were written for these papers, so that their opinion on them proves nothing. */
const KNOWN = 'known.json';
/** Each of them has once been read wrongly. */
const WEIGHT_OF_KNOWN = 4;
const withoutOpinion = (lesson: Lesson): Lesson => ({
  ...lesson,
  options: lesson.options.map((signs) => new Set([...signs].filter((sign) => !sign.includes(OPINION)))),
});

const STATE_OF: Readonly<Record<NonNullable<Paper['state']>, TaughtState>> = {
  ...{ paid: 'paid', unpaid: 'owed', none: 'owed', waiting: 'waiting', failed: 'waiting' },
};

function stateLesson({ text, state }: Paper): Examined | [] {
  if (!state) return [];
  const rules = rulesOnState(text)?.is ?? 'payment';
  const signs = signsOfState(text, rules);
  return {
    options: signsForEach(STATES, signs),
    right: STATES.indexOf(STATE_OF[state]),
    outcome(weights) {
      const chances = chancesOfStates(signs, weights);
      const held = stateHeldAgainst(rules === 'payment', chances);
      return `${STATE_OF[state]}, read as ${held}`;
    },
  };
}

/** The company of these papers */
const { bankAccounts } = createSide('live').records;
const ACCOUNTS = bankAccounts.map((account) => ({ ...account }));

function wayLesson({ text, way, state }: Paper): Examined | [] {
  if (!way || way === '?') return [];
  const hints = parseSlipHintsFromText(text);
  const rules = wayByRules(hints, ACCOUNTS);
  const signs = signsOfWay(hints, ACCOUNTS, rules);
  return {
    options: signsForEach(WAYS, signs),
    right: WAYS.indexOf(way),
    isRare: way !== 'out',
    outcome(weights) {
      const chances = chancesOfWays(signs, weights);
      const held = wayHeldAgainst(rules, chances);
      const isTaken = isBorneOut([held], chances);
      return `${state === 'paid' ? 'paid' : 'not paid'}: ${held === way ? 'right' : 'wrong'}${isTaken ? '' : ', asked'}`;
    },
  };
}

function cashLesson({ text, by = '?', state }: Paper): Examined | [] {
  if (by === '?') return [];
  return {
    options: signsForEach(MEANS, signsOfCash(text)),
    right: by === 'cash' ? 1 : 0,
    outcome: (weights) =>
      `${state === 'paid' ? 'paid' : 'not paid'}, by ${by}${isLikelyCash(text, weights) ? ', read as cash' : ''}`,
  };
}

const withRareTwice = (lessons: readonly Examined[]) =>
  lessons.flatMap((lesson) => (lesson.isRare ? [lesson, lesson] : [lesson]));

/** Longer texts are lists. */
const MOST_LINES = 70;
/** So much of the upper paper another one leaves to be seen. */
const LEFT_OF_UPPER = [0.3, 0.5, 0.7, 1];
/** Any number that brings papers of other files together */
const APART = 419;

/** Each paper by itself, and with another one that lies below or over it */
function headLessons(papers: readonly Paper[]): readonly Examined[] {
  const all = papers
    .map(({ text }) => text.split(/[\n\f]/).filter((line) => line.trim()))
    .filter(({ length }) => length >= LEAST_LINES && length < MOST_LINES);
  return all.flatMap((paper, at) => {
    const left = LEFT_OF_UPPER[at % LEFT_OF_UPPER.length] ?? 1;
    const upper = paper.slice(0, Math.max(LEAST_ABOVE, Math.round(paper.length * left)));
    const both = [...upper, ...(all[(at + APART) % all.length] ?? [])];
    return [paper, both].map((lines) => {
      const heads = signsOfHeads(lines);
      const told = (weights: Weights) => (partedAtHead(lines.join('\n'), weights) ? 'two' : 'one');
      return {
        options: [...heads, NO_HEAD],
        right: lines === paper ? heads.length : upper.length - LEAST_ABOVE,
        outcome: (weights) => `${lines === paper ? 'one paper' : 'two papers'}, taken for ${told(weights)}`,
      };
    });
  });
}

/** Prints how papers would be read that had no part in the lessons. */
function examine(lessons: readonly Examined[], known: readonly Lesson[]): void {
  const PARTS = 5;
  const outcomes = Array.from({ length: PARTS }, (_, part) => {
    const weights = learnWeights([...withRareTwice(lessons.filter((__, at) => at % PARTS !== part)), ...known]);
    return lessons.filter((__, at) => at % PARTS === part).map(({ outcome }) => outcome(weights));
  }).flat();
  for (const outcome of [...new Set(outcomes)].toSorted())
    console.log(`${outcome}: ${outcomes.filter((each) => each === outcome).length} of ${outcomes.length}`);
}

function teach(file: string, lessons: readonly Examined[], ofKnown: readonly Lesson[]): void {
  const known = ofKnown.flatMap((lesson) => Array<Lesson>(WEIGHT_OF_KNOWN).fill(withoutOpinion(lesson)));
  console.log(`\n${file}`);
  examine(lessons, known);
  writeFileSync(
    join(TAUGHT, file),
    `${JSON.stringify(learnWeights([...withRareTwice(lessons), ...known]), null, 2)}\n`,
  );
}

/** `npm run teach` reads the papers beside it anew, after some were added or the rules have changed. */
function main(): void {
  const papersIn = (file: string): readonly Paper[] => JSON.parse(readFileSync(join(PAPERS, file), 'utf8'));
  const papers = readdirSync(PAPERS)
    .filter((file) => file !== KNOWN)
    .flatMap(papersIn);
  const known = papersIn(KNOWN);
  teach('weightsOfAmounts.json', papers.flatMap(amountLesson), known.flatMap(amountLesson));
  teach('weightsOfStates.json', papers.flatMap(stateLesson), known.flatMap(stateLesson));
  teach('weightsOfWays.json', papers.flatMap(wayLesson), known.flatMap(wayLesson));
  teach('weightsOfHeads.json', headLessons([...papers, ...known]), []);
  teach('weightsOfCash.json', papers.flatMap(cashLesson), known.flatMap(cashLesson));
}

main();
