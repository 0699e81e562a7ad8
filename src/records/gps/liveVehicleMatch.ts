/*
 * Finds the live vehicle that belongs to a truck by comparing normalised plates. It goes from
 * strict to loose: the same plate, then one plate inside the other, then a few typing mistakes.
 * Vehicles without a plate or a place never take part. Candidates and earlier results are kept
 * together for each list of vehicles.
 */
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { levenshtein } from '../matching/editDistance';
import { normTruckPlate } from '../trucks/plates';
import { formatGpsPairFromLiveVehicle, formatLiveLocationFromVehicle } from './liveLocation';
import type { LiveVehicle } from './liveVehicle';

interface Candidate {
  readonly vehicle: LiveVehicle;
  readonly plate: string;
  readonly preferred: boolean;
}

interface Fleet {
  readonly candidates: readonly Candidate[];
  /** Results by plate, because lists look up the same trucks often. */
  readonly found: Map<string, LiveVehicle | null>;
}

/**
 * Shorter plates, wanted or found, are left out of the search for typing mistakes, where two edits
 * would change too much of them.
 */
const WHOLE_PLATE = 7;
const MOST_EDITS = 2;

const fleetOf = memoizeByObject((vehicles: readonly LiveVehicle[]): Fleet => {
  const candidates = vehicles.map((vehicle) => ({
    vehicle,
    plate: normTruckPlate(vehicle.name),
    preferred: /navirec/i.test(`${vehicle.provider_name ?? ''} ${vehicle.tracking_provider_profile_id ?? ''}`),
  }));
  // Each text contains the empty one, so a vehicle with an empty plate would match any truck in
  // `contains`.
  return { candidates: candidates.filter(({ plate, vehicle }) => plate && isSomewhere(vehicle)), found: new Map() };
});

function isSomewhere(vehicle: LiveVehicle): boolean {
  return (formatLiveLocationFromVehicle(vehicle) || formatGpsPairFromLiveVehicle(vehicle)) !== '';
}

/** The live vehicle of a truck, even if its plate is spelt a little differently. Null if several fit equally. */
export function pickLiveVehicleForTruck(
  plate: string,
  vehicles: readonly LiveVehicle[] | null | undefined,
): LiveVehicle | null {
  const wanted = normTruckPlate(plate);
  if (!wanted || !Array.isArray(vehicles)) return null;
  const { candidates, found } = fleetOf(vehicles);
  // Undefined means not looked up yet; null is a remembered "no match" and is returned as such.
  const before = found.get(wanted);
  if (before !== undefined) return before;
  const vehicle = findVehicle(wanted, candidates);
  found.set(wanted, vehicle);
  return vehicle;
}

function findVehicle(wanted: string, candidates: readonly Candidate[]): LiveVehicle | null {
  const exact = candidates.filter(({ plate }) => plate === wanted);
  const near = exact.length > 0 ? exact : candidates.filter(({ plate }) => contains(plate, wanted));
  // Several matches are no obstacle here: the first preferred one wins, otherwise the first in the
  // list. Only misspelt plates end in null on a tie.
  const sure = near.find(({ preferred }) => preferred) ?? near[0];
  return sure ? sure.vehicle : findMisspelt(wanted, candidates);
}

function contains(a: string, b: string): boolean {
  return a.includes(b) || b.includes(a);
}

function findMisspelt(wanted: string, candidates: readonly Candidate[]): LiveVehicle | null {
  if (wanted.length < WHOLE_PLATE) return null;
  let closest: Candidate[] = [];
  let fewestEdits = MOST_EDITS;
  for (const candidate of candidates) {
    const { plate } = candidate;
    // Each edit changes the length by one at most, so a greater difference in length already rules
    // the plate out.
    if (plate.length < WHOLE_PLATE || Math.abs(plate.length - wanted.length) > MOST_EDITS) continue;
    const edits = levenshtein(wanted, plate, fewestEdits);
    if (edits > fewestEdits) continue;
    // A closer plate discards the earlier ones and lowers the limit: after a find with 1 edit,
    // those with 2 no longer count.
    if (edits < fewestEdits) closest = [];
    fewestEdits = edits;
    closest.push(candidate);
  }
  // Preference only breaks a tie among the closest; a preferred vehicle with more edits is already
  // gone.
  const preferred = closest.find((candidate) => candidate.preferred);
  if (preferred) return preferred.vehicle;
  return closest.length === 1 ? (closest[0]?.vehicle ?? null) : null;
}
