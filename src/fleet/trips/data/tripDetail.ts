import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { readTripStableId, tripIdOfRoute, tripRowMatchKeys } from '../records/recordIdentity';
import { collectNestedRouteRows, filterCountableTripRoutes } from './countedRoutes';
import { groupMoney, type MoneyRows } from './routeMoney';

/** All expenses and invoices of one truck: the lists of the screen hold only the newest ones. */
export interface TripMoney {
  readonly expenses: MoneyRows;
  readonly invoices: MoneyRows;
}

const PACK_TIMEOUT_MS = 30_000;

/**
 * Servers tell the routes of a trip at different addresses: the first that has any counts. Null when none of
 * them could be reached.
 */
export async function fetchTripRoutes(token: string, trip: JsonRecord): Promise<readonly JsonRecord[] | null> {
  const tripId = readTripStableId(trip);
  const query = encodeURIComponent(tripId);
  const names = ['', ...tripRowMatchKeys(trip)];
  const paths = [
    apiPath`/trips/${tripId}`,
    apiPath`/trips/${tripId}/routes`,
    apiPath`/tracking/trip/${tripId}`,
    apiPath`/routes/trip/${tripId}`,
    apiPath`/trip-routes/${tripId}`,
    `/tracking?trip_id=${query}`,
    `/routes?trip_id=${query}`,
  ];
  let hasAnswer = false;
  for (const path of paths) {
    try {
      const answer = await fetchAuthedResource(path, token);
      // A server that doesn't know the query sends the routes of all trips.
      const rows = collectNestedRouteRows(answer).filter((row) => names.includes(tripIdOfRoute(row).toLowerCase()));
      if (rows.length > 0) return filterCountableTripRoutes(rows);
      hasAnswer = true;
    } catch (error) {
      if (isLikelyOfflineError(error)) return null;
    }
  }
  return hasAnswer ? [] : null;
}

/** What the server has gathered about the trip, or null. */
export async function fetchWorkspacePack(token: string, tripId: string): Promise<JsonRecord | null> {
  const options = { timeoutMs: PACK_TIMEOUT_MS, priority: false };
  const pack = await fetchAuthedResource(apiPath`/trips/${tripId}/workspace`, token, options).catch(() => null);
  return isJsonRecord(pack) ? pack : null;
}

/** Fails with the sentence for the user. */
export async function fetchTruckMoney(token: string, truckId: string): Promise<TripMoney> {
  if (!truckId) throw new Error('This trip names no truck, so its expenses and invoices can’t be looked up.');
  try {
    const [expenses, invoices] = await Promise.all([
      fetchAuthedResource(apiPath`/expenses/trucks/${truckId}`, token),
      fetchAuthedResource(apiPath`/invoices/trucks/${truckId}`, token),
    ]);
    return {
      expenses: groupMoney(normalizeApiListResponse(expenses)),
      invoices: groupMoney(normalizeApiListResponse(invoices)),
    };
  } catch (error) {
    throw new Error(parseApiError(error, 'Failed to load expenses and invoices.'));
  }
}
