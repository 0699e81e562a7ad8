import { loadSavedRecord, savedAtOf, saveRecord } from '@/core/caches/savedRecord';
import { ownerOf } from '@/core/requests/storedDraft';

import { type DriverTripRow, readDriverTrips } from './tripRows';

interface KeptTrips {
  readonly trips: readonly DriverTripRow[];
  readonly readAt: number;
}

/** Of each driver who uses the phone. */
const place = (token: string) => `harbo.driver.trips.v1:${ownerOf(token)}`;

/** The driver's trips as the server wrote them last, for the next time without a line. */
export function keepTrips(token: string, reply: unknown): Promise<void> {
  return saveRecord(place(token), Date.now(), { trips: reply });
}

export async function loadKeptTrips(token: string): Promise<KeptTrips | null> {
  const record = await loadSavedRecord(place(token));
  return record && { trips: readDriverTrips(record.trips), readAt: savedAtOf(record) };
}
