import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { RecordTopic } from '../assistantAction';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import type { AnswerFrame } from './answerFrame';
import { DEBT_FRAMES } from './frames/debtFrames';
import { DESK_FRAMES } from './frames/deskFrames';
import { FLEET_FRAMES } from './frames/fleetFrames';
import { MONEY_FRAMES } from './frames/moneyFrames';
import { OFFICE_FRAMES } from './frames/officeFrames';
import { PARTY_FRAMES } from './frames/partyFrames';
import { ASKING, answerIn, type Found, labelsOf } from './heeding';

export type { Found } from './heeding';

/**
 * Only what an answer heeds may be said, or also what goes without saying beside it, or even a word that hardly changes
 * what is asked.
 */
export type Care = 'closely' | 'loosely' | 'freely';

/** What speaks for an answer. Only the order of these counts. */
const FOR = { noun: 2, verb: 1, number: 3, name: 1, more: 0.5 } as const;
/** What goes without saying here speaks for another answer. */
const UNHEEDED = 0.3;
const LEAST = 1;

interface Called {
  readonly nouns: readonly (readonly string[])[];
  readonly verbs: readonly (readonly string[])[];
  readonly heeds: ReadonlySet<string>;
  readonly frames: Readonly<Record<Exclude<Care, 'freely'>, AnswerFrame>>;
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
  const labels = labelsOf(names.map(({ meant }) => meant[0]?.kind));
  return weight - [...says].filter((said) => !heeds.has(said) && !labels.includes(said)).length * UNHEEDED;
}

/** "Petty cash zote mbili": who tells of both doesn't ask which. */
function mayTellBoth(found: Found): boolean {
  return 'unsure' in found && found.unsure.meant.every(({ kind }) => kind === found.unsure.meant[0]?.kind);
}

/** With what speaks for it, and the words that it leaves out. */
export type Weighed = Found & {
  readonly weight: number;
  readonly unheeded: readonly Meaning[];
  /** A noun, a number or somebody's name speaks for it. */
  readonly isClear: boolean;
};

/** Whose or what kind the records are, beside what is asked of them. */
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

/** What the answer can do without: of a record with a number nearly everything, of others a single word. */
function mayLeaveOut(frame: AnswerFrame, { says, numbers }: ReadRequest): readonly Meaning[] {
  const heeded = `${frame.heeds} ${(frame.asks ?? ASKING).join(' ')}`.split(' ');
  const unheeded = [...says].filter((said) => !heeded.includes(said));
  const isOfNumber = numbers.length === 1 && frame.about === 'number';
  return isOfNumber || (unheeded.length === 1 && unheeded.every((said) => BESIDE.includes(said))) ? unheeded : [];
}

/** The list from which an answer is told. */
export const listOf = (found: Found | null): RecordTopic | undefined =>
  found && 'action' in found && found.action.kind === 'tell_records' ? found.action.about : undefined;

/** What is only called by a town and a verb may be anything: "kwenda Lubumbashi?" */
export const isClear = (found: Weighed | null) => found?.isClear === true;
const isOnlyThere = ({ names }: ReadRequest) =>
  names.length > 0 && names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));

/**
 * Of all answers that leave out nothing that was said, the one that is called most clearly; or only the one from a list,
 * or from any of them.
 */
export function findAnswer(read: ReadRequest, care: Care = 'closely', list?: RecordTopic | 'any'): Weighed | null {
  const fits = FRAMES.flatMap((called) => {
    const weight = weightOf(called, read);
    const frame = called.frames[care === 'closely' ? care : 'loosely'];
    const unheeded = care === 'freely' ? mayLeaveOut(frame, read) : [];
    const says = new Set([...read.says].filter((said) => !unheeded.includes(said)));
    const found = weight >= LEAST ? answerIn(frame, unheeded.length > 0 ? { ...read, says } : read) : null;
    const about = listOf(found);
    return found && (!list || (list === 'any' ? about !== undefined : about === list))
      ? { found, weight, unheeded }
      : [];
  });
  const [best] = fits.sort(
    (a, b) => b.weight - a.weight || Number(mayTellBoth(a.found)) - Number(mayTellBoth(b.found)),
  );
  if (!best) return null;
  const { found, weight, unheeded } = best;
  return { ...found, weight, unheeded, isClear: weight - (isOnlyThere(read) ? FOR.name : 0) >= FOR.noun };
}
