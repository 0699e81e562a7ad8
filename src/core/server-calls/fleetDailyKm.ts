import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { listQuery } from './listCalls';

const TIMEOUT_MS = 180_000;

/** What the trucks drove on a day: from the saved snapshot, or asked anew of the GPS provider. */
export async function fetchFleetDailyKm(
  token: string,
  date = '',
  { live = false }: { readonly live?: boolean } = {},
): Promise<JsonRecord> {
  const query = listQuery({ date, live: live ? 1 : '' });
  const options = { timeoutMs: TIMEOUT_MS, priority: true };
  const report = await fetchAuthedResource(`/tracking/fleet-daily-km${query && `?${query}`}`, token, options);
  return isJsonRecord(report) ? report : {};
}
