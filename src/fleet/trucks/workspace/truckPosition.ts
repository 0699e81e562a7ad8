import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { classifyGpsInstant } from '@/records/gps/freshness';
import { formatLiveLocationFromVehicle, liveGpsIsFresh } from '@/records/gps/liveLocation';
import { parseLiveFleetPayload } from '@/records/gps/liveVehicle';
import { pickLiveVehicleForTruck } from '@/records/gps/liveVehicleMatch';
import { readGpsFixTime } from '@/records/tracking/gpsFixAge';

/** The last known position of a truck. */
export interface TruckGpsFix {
  readonly lat: number;
  readonly lng: number;
  /** Text from the GPS supplier. May be empty. */
  readonly gpsTime: string;
  readonly speedKmh: number | null;
  readonly place: string;
  readonly freshness: 'fresh' | 'last-known';
}

const LIVE_TIMEOUT_MS = 30_000;
const FIX_TIME = fieldList('gps_time', 'received_at');
const PLACE = fieldList('location_label', 'place');

/**
 * If the truck has no position of its own, we look for its plate among the vehicles with live tracking. Null if nothing
 * is known.
 */
export async function loadTruckGpsPosition(token: string, truckId: string, plate: string): Promise<TruckGpsFix | null> {
  const answer = await fetchAuthedResource(apiPath`/trucks/${truckId}/gps-latest`, token);
  const fix = isJsonRecord(answer) && isJsonRecord(answer.latest) ? readFix(answer.latest) : null;
  return fix ?? (plate ? findInLiveFleet(token, plate) : null);
}

function readFix(latest: JsonRecord): TruckGpsFix | null {
  const [lat, lng] = [latest.latitude, latest.longitude].map((value) =>
    typeof value === 'string' && value.trim() ? Number(value) : value,
  );
  if (typeof lat !== 'number' || typeof lng !== 'number' || !Number.isFinite(lat + lng)) return null;
  const gpsTime = firstPresentText(latest, FIX_TIME);
  const isFresh = classifyGpsInstant(readGpsFixTime(gpsTime), Date.now()) === 'fresh';
  const place = firstPresentText(latest, PLACE);
  return { lat, lng, gpsTime, speedKmh: null, place, freshness: isFresh ? 'fresh' : 'last-known' };
}

async function findInLiveFleet(token: string, plate: string): Promise<TruckGpsFix | null> {
  const options = { timeoutMs: LIVE_TIMEOUT_MS, priority: true };
  const fleet = parseLiveFleetPayload(await fetchAuthedResource('/tracking/vehicles/live', token, options));
  const vehicle = pickLiveVehicleForTruck(plate, fleet.vehicles);
  if (vehicle?.latitude === undefined || vehicle.longitude === undefined) return null;
  return {
    lat: vehicle.latitude,
    lng: vehicle.longitude,
    gpsTime: vehicle.lastUpdate ?? '',
    speedKmh: vehicle.speed ?? null,
    place: formatLiveLocationFromVehicle(vehicle),
    freshness: liveGpsIsFresh(vehicle) ? 'fresh' : 'last-known',
  };
}
