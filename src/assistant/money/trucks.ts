import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatTypoAlert, matchTruckByPlate, truckRowPlate } from '@/records/trucks/plateMatch';

/** The truck that a draft is about. It is known once it has an id. */
export type TruckChoice = {
  /** As typed. */
  readonly truckQuery?: string;
  /** As typed, then the truck's plate. */
  readonly truckLabel?: string;
  readonly truckId?: string;
  /** Of trucks that may be meant, in the order in which they were proposed. */
  readonly nearPlates?: readonly string[];
};

export function typedTruck(plate: string): TruckChoice {
  return { truckQuery: plate, truckLabel: plate, truckId: undefined, nearPlates: undefined };
}

/** "2" takes the second of the plates that were proposed. */
export function chosenNearPlate({ nearPlates = [] }: TruckChoice, words: string): TruckChoice | null {
  const plate = /^\d$/.test(words.trim()) ? nearPlates[Number(words) - 1] : undefined;
  return plate === undefined ? null : typedTruck(plate);
}

export type FoundTruck<Truck extends JsonRecord> =
  | { readonly truck: Truck; readonly choice: TruckChoice }
  /** Only trucks that are like it: the alert asks which one. */
  | { readonly truck: null; readonly choice: TruckChoice; readonly alert: string; readonly isNear: boolean };

/** Only an exact plate is taken without asking. */
export function findTruck<Truck extends JsonRecord>(
  trucks: readonly Truck[],
  { truckQuery = '' }: TruckChoice,
  reasonOf: (plate: string) => string = () => 'labda herufi moja imekosewa',
): FoundTruck<Truck> {
  const { truck, exact, suggestions } = matchTruckByPlate(trucks, truckQuery);
  if (truck && exact) {
    const truckLabel = truckRowPlate(truck);
    return { truck, choice: { truckQuery, truckLabel, truckId: fieldText(truck.id), nearPlates: undefined } };
  }
  const [first, ...others] = suggestions;
  const proposed = truck && first ? [{ ...first, reason: reasonOf(first.plate) }, ...others] : suggestions;
  return {
    truck: null,
    choice: { truckQuery, truckLabel: truckQuery, nearPlates: truck ? proposed.map(({ plate }) => plate) : undefined },
    alert: formatTypoAlert(truckQuery, proposed),
    isNear: truck !== null,
  };
}
