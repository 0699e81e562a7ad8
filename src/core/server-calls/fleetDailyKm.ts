import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { buildListQuery } from './listCalls';

const TIMEOUT_MS = 180_000;

/** How far the trucks drove on a day. With `live`, the server asks the GPS provider instead of using saved data. */
export async function fetchFleetDailyKm(
  token: string,
  date = '',
  { live = false }: { readonly live?: boolean } = {},
): Promise<JsonRecord> {
  const query = buildListQuery({ date, live: live ? 1 : '' });
  const options = { timeoutMs: TIMEOUT_MS, priority: true };
  const report = await fetchAuthedResource(`/tracking/fleet-daily-km${query && `?${query}`}`, token, options);
  return isJsonRecord(report) ? report : {};
}
