import type { ReadRequest } from '../readRequest';
import type { AnswerFrame } from './answerFrame';
import { DEBT_FRAMES } from './frames/debtFrames';
import { DESK_FRAMES } from './frames/deskFrames';
import { FLEET_FRAMES } from './frames/fleetFrames';
import { MONEY_FRAMES } from './frames/moneyFrames';
import { OFFICE_FRAMES } from './frames/officeFrames';
import { PARTY_FRAMES } from './frames/partyFrames';
import { ASKING, answerIn, type Found } from './heeding';

export type { Found } from './heeding';

/** Only what an answer heeds may be said, or also what goes without saying beside it. */
export type Care = 'closely' | 'loosely';

/** What speaks for an answer. Only the order of these counts. */
const FOR = { noun: 2, verb: 1, number: 3, name: 1, more: 0.5 } as const;
/** What goes without saying here speaks for another answer. */
const UNHEEDED = 0.3;
const LEAST = 1;

interface Called {
  readonly nouns: readonly (readonly string[])[];
  readonly verbs: readonly (readonly string[])[];
  readonly heeds: ReadonlySet<string>;
  readonly frames: Readonly<Record<Care, AnswerFrame>>;
}

const entries = (words = '') => words.split(', ').map((entry) => entry.split(' ').filter(Boolean));

const FRAMES: readonly Called[] = [
  ...PARTY_FRAMES,
  ...FLEET_FRAMES,
  ...OFFICE_FRAMES,
  ...DESK_FRAMES,
  ...DEBT_FRAMES,
  ...MONEY_FRAMES,
].map((frame) => {
  const [nouns, verbs] = [entries(frame.nouns), entries(frame.verbs)];
  const heeds = [...nouns.flat(), ...verbs.flat(), frame.heeds].filter(Boolean).join(' ');
  return {
    nouns,
    verbs,
    heeds: new Set([...heeds.split(' '), ...(frame.asks ?? ASKING)]),
    frames: { closely: { ...frame, heeds }, loosely: { ...frame, heeds: `${heeds} ${frame.tells ?? ''}` } },
  };
});

/** The most that any of the entries says: two words together say more than one. */
function saidOf(all: readonly (readonly string[])[], says: ReadonlySet<string>, weight: number): number {
  const said = all.filter((words) => words.length > 0 && words.every((word) => says.has(word)));
  return Math.max(0, ...said.map(({ length }) => weight + (length - 1) * FOR.more));
}

/** How much speaks for an answer; 0 where nothing does. */
function weightOf({ nouns, verbs, heeds, frames }: Called, { says, names, plates, numbers }: ReadRequest): number {
  const { calledBy = [] } = frames.closely;
  const isNamed = names.some(({ meant }) => meant.some(({ kind }) => calledBy.includes(kind)));
  const called =
    (isNamed ? FOR.name : 0) +
    (plates.length > 0 && calledBy.includes('plate') ? FOR.name : 0) +
    (numbers.length > 0 && calledBy.includes('number') ? FOR.number : 0);
  const weight = saidOf(nouns, says, FOR.noun) + saidOf(verbs, says, FOR.verb) + called;
  return weight - [...says].filter((said) => !heeds.has(said)).length * UNHEEDED;
}

/** "Petty cash zote mbili": who tells of both doesn't ask which. */
function mayTellBoth(found: Found): boolean {
  return 'unsure' in found && found.unsure.meant.every(({ kind }) => kind === found.unsure.meant[0]?.kind);
}

/** Of all answers that leave out nothing that was said, the one that is called most clearly. */
export function findAnswer(read: ReadRequest, care: Care = 'closely'): Found | null {
  const fits = FRAMES.flatMap((called) => {
    const weight = weightOf(called, read);
    const found = weight >= LEAST ? answerIn(called.frames[care], read) : null;
    return found ? { found, weight } : [];
  });
  const [best] = fits.sort(
    (a, b) => b.weight - a.weight || Number(mayTellBoth(a.found)) - Number(mayTellBoth(b.found)),
  );
  return best?.found ?? null;
}
