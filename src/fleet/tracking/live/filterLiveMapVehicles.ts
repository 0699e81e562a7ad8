import { memoizeByObject } from '@/core/json/memoizeByObject';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import { type FleetMotion, liveFleetMotion } from '@/records/gps/freshness';

import { compactPlate, type FleetSearchHint, vehicleMatchesFleetSearch } from './fleetScope';
import type { LiveMapVehicle } from './liveMapVehicle';

export interface LiveMapFilter {
  readonly search: string;
  readonly motion: FleetMotion | '';
}

const byName = memoizeByObject((vehicles: readonly LiveMapVehicle[]): readonly LiveMapVehicle[] =>
  [...vehicles].sort((a, b) => compareIgnoringCase(a.name, b.name)),
);

export function filterLiveMapVehicles(
  vehicles: readonly LiveMapVehicle[],
  hints: ReadonlyMap<string, FleetSearchHint>,
  { search, motion }: LiveMapFilter,
  nowMs: number,
): readonly LiveMapVehicle[] {
  const sorted = byName(vehicles);
  if (search.trim() === '' && motion === '') return sorted;
  return sorted.filter(
    (vehicle) =>
      vehicleMatchesFleetSearch(
        vehicle.name,
        vehicle.locationLabel ?? '',
        search,
        hints.get(compactPlate(vehicle.name)),
      ) &&
      (motion === '' || liveFleetMotion(vehicle, nowMs) === motion),
  );
}
