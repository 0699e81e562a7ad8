/*
 * Sorts the fleet by name and keeps the vehicles that fit both the search and the chosen motion;
 * an empty search or motion lets every vehicle through.
 */
import { oncePer } from '@/core/json/oncePer';
import { compareLetters } from '@/core/text/compareTexts';
import { type FleetMotion, liveFleetMotion } from '@/records/gps/freshness';

import { compactPlate, type FleetSearchHint, vehicleMatchesFleetSearch } from './fleetScope';
import type { FleetVehicle } from './fleetVehicle';

export interface FleetFilter {
  readonly search: string;
  readonly motion: FleetMotion | '';
}

/**
 * Sorts a copy, because `sort` reorders the array itself and this one belongs to the caller.
 */
const byName = oncePer((vehicles: readonly FleetVehicle[]): readonly FleetVehicle[] =>
  [...vehicles].sort((a, b) => compareLetters(a.name, b.name)),
);

export function shownVehicles(
  vehicles: readonly FleetVehicle[],
  hints: ReadonlyMap<string, FleetSearchHint>,
  { search, motion }: FleetFilter,
  nowMs: number,
): readonly FleetVehicle[] {
  const sorted = byName(vehicles);
  if (search.trim() === '' && motion === '') return sorted;
  // Hints are keyed by compact plate, so "T 111 AAA" must be looked up as "t111aaa".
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
