import { fieldText } from '@/core/json/jsonRecord';
import { normalizeRegSplitTruckRow } from '@/records/expenses/monthly/registrationTrucks';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { normTruckPlate } from '@/records/trucks/plates';
import { loadTruckList } from '@/records/trucks/truckList';
import { readTruckOwnerId } from '@/records/trucks/truckOwner';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';

import type { Turn } from '../../turn/turn';
import type { OwnerFleet } from '../command-frame/commandFrame';

const isSameName = (one: string, other: string) => normalizeAssistantText(one) === normalizeAssistantText(other);

/**
 * The plates of an owner's trucks that share a cost, only those registered under `company` if it's given. If owners
 * share a name, the number of trucks or the exceptions tell who is meant. Null if they don't.
 */
export async function findOwnerTruckPlates(
  { owners, size }: OwnerFleet,
  { leftOut, company }: { readonly leftOut: readonly string[]; readonly company?: string },
  { options }: Turn,
): Promise<readonly string[] | null> {
  const rows = await loadTruckList(options.token ?? '');
  const out = leftOut.map(normTruckPlate);
  const fleets = owners.map(({ row }) =>
    rows
      .filter((truck) => readTruckOwnerId(truck) === fieldText(row.id))
      .filter((truck) => !company || isSameName(readTruckRegistrationName(truck), company))
      .map((truck) => normalizeRegSplitTruckRow(truck)),
  );
  const isOut = ({ plate }: { readonly plate: string }) => out.includes(normTruckPlate(plate));
  const isMeant = (trucks: (typeof fleets)[number]) =>
    size ? trucks.length === size : owners.length === 1 || trucks.some(isOut);
  const [fleet, another] = fleets.filter(isMeant);
  const plates = fleet?.filter((truck) => truck.isSelectedByDefault && !isOut(truck)).map(({ plate }) => plate) ?? [];
  return another || plates.length === 0 ? null : plates;
}
