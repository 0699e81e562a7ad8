import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { readRouteTripId, readTripStableId, tripRowMatchKeys } from '../records/recordIdentity';
import { collectNestedRouteRows, filterCountableTripRoutes } from './countedRoutes';
import { type GroupedFinanceRows, groupFinanceRows } from './groupedFinanceRows';

/** All expenses and invoices of one truck. The lists of the trips screen hold only the newest ones. */
export interface TruckFinances {
  readonly expenses: GroupedFinanceRows;
  readonly invoices: GroupedFinanceRows;
}

const PACK_TIMEOUT_MS = 30_000;

/**
 * Servers offer the routes of a trip at different addresses, so we take the first one that returns any. Null if no
 * address answered.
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
      // A server that doesn't know the parameter `trip_id` sends the routes of all trips.
      const rows = collectNestedRouteRows(answer).filter((row) => names.includes(readRouteTripId(row).toLowerCase()));
      if (rows.length > 0) return filterCountableTripRoutes(rows);
      hasAnswer = true;
    } catch (error) {
      if (isLikelyOfflineError(error)) return null;
    }
  }
  return hasAnswer ? [] : null;
}

/** Loads the server's summary of a trip; null if that failed. */
export async function fetchWorkspacePack(token: string, tripId: string): Promise<JsonRecord | null> {
  const options = { timeoutMs: PACK_TIMEOUT_MS, priority: false };
  const pack = await fetchAuthedResource(apiPath`/trips/${tripId}/workspace`, token, options).catch(() => null);
  return isJsonRecord(pack) ? pack : null;
}

/** Throws an error whose message is written for the user. */
export async function fetchTruckFinances(token: string, truckId: string): Promise<TruckFinances> {
  if (!truckId) throw new Error("This trip has no truck, so we can't load its expenses and invoices.");
  try {
    const [expenses, invoices] = await Promise.all([
      fetchAuthedResource(apiPath`/expenses/trucks/${truckId}`, token),
      fetchAuthedResource(apiPath`/invoices/trucks/${truckId}`, token),
    ]);
    return {
      expenses: groupFinanceRows(normalizeApiListResponse(expenses)),
      invoices: groupFinanceRows(normalizeApiListResponse(invoices)),
    };
  } catch (error) {
    throw new Error(parseApiError(error, "Couldn't load the expenses and invoices."));
  }
}
