import type { TripsScreenPayload } from '@/core/caches/screenSnapshots';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, type GetOptions } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts } from '@/core/json/recordFields';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { fetchCompleteList, fetchExpensesListPaged, fetchInvoicesListPaged } from '@/core/server-calls/pagedLists';
import { loadTruckList } from '@/records/trucks/truckList';

import { readRouteTripId, readTripStableId } from '../records/recordIdentity';
import { dedupeRoutes, filterCountableTripRoutes } from './countedRoutes';
import { collectEmbeddedRoutes, routesEmbeddedOnSingleTrip } from './tripRoutes';

type Rows = readonly JsonRecord[];

/** The lists that have loaded so far. A list that couldn't be loaded is missing. */
export interface LoadedTripLists extends Partial<TripsScreenPayload> {
  /** False if the server has more expenses or invoices than we have loaded. */
  readonly expensesComplete?: boolean;
  readonly invoicesComplete?: boolean;
}

type Report = (part: LoadedTripLists) => void;

/** The lists for pickers in forms, with their addresses. */
export const FORM_LIST_PATHS = {
  expenseTypes: '/expense-types?limit=1000',
  suppliers: '/suppliers?limit=500',
  bankAccounts: '/bank-accounts?limit=500',
  invoicePersons: '/registration-names',
  customers: '/customers',
  drivers: '/employees',
  users: '/users',
};
export type FormListName = keyof typeof FORM_LIST_PATHS;
export const FORM_LIST_NAMES: readonly FormListName[] = [
  'expenseTypes',
  'suppliers',
  'bankAccounts',
  'invoicePersons',
  'customers',
  'drivers',
  'users',
];

/** Enough trips to fill a screen. */
const FIRST_TRIPS = 20;
/** The server sends the sums, and an opened trip loads all expenses of its truck. */
const EXPENSE_PAGES = 2;
const DESIGNATION = fieldList('designation_name', 'designation.designation_name', 'designation.name');
const LICENCE = fieldList('license_number');

/** Loads only the first trips. On a slow connection, they arrive long before the whole list. */
export async function fetchFirstTrips(token: string): Promise<LoadedTripLists> {
  const trips = await quietly(readList(token, `/trips?limit=${FIRST_TRIPS}&include_routes=true`));
  return trips ? { trips, routes: filterCountableTripRoutes(collectEmbeddedRoutes(trips)) } : {};
}

/** Loads the lists of the trips screen and reports each as it arrives. Fails only if the trips can't be loaded. */
export async function fetchFullTripsScreenPayload(
  token: string,
  report: Report,
  isNeeded: (list: FormListName) => boolean,
): Promise<void> {
  const trips = await fetchCompleteList(token, '/trips?limit=800&include_routes=true');
  const embedded = collectEmbeddedRoutes(trips);
  // Some servers send routes only in their own list. Until it has loaded, we don't report that there are none.
  report({ trips, ...(embedded.length > 0 && { routes: filterCountableTripRoutes(embedded) }) });
  const routes = await quietly(readList(token, '/routes'));
  // Rows in the list of routes have more details than those inside trips, so they come first.
  if (routes) report({ routes: filterCountableTripRoutes(dedupeRoutes([...routes, ...embedded])) });

  const formLists = async (...names: readonly FormListName[]) =>
    report(await fetchFormLists(token, names.filter(isNeeded)));
  const tripIds = new Set(trips.map(readTripStableId));
  await Promise.all([
    // Positions of trips that aren't in the list are never shown.
    quietly(readList(token, '/tracking')).then(
      (rows) => rows && report({ tracking: rows.filter((row) => tripIds.has(readRouteTripId(row))) }),
    ),
    formLists('expenseTypes', 'suppliers', 'bankAccounts', 'drivers'),
    quietly(loadTruckList(token)).then((trucks) => trucks && report({ trucks })),
  ]);
  await Promise.all([
    quietly(fetchExpensesListPaged(token, { maxPages: EXPENSE_PAGES })).then(
      (read) => read && report({ expenses: read.rows, expensesComplete: read.complete }),
    ),
    quietly(fetchInvoicesListPaged(token)).then(
      (read) => read && report({ invoices: read.rows, invoicesComplete: read.complete }),
    ),
    formLists('users', 'customers', 'invoicePersons'),
  ]);
}

/** Lists that couldn't be loaded are missing from the result. */
export async function fetchFormLists(
  token: string,
  names: readonly FormListName[],
): Promise<Partial<Record<FormListName, Rows>>> {
  const lists = await Promise.all(
    names.map(async (name) => {
      const rows = await quietly(fetchCompleteList(token, FORM_LIST_PATHS[name]));
      return [name, name === 'drivers' ? rows?.filter(isDriver) : rows];
    }),
  );
  return Object.fromEntries(lists.filter(([, rows]) => rows));
}

/** For a search by truck. The truck's trips may be older than those on the screen. */
export async function fetchTripsForTruckLite(token: string, truckId: string): Promise<Rows> {
  const id = truckId.trim();
  if (!id) return [];
  return (await quietly(readList(token, `/trips?${buildListQuery({ truck_id: id, limit: 2000 })}`))) ?? [];
}

export async function fetchTripsForTruck(token: string, truckId: string): Promise<Rows> {
  return truckId.trim() ? ((await quietly(readList(token, apiPath`/trips/trucks/${truckId}`))) ?? []) : [];
}

async function readList(token: string, path: string, options?: GetOptions): Promise<Rows> {
  return normalizeApiListResponse(await fetchAuthedResource(path, token, options));
}

/** Null if the list couldn't be loaded. The screen then shows the other lists without it. */
function quietly<T>(reading: Promise<T>): Promise<T | null> {
  return reading.catch(() => null);
}

function isDriver(employee: JsonRecord): boolean {
  const [licence] = fieldTexts(employee, LICENCE);
  return licence !== '' || /driver/i.test(fieldTexts(employee, DESIGNATION).join(' '));
}

export function tripsSnapshotHasData({ trips, routes, expenses, invoices, customers }: TripsScreenPayload): boolean {
  return [trips, routes, expenses, invoices, customers].some((rows) => rows.length > 0);
}

/** The lists to save on the device. Routes that are already inside their trips aren't saved twice. */
export function buildTripsScreenSnapshot(payload: TripsScreenPayload): TripsScreenPayload {
  const withoutRoutes = new Set(
    payload.trips.filter((trip) => routesEmbeddedOnSingleTrip(trip).length === 0).map(readTripStableId),
  );
  return { ...payload, routes: payload.routes.filter((route) => withoutRoutes.has(readRouteTripId(route))) };
}
