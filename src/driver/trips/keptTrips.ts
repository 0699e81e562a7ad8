import { loadSavedRecord, savedAtOf, saveRecord } from '@/core/caches/savedRecord';
import { ownerOf } from '@/core/requests/storedDraft';

import { type DriverTripRow, readDriverTrips } from './tripRows';

interface KeptTrips {
  readonly trips: readonly DriverTripRow[];
  readonly readAt: number;
}

/** Each driver who uses the phone has a separate copy. */
const place = (token: string) => `harbo.driver.trips.v1:${ownerOf(token)}`;

/** Saves the server's latest list of the driver's trips, to show it when there is no connection. */
export function keepTrips(token: string, reply: unknown): Promise<void> {
  return saveRecord(place(token), Date.now(), { trips: reply });
}

export async function loadKeptTrips(token: string): Promise<KeptTrips | null> {
  const record = await loadSavedRecord(place(token));
  return record && { trips: readDriverTrips(record.trips), readAt: savedAtOf(record) };
}
