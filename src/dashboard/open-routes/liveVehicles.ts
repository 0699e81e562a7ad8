import { memoizeByObject } from '@/core/json/memoizeByObject';
import { compareTexts } from '@/core/text/compareTexts';
import { formatWialonOnlineOfflineSuffix } from '@/records/gps/liveLabels';
import { formatGpsPairFromLiveVehicle } from '@/records/gps/liveLocation';
import type { LiveVehicle } from '@/records/gps/liveVehicle';
import { levenshtein } from '@/records/matching/editDistance';
import { normTruckPlate } from '@/records/trucks/plates';

interface Candidate {
  readonly vehicle: LiveVehicle;
  readonly plate: string;
}

interface Fleet {
  readonly candidates: readonly Candidate[];
  /** Cached by registration, because many routes share a truck. */
  readonly found: Map<string, readonly LiveVehicle[]>;
}

const UNAVAILABLE = 'Tracking unavailable';
const WHOLE_PLATE = 7;
const MOST_EDITS = 2;

/** The place name from the tracking provider, or else the coordinates. Other lists show the two separately. */
export function formatLiveLocationFromVehicle(vehicle: LiveVehicle): string {
  return vehicle.locationLabel?.trim() || formatGpsPairFromLiveVehicle(vehicle);
}

/** The tracking provider. Of several trackers in a truck, we show one for each provider. */
export function liveProviderBucket({ provider_name = '', tracking_provider_profile_id = '' }: LiveVehicle): string {
  const name = provider_name.trim().toLowerCase();
  if (name.includes('navirec')) return 'navirec';
  if (/wialon|tramigo/.test(name)) return 'wialon';
  return tracking_provider_profile_id.trim() || name || 'gps';
}

export function liveProviderTitle(vehicle: LiveVehicle): string {
  const bucket = liveProviderBucket(vehicle);
  if (bucket === 'navirec') return 'Navirec';
  return bucket === 'wialon' ? UNAVAILABLE : vehicle.provider_name?.trim() || 'GPS';
}

const fleetOf = memoizeByObject((vehicles: readonly LiveVehicle[]): Fleet => {
  const candidates = vehicles.map((vehicle) => ({ vehicle, plate: normTruckPlate(vehicle.name) }));
  return {
    candidates: candidates.filter(({ plate, vehicle }) => plate && formatLiveLocationFromVehicle(vehicle)),
    found: new Map(),
  };
});

/** The live positions of one truck, Navirec first. */
export function pickLiveVehiclesForTruck(plate: string, vehicles: readonly LiveVehicle[]): readonly LiveVehicle[] {
  const wanted = normTruckPlate(plate);
  if (!wanted) return [];
  const { candidates, found } = fleetOf(vehicles);
  const before = found.get(wanted);
  if (before) return before;
  const plain = candidates.filter((candidate) => candidate.plate.includes(wanted) || wanted.includes(candidate.plate));
  const picked = onePerProvider(plain.length > 0 ? plain : findMisspelt(wanted, candidates));
  found.set(wanted, picked);
  return picked;
}

/** The closest match for a misspelt registration. Nothing if two are equally close. */
function findMisspelt(wanted: string, candidates: readonly Candidate[]): readonly Candidate[] {
  if (wanted.length < WHOLE_PLATE) return [];
  // Two typing errors leave one of three pieces intact. Checking that first is much faster.
  const pieces = [wanted.slice(0, 3), wanted.slice(3, 5), wanted.slice(5)];
  const near = candidates
    .filter(({ plate }) => plate.length >= WHOLE_PLATE && pieces.some((piece) => plate.includes(piece)))
    .map((candidate) => ({ candidate, edits: levenshtein(wanted, candidate.plate, MOST_EDITS) }))
    .filter(({ edits }) => edits <= MOST_EDITS)
    .sort((a, b) => a.edits - b.edits);
  const [first, second] = near;
  return first && (!second || first.edits < second.edits) ? [first.candidate] : [];
}

function onePerProvider(candidates: readonly Candidate[]): readonly LiveVehicle[] {
  const byProvider = new Map<string, LiveVehicle>();
  for (const { vehicle } of candidates) {
    const bucket = liveProviderBucket(vehicle);
    if (!byProvider.has(bucket)) byProvider.set(bucket, vehicle);
  }
  const isOther = (vehicle: LiveVehicle) => Number(liveProviderBucket(vehicle) !== 'navirec');
  return [...byProvider.values()].sort(
    (a, b) => isOther(a) - isOther(b) || compareTexts(liveProviderTitle(a), liveProviderTitle(b)),
  );
}

/** For example "Live (Navirec): Morogoro · Online". */
export function formatLiveGpsLine(vehicle: LiveVehicle, nowMs: number): string {
  const place = formatLiveLocationFromVehicle(vehicle);
  if (place === '' || place === UNAVAILABLE) return place;
  return `Live (${liveProviderTitle(vehicle)}): ${place} · ${formatWialonOnlineOfflineSuffix(vehicle, nowMs)}`;
}
