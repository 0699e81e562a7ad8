import { saidTogether } from './askedTogether';
import type { Meaning } from './meanings';
import { isPlace } from './placeRoles';
import { isMeasure, type Step } from './talkBefore';

export const ALL_OF_THEIRS = /\b(?:[zy]a(?:o|ke)\s+[zy]ote|all (?:of )?(?:their|his|her|its))\b/i;
const ONE_OF_THEM: readonly Meaning[] = ['last', 'most', 'least', 'longest', 'when'];

/** "Zao zote ambazo hazijalipwa" below one order of today: of whoever was named, on whatever day. */
export const allOfTheirs: Step = (talk) => {
  const { read, was, saidBefore, isNamed } = talk;
  const isOfSomebody = was.names.length + was.plates.length > 0;
  if (!ALL_OF_THEIRS.test(read.words) || !isOfSomebody || isNamed || read.periods.length > 0) return undefined;
  const kept = saidBefore.filter((said) => !ONE_OF_THEM.includes(said));
  return { ...read, ...was, numbers: [], pointsBack: false, says: saidTogether({ ...talk, saidBefore: kept }) };
};

const OF_TRIP: readonly Meaning[] = ['thisTrip', 'tripBefore', 'underWay', 'trips'];

/** "Na safari iliyopita?" below what this one has cost: what that one did. */
export const theTripBefore: Step = ({ read, was, saidBefore, isNamed }) => {
  const isOnlyThat = read.says.has('tripBefore') && [...read.says].every((said) => OF_TRIP.includes(said));
  if (!isOnlyThat || isNamed || was.plates.length === 0 || !saidBefore.some(isMeasure)) return undefined;
  const kept = saidBefore.filter((said) => !OF_TRIP.includes(said));
  // That one may have begun elsewhere.
  const names = was.names.filter(({ meant }) => !meant.some(({ kind }) => isPlace(kind)));
  return { ...read, ...was, names, says: new Set([...kept, 'tripBefore']) };
};
