import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import {
  CHOOSES,
  type FollowUp,
  isMeasure,
  NO_SUBJECT,
  PLACES_AND_JOBS,
  type Step,
} from '@/assistant/requests/talkBefore';
import { saidTogether } from './askedTogether';

export const ALL_OF_THEIRS = /\b(?:[zyl]a(?:o|ke)\s+[zyl]ote|all (?:of )?(?:their|his|her|its))\b/i;
const ONE_OF_THEM: readonly Meaning[] = ['last', 'most', 'least', 'longest', 'when'];

/** "Invoice zake", "their unpaid orders": one trip, invoice or order has none of its own, but whoever was spoken of has. */
const SEVERAL_OF_THEIRS =
  /\b(?:invoices?|ankara|oda|orders?)\s+z(?:ake|ao)\b|\b(?:its|their|his|her)\s+(?:\p{L}+\s+){0,2}(?:invoices|orders)\b/iu;
export const asksSeveralOfTheirs = ({ words }: ReadRequest) => SEVERAL_OF_THEIRS.test(words);

/** Where somebody or a truck was named, a town or a thing beside them only chose among what is theirs. */
function onlyParties({ names, plates }: FollowUp['was']): FollowUp['was']['names'] {
  const parties = names.filter(({ meant }) => !meant.some(({ kind }) => PLACES_AND_JOBS.includes(kind)));
  return parties.length + plates.length > 0 ? parties : names;
}

/** "Zao zote ambazo hazijalipwa" below one order of today, or of one town: of whoever was named, whenever and wherever. */
export const allOfTheirs: Step = (talk) => {
  const { read, was, asked, subject, saidBefore, isNamed } = talk;
  const isOfSomebody = was.names.length + was.plates.length > 0;
  if (!ALL_OF_THEIRS.test(read.words) || !isOfSomebody || isNamed) return undefined;
  const kept = saidBefore.filter((said) => !ONE_OF_THEM.includes(said));
  const theirs = { ...read, ...was, names: onlyParties(was), numbers: [], pointsBack: false };
  // "Invoice zake zote" below what a truck has earned says itself of what.
  const isOfOwn = subject.some((said) => !CHOOSES.includes(said)) && findAnswer({ ...theirs, says: new Set(asked) });
  return { ...theirs, says: isOfOwn ? new Set(asked) : saidTogether({ ...talk, saidBefore: kept }) };
};

const OF_TRIP: readonly Meaning[] = ['thisTrip', 'tripBefore', 'underWay', 'trips'];

/** How much of an invoice, or a cost, is still to pay. */
const OF_BILL: readonly Meaning[] = ['paid', 'unpaid', 'took', 'owed', 'debt', 'balance', ...NO_SUBJECT];

/** "Na safari iliyopita?" below what this one has cost, or its invoice: what that one did, and how much of it is open. */
export const theTripBefore: Step = ({ read, was, saidBefore, isNamed }) => {
  const others = [...read.says].filter((said) => !OF_TRIP.includes(said));
  const isOnlyThat = read.says.has('tripBefore') && others.every((said) => OF_BILL.includes(said));
  const wasOfMoney = saidBefore.some((said) => isMeasure(said) || said === 'invoices');
  const wasOfTruck =
    was.plates.length > 0 || was.names.some(({ meant }) => meant.some(({ kind }) => kind === 'driver'));
  if (!isOnlyThat || isNamed || !wasOfTruck || !wasOfMoney) return undefined;
  const kept = saidBefore.filter((said) => !OF_TRIP.includes(said));
  const says = new Set<Meaning>([...kept, ...others.filter((said) => said !== 'that'), 'tripBefore']);
  // That one may have begun elsewhere.
  return { ...read, ...was, names: onlyParties(was), says };
};
