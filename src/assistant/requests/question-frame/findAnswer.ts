import type { Meaning } from '../meanings';
import type { UnderstoodRequest } from '../readRequest';
import type { AnswerFrame } from './answerFrame';
import { buildFrameAnswer, type FrameAnswer, GENERAL_QUESTION_WORDS } from './buildFrameAnswer';
import { DEBT_FRAMES } from './frames/debtFrames';
import { FLEET_FRAMES } from './frames/fleetFrames';
import { MONEY_FRAMES } from './frames/moneyFrames';
import { OFFICE_FRAMES } from './frames/officeFrames';
import { PARTY_FRAMES } from './frames/partyFrames';
import { TASK_FRAMES } from './frames/taskFrames';

export type { FrameAnswer as Found } from './buildFrameAnswer';

/**
 * How strictly the words must fit. `closely`: the answer takes them all into account. `loosely`: it may ignore those in
 * its `tells`. `freely`: it may also ignore a word that hardly changes the question.
 */
export type MatchStrictness = 'closely' | 'loosely' | 'freely';

/** Weights of what a request says, for choosing between answers. */
const FOR = { noun: 2, verb: 1, number: 3, name: 1, more: 0.5 } as const;
/** Deducted for each word that the answer ignores, because another answer may fit better. */
const UNHEEDED = 0.3;
const LEAST = 1;

interface Called {
  readonly nouns: readonly (readonly string[])[];
  readonly verbs: readonly (readonly string[])[];
  readonly heeds: ReadonlySet<string>;
  readonly frames: Readonly<Record<Exclude<MatchStrictness, 'freely'>, AnswerFrame>>;
}

const entries = (words = '') => words.split(', ').map((entry) => entry.split(' ').filter(Boolean));

const FRAMES: readonly Called[] = [
  ...PARTY_FRAMES,
  ...FLEET_FRAMES,
  ...OFFICE_FRAMES,
  ...TASK_FRAMES,
  ...DEBT_FRAMES,
  ...MONEY_FRAMES,
].map((frame) => {
  const [nouns, verbs] = [entries(frame.nouns), entries(frame.verbs)];
  const heeds = [...nouns.flat(), ...verbs.flat(), frame.heeds].filter(Boolean).join(' ');
  return {
    nouns,
    verbs,
    heeds: new Set([...heeds.split(' '), ...(frame.asks ?? GENERAL_QUESTION_WORDS)]),
    frames: { closely: { ...frame, heeds }, loosely: { ...frame, heeds: `${heeds} ${frame.tells ?? ''}` } },
  };
});

/** The weight of the best matching entry. Two words together weigh more than one. */
function saidOf(all: readonly (readonly string[])[], says: ReadonlySet<string>, weight: number): number {
  const said = all.filter((words) => words.length > 0 && words.every((word) => says.has(word)));
  return Math.max(0, ...said.map(({ length }) => weight + (length - 1) * FOR.more));
}

/** How well an answer fits a request. Not above 0 if nothing matches. */
function weightOf(
  { nouns, verbs, heeds, frames }: Called,
  { says, names, plates, numbers }: UnderstoodRequest,
): number {
  const { calledBy = [] } = frames.closely;
  const isNamed = names.some(({ meant }) => meant.some(({ kind }) => calledBy.includes(kind)));
  const called =
    (isNamed ? FOR.name : 0) +
    (plates.length > 0 && calledBy.includes('plate') ? FOR.name : 0) +
    (numbers.length > 0 && calledBy.includes('number') ? FOR.number : 0);
  const weight = saidOf(nouns, says, FOR.noun) + saidOf(verbs, says, FOR.verb) + called;
  return weight - [...says].filter((said) => !heeds.has(said)).length * UNHEEDED;
}

/**
 * True if the user would have to choose between two records of one kind, such as two accounts. An answer that shows
 * both is better.
 */
function mayTellBoth(found: FrameAnswer): boolean {
  return 'unsure' in found && found.unsure.meant.every(({ kind }) => kind === found.unsure.meant[0]?.kind);
}

/** An answer with its weight, and the words it ignores. */
export type WeightedAnswer = FrameAnswer & { readonly weight: number; readonly unheeded: readonly Meaning[] };

/** Words that an answer may ignore: they only say whose the records are, or of what kind. */
const BESIDE: readonly Meaning[] = [
  ...([
    'customers',
    'suppliers',
    'owners',
    'drivers',
    'staff',
    'companies',
    'banks',
    'office',
    'trucks',
    'trips',
  ] as const),
  ...([
    'money',
    'payments',
    'expenses',
    'report',
    'details',
    'records',
    'requests',
    'invoices',
    'call',
    'contact',
  ] as const),
  ...(['open', 'waiting', 'isOpen', 'began', 'when', 'diesel', 'balance', 'debt'] as const),
];

/** The words that an answer may ignore: any, if it is about a record with a number, otherwise a single one. */
function mayLeaveOut(frame: AnswerFrame, { says, numbers }: UnderstoodRequest): readonly Meaning[] {
  const heeded = `${frame.heeds} ${(frame.asks ?? GENERAL_QUESTION_WORDS).join(' ')}`.split(' ');
  const unheeded = [...says].filter((said) => !heeded.includes(said));
  const isOfNumber = numbers.length === 1 && frame.about === 'number';
  return isOfNumber || (unheeded.length === 1 && unheeded.every((said) => BESIDE.includes(said))) ? unheeded : [];
}

/** The answer that fits the request best, and takes all words into account. `care` allows exceptions. */
export function findAnswer(read: UnderstoodRequest, care: MatchStrictness = 'closely'): WeightedAnswer | null {
  const fits = FRAMES.flatMap((called) => {
    const weight = weightOf(called, read);
    const frame = called.frames[care === 'closely' ? care : 'loosely'];
    const unheeded = care === 'freely' ? mayLeaveOut(frame, read) : [];
    const says = new Set([...read.says].filter((said) => !unheeded.includes(said)));
    const found = weight >= LEAST ? buildFrameAnswer(frame, unheeded.length > 0 ? { ...read, says } : read) : null;
    return found ? { found, weight, unheeded } : [];
  });
  const [best] = fits.sort(
    (a, b) => b.weight - a.weight || Number(mayTellBoth(a.found)) - Number(mayTellBoth(b.found)),
  );
  return best ? { ...best.found, weight: best.weight, unheeded: best.unheeded } : null;
}
