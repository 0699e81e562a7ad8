import { runInSlices } from '@/core/actions/runInSlices';
import { fetchAuthedResource, type GetOptions } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { type LiveVehicle, parseLiveFleetPayload } from '@/records/gps/liveVehicle';
import { isSupplierOrderPayable } from '@/records/orders/stockOrders';
import { keepCurrentDocumentsOnly, readTruckDocument } from '@/records/trucks/truckDocument';

import type { Period } from '../../language/periodRanges';
import { groupExpensesByRoute, type RouteGroups } from '../trip-costs/routeGroups';
import { readTripCost, type TripCost } from '../trip-costs/tripCost';
import { createCachedLoader } from './createCachedLoader';
import { normPlate } from './plates';
import { isOpenRoute, readRouteFacts } from './routeFacts';

type Rows = readonly JsonRecord[];

const MINUTE_MS = 60_000;
const SLOW: GetOptions = { timeoutMs: 90_000, priority: true };
const ROWS_AT_ONCE = 50;

export async function loadApiRows(
  path: string,
  token: string,
  options: GetOptions = { priority: true },
): Promise<Rows> {
  return normalizeApiListResponse(await fetchAuthedResource(path, token, options));
}

/** Loads open routes with the positions that staff have posted. */
export function loadRoutesWithPositions(token: string): Promise<Rows> {
  return loadApiRows('/reports/tracking?filter=open_routes', token).catch(() => loadApiRows('/tracking', token));
}

/** Reads thousands of rows in slices, so that the app still responds to taps. */
function readEach<Row>(rows: Rows, readRow: (row: JsonRecord) => Row): Promise<readonly Row[]> {
  return runInSlices(
    (function* () {
      const read: Row[] = [];
      for (const row of rows) {
        read.push(readRow(row));
        if (read.length % ROWS_AT_ONCE === 0) yield;
      }
      return read;
    })(),
  );
}

export const loadOpenRoutes = createCachedLoader(['/tracking', '/routes'], MINUTE_MS, async (token) => {
  const rows = await loadApiRows('/tracking?filter=open_routes', token, SLOW).catch(() =>
    loadApiRows('/routes', token, SLOW),
  );
  return (await readEach(rows, readRouteFacts)).filter(isOpenRoute);
});

export const loadAllRoutes = createCachedLoader(['/routes'], 5 * MINUTE_MS, async (token) =>
  readEach(await loadApiRows('/routes', token, SLOW), readRouteFacts),
);

/** A vehicle with live GPS data. `plate` is its name in the normal form of plates. */
export interface FleetVehicle extends LiveVehicle {
  readonly plate: string;
}

const LIVE = '/tracking/vehicles/live';

/** Asks for place names, too, which take the server longer. If that fails, loads the vehicles without them. */
export const loadLive = createCachedLoader([LIVE], MINUTE_MS, async (token): Promise<readonly FleetVehicle[]> => {
  const named = fetchAuthedResource(`${LIVE}?names=1`, token, { timeoutMs: 45_000, priority: true });
  const reply = await named.catch(() => fetchAuthedResource(LIVE, token, { priority: true }));
  return parseLiveFleetPayload(reply).vehicles.map((vehicle) => ({ ...vehicle, plate: normPlate(vehicle.name) }));
});

/** Loads the cost records of a period, or all of them. */
export function loadCostRows(token: string, { from = '', to = '' }: Partial<Period> = {}): Promise<Rows> {
  const days = [from && `&from=${from}`, to && `&to=${to}`].join('');
  return loadApiRows(`/reports/expenses?mode=expense_type_export${days}`, token, SLOW);
}

async function readCosts(token: string, days: Partial<Period>): Promise<readonly TripCost[]> {
  return readEach(await loadCostRows(token, days), readTripCost);
}

export interface RecentCosts {
  readonly costs: readonly TripCost[];
  readonly groups: RouteGroups;
}

/** Loads the costs since a date. */
export const loadRecentExpenses = createCachedLoader(
  ['/reports/expenses'],
  5 * MINUTE_MS,
  async (token, from): Promise<RecentCosts> => {
    const costs = await readCosts(token, { from });
    return { costs, groups: await groupExpensesByRoute(costs) };
  },
);

export function loadCostsForPeriod(token: string, from: string, to = from): Promise<readonly TripCost[]> {
  return readCosts(token, { from, to });
}

/** Loads the current documents of trucks or trailers. Documents that have been renewed are left out. */
const papersAt = (path: string) =>
  createCachedLoader([path], 5 * MINUTE_MS, async (token) => {
    const rows = await loadApiRows(path, token, { timeoutMs: 60_000, priority: true });
    return keepCurrentDocumentsOnly(await readEach(rows, readTruckDocument));
  });

export const loadAllTruckDocuments = papersAt('/trucks/documents');
export const loadAllTrailerDocuments = papersAt('/trailers/documents');

export const loadUnpaidInvoices = createCachedLoader(['/invoices/unpaid'], 2 * MINUTE_MS, (token) =>
  fetchCompleteList(token, '/invoices/unpaid', SLOW),
);

export const loadStockOrders = createCachedLoader(['/stock-orders'], 2 * MINUTE_MS, (token) =>
  fetchCompleteList(token, '/stock-orders?summary=1', { timeoutMs: 120_000, priority: true }),
);

/** Includes the ordered items, which take the server longer. */
export const loadOrdersWithItems = createCachedLoader(['/stock-orders'], 2 * MINUTE_MS, (token) =>
  loadApiRows('/stock-orders', token, { timeoutMs: 120_000, priority: true }),
);

export async function loadUnpaidOrders(token: string): Promise<Rows> {
  return (await loadStockOrders(token)).filter(isSupplierOrderPayable);
}

export const loadInvoicePayments = createCachedLoader(
  ['/transactions', '/revenues/invoice-payments'],
  MINUTE_MS,
  (token) => loadApiRows('/revenues/invoice-payments', token, SLOW),
);
