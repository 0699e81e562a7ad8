import type { JsonRecord } from '@/core/json/jsonRecord';

import { formatSystemTruckPlate, truckPlatesMatch } from './plates';

/** The truck that pulls the trailer of this plate; none where it is a truck's own plate, or where several pull it. */
export function truckPulling(plate: string, trucks: readonly JsonRecord[]): string | undefined {
  const isTruck = trucks.some((truck) => truckPlatesMatch(truck.registration_number, plate));
  const pulling = trucks.filter(({ trailer_registration_number: trailer }) => truckPlatesMatch(trailer, plate));
  const [only, another] = isTruck || !plate ? [] : pulling;
  return only && !another ? formatSystemTruckPlate(only.registration_number) : undefined;
}
