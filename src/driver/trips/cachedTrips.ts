import { loadSavedRecord, readSavedAt, saveRecord } from '@/core/caches/savedRecord';
import { readTokenUserId } from '@/core/requests/storedDraft';

import { type DriverTripRow, readDriverTrips } from './tripRows';

interface KeptTrips {
  readonly trips: readonly DriverTripRow[];
  readonly readAt: number;
}

/** Each driver who uses the phone has a separate copy. */
const place = (token: string) => `harbo.driver.trips.v1:${readTokenUserId(token)}`;

/** Saves the server's latest list of the driver's trips, to show it when there is no connection. */
export function saveCachedTrips(token: string, reply: unknown): Promise<void> {
  return saveRecord(place(token), Date.now(), { trips: reply });
}

export async function loadCachedTrips(token: string): Promise<KeptTrips | null> {
  const record = await loadSavedRecord(place(token));
  return record && { trips: readDriverTrips(record.trips), readAt: readSavedAt(record) };
}
