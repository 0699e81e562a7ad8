import { fieldText } from '@/core/json/jsonRecord';
import { normalizeRegSplitTruckRow } from '@/records/expenses/registrationTrucks';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { readTruckOwnerId } from '@/records/trucks/truckOwner';

import type { Turn } from '../../turn/turn';
import type { NamedRecord } from '../order-frame/recordNames';

/**
 * "Magari yote ya Mariam Shayo isipokuwa T 976 DKF": the plates that share a cost. Of two who are called alike, whoever
 * has the truck that is left out is meant; null where that tells nothing.
 */
export async function trucksOfOwner(
  owners: readonly NamedRecord[],
  leftOut: readonly string[],
  { options }: Turn,
): Promise<readonly string[] | null> {
  const rows = await readTruckList(options.token ?? '');
  const out = leftOut.map(normTruckPlate);
  const fleets = owners.map(({ row }) =>
    rows
      .filter((truck) => readTruckOwnerId(truck) === fieldText(row.id))
      .map((truck) => normalizeRegSplitTruckRow(truck)),
  );
  const isOut = ({ plate }: { readonly plate: string }) => out.includes(normTruckPlate(plate));
  const [fleet, another] = owners.length > 1 ? fleets.filter((trucks) => trucks.some(isOut)) : fleets;
  const plates = fleet?.filter((truck) => truck.isSelectedByDefault && !isOut(truck)).map(({ plate }) => plate) ?? [];
  return another || plates.length === 0 ? null : plates;
}
