import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { oddsOf, type Weights } from '@/records/documents/taught/oddsOf';

import { type Lesson, learnWeights } from './learnWeights';

const WEIGHTS = join(__dirname, '../src/assistant/requests/taught/weightsOfAnswers.json');

/** The signs of an answer that the assistant has given, and whether it was about something else than the question. */
interface Answer {
  readonly isWrong?: true;
  readonly signs: ReadonlySet<string>;
}

/** `judged.json` has what people have asked who hadn't seen the readers, `known.json` what these were written for. */
function answersIn(file: string): readonly Answer[] {
  const answers: readonly { readonly isWrong?: true; readonly signs: string }[] = JSON.parse(
    readFileSync(join(__dirname, 'answers', file), 'utf8'),
  );
  return answers.map(({ signs, ...answer }) => ({ ...answer, signs: new Set(['any', ...signs.split(', ')]) }));
}

/** The readers know these questions, so that nearly all are answered rightly: that says nothing of others. */
const KNOWN = 'known';
const lessonOf = ({ isWrong, signs }: Answer): Lesson => ({ options: [new Set(), signs], right: isWrong ? 1 : 0 });
const knownLesson = ({ signs }: Answer) => lessonOf({ signs: new Set([KNOWN, ...signs]) });

const chanceOf = ({ signs }: Answer, weights: Weights) => 1 - 1 / (1 + oddsOf(signs, weights));

const ROUNDS = 16;
const REPEATED = 6;
const DOUBTFUL = 0.5;

/** What is known to be right is repeated until it isn't doubted any more. */
function learn(judged: readonly Answer[], known: readonly Answer[]): Weights {
  const lessons = [...judged.map(lessonOf), ...known.map(knownLesson)];
  let weights = learnWeights(lessons);
  for (let round = 1; round < ROUNDS; round += 1) {
    const doubted = known.filter((answer) => chanceOf(answer, weights) > DOUBTFUL);
    for (let time = 0; time < REPEATED; time += 1) lessons.push(...doubted.map(knownLesson));
    weights = learnWeights(lessons);
  }
  return weights;
}

/** `npm run teach` also says how answers would be taken that had no part in the lessons. */
function main(): void {
  const PARTS = 5;
  /** The turns of one talk stand below each other. */
  const TALK = 6;
  const [judged, known] = ['judged.json', 'known.json'].map(answersIn);
  if (!judged || !known) return;
  const partOf = (at: number) => Math.floor(at / TALK) % PARTS;
  const examined = Array.from({ length: PARTS }, (_, part) => {
    const weights = learn(
      judged.filter((__, at) => partOf(at) !== part),
      known,
    );
    return judged
      .filter((__, at) => partOf(at) === part)
      .map((answer) => ({ ...answer, chance: chanceOf(answer, weights) }));
  }).flat();
  for (const least of [0.6, 0.7, 0.8]) {
    const doubted = examined.filter(({ chance }) => chance > least);
    const wrong = doubted.filter(({ isWrong }) => isWrong).length;
    console.log(`Above ${least}: ${wrong} wrong and ${doubted.length - wrong} right answers, of ${examined.length}`);
  }
  const { [KNOWN]: _, ...weights } = learn(judged, known);
  writeFileSync(WEIGHTS, `${JSON.stringify(weights, null, 2)}\n`);
}

main();
