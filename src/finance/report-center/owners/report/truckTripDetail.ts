/*
 * Loads the trips, invoices and expenses of one truck and bundles those of a period. The four
 * lists are requested at the same time without dates, and the period is applied when the bundle is
 * built. A list that fails to load counts as empty and is named in the result, so the caller has
 * to look at those names before presenting the totals as complete.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { buildTruckDateRangeExportBundle, type TruckDateRangeExportBundle } from '@/reports/trucks/truckPeriod';

export interface OwnerTruckTripDetail {
  readonly truckId: string;
  readonly truckReg: string;
  readonly bundle: TruckDateRangeExportBundle;
  /** Names of the lists that failed to load, and are therefore missing from the totals. */
  readonly missing: readonly string[];
}

export async function fetchOwnerTruckTripDetail(
  token: string,
  truckId: string,
  truckReg: string,
  { from, to }: OwnerQueryDates,
): Promise<OwnerTruckTripDetail> {
  const missing: string[] = [];
  // Catches the failure of its own request, so that Promise.all doesn't reject and discard the
  // lists that did load.
  const read = async (address: string, what: string): Promise<readonly JsonRecord[]> => {
    try {
      return normalizeApiListResponse(await fetchAuthedResource(address, token));
    } catch {
      missing.push(what);
      return [];
    }
  };
  const [trips, invoices, expenses, indirectExpenses] = await Promise.all([
    read(`${apiPath`/trips/trucks/${truckId}`}?include_routes=false`, 'trips'),
    read(apiPath`/invoices/trucks/${truckId}`, 'invoices'),
    read(apiPath`/expenses/trucks/${truckId}`, 'route expenses'),
    read(apiPath`/monthly-expenses/trucks/${truckId}`, 'monthly expenses'),
  ]);
  // No transactions are requested here, so the bundle gets an empty list of them.
  const records = { trips, invoices, expenses, indirectExpenses, transactions: [] };
  return {
    truckId,
    truckReg,
    bundle: buildTruckDateRangeExportBundle({ fromYmd: from, toYmd: to, ...records }),
    missing,
  };
}
