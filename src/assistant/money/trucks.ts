import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatTypoAlert, matchTruckByPlate, truckRowPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';

import { platesIn } from '../reading/readReplyPlate';
import { createNameFinder } from './nameFinder';

/** The truck of a draft. It has been found once `truckId` is set. */
export type TruckChoice = {
  /** The plate as typed. */
  readonly truckQuery?: string;
  /** The plate as typed, and later as recorded. */
  readonly truckLabel?: string;
  readonly truckId?: string;
  /** Similar plates, in the order in which they were suggested. */
  readonly nearPlates?: readonly string[];
};

export function buildTruckChoice(plate: string): TruckChoice {
  return { truckQuery: plate, truckLabel: plate, truckId: undefined, nearPlates: undefined };
}

/** The plate that the user has chosen: "2" takes the second suggestion. */
export function readChosenPlate({ nearPlates = [] }: TruckChoice, words: string): TruckChoice | null {
  const said = words.trim();
  // The last letters are enough: "DQC".
  const [ending, another] = /^[a-z]{3}$/i.test(said)
    ? nearPlates.filter((each) => each.endsWith(said.toUpperCase()))
    : [];
  const plate = /^\d$/.test(said)
    ? nearPlates[Number(said) - 1]
    : (nearPlates.find((each) => each === said) ?? (another ? undefined : ending));
  return plate === undefined ? null : buildTruckChoice(plate);
}

/** True if a yes takes the first suggestion. False if we can't tell which truck it would mean. */
export function canConfirmSuggestedPlate({ nearPlates = [], truckQuery = '' }: TruckChoice): boolean {
  if (IS_BEGUN.test(truckQuery) && nearPlates.length > 1) return false;
  const plates = new Set(nearPlates.map((each) => normTruckPlate(platesIn(each)[0] ?? each)));
  return nearPlates.length > 0 && plates.size === nearPlates.length;
}

/** "T 103" is only the beginning of a plate. */
const IS_BEGUN = /^t\s?\d{3}$/i;

const isOfPlate = (truck: JsonRecord, typed: string) => normTruckPlate(truckRowPlate(truck)) === normTruckPlate(typed);

/** Two trucks may have the same plate. Their company and their owner tell them apart. */
const twins = createNameFinder({
  kind: 'lori',
  nameOf: truckRowPlate,
  factsOf: (truck) => [readTruckRegistrationName(truck), readTruckOwnerDisplay(truck)],
  scoreOf: (truck, typed) => (isOfPlate(truck, typed) ? 1 : 0),
  pick: (trucks, typed) => trucks.find((truck) => isOfPlate(truck, typed)) ?? null,
});

export type TruckSearchResult<Truck extends JsonRecord> =
  | { readonly truck: Truck; readonly choice: TruckChoice }
  /** Only similar plates were found. The alert asks which one is meant. */
  | { readonly truck: null; readonly choice: TruckChoice; readonly alert: string; readonly isNear: boolean };

/** Finds a truck by its plate. Similar plates are only suggested. */
export function findTruck<Truck extends JsonRecord>(
  trucks: readonly Truck[],
  { truckQuery = '' }: TruckChoice,
  reasonOf: (plate: string) => string = () => 'labda herufi moja imekosewa',
): TruckSearchResult<Truck> {
  const { truck: like, exact, suggestions } = matchTruckByPlate(trucks, truckQuery);
  const which = exact ? twins.whichOne(trucks, truckQuery) : null;
  if (which) {
    const nearPlates = twins.names(trucks, truckQuery);
    return { truck: null, choice: { truckQuery, truckLabel: truckQuery, nearPlates }, alert: which, isNear: true };
  }
  const named = exact ? null : twins.find(trucks, truckQuery);
  const truck = trucks.find((each) => each === named?.row) ?? like;
  if (truck && (exact || named)) {
    const truckLabel = named?.label ?? truckRowPlate(truck);
    return { truck, choice: { truckQuery, truckLabel, truckId: fieldText(truck.id), nearPlates: undefined } };
  }
  const [first, ...others] = suggestions;
  const begun = trucks
    .map(truckRowPlate)
    .filter((plate) => normTruckPlate(plate).startsWith(normTruckPlate(truckQuery)));
  if (IS_BEGUN.test(truckQuery) && begun.length > 1) {
    const alert = `"${truckQuery}" ni lori gani? Yapo ${begun.length}: ${begun.join(', ')}.`;
    return { truck: null, choice: { truckQuery, truckLabel: truckQuery, nearPlates: begun }, alert, isNear: true };
  }
  const proposed = truck && first ? [{ ...first, reason: reasonOf(first.plate) }, ...others] : suggestions;
  return {
    truck: null,
    choice: { truckQuery, truckLabel: truckQuery, nearPlates: truck ? proposed.map(({ plate }) => plate) : undefined },
    alert: formatTypoAlert(truckQuery, proposed),
    isNear: truck !== null,
  };
}
