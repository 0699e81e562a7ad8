import { fetchAuthedResource } from '@/core/http/authedCalls';
import { toArray } from '@/core/http/envelope';
import { buildRouteRowById } from '@/records/routes/mergeRoutes';
import { isPersonalTruckOwnerRow, mergePersonalTruckOwnerRows } from '@/records/trucks/truckOwner';
import type { Row } from '@/resource-list/contract/row';

type FetchRows = (path: string, timeoutMs?: number) => Promise<readonly Row[]>;

export interface ReferenceSource {
  /** Completes the message "Couldn't load …". */
  readonly label: string;
  /** Cache key of the list. The module with the same path shares the cache. */
  readonly cacheKey?: string;
  /** `showFirst` shows the first part while the rest is loading. */
  fetch(fetchRows: FetchRows, showFirst: (rows: readonly Row[]) => void): Promise<readonly Row[]>;
}

const OWNERS_TIMEOUT_MS = 12_000;
const TRIPS_TIMEOUT_MS = 120_000;

/** All reference lists. To add one, just add an entry here. */
export const REFERENCE_SOURCES = {
  suppliers: listAt('/suppliers', 'suppliers'),
  customers: listAt('/customers', 'customers'),
  bankAccounts: listAt('/bank-accounts', 'bank accounts'),
  registrationNames: listAt('/registration-names', 'registration names'),
  expenseTypes: listAt('/expense-types', 'expense types'),
  trucks: listAt('/trucks', 'trucks'),
  trailers: listAt('/trailers', 'trailers'),
  brands: listAt('/brands', 'brands'),
  trackingProfiles: listAt('/settings/tracking/profiles/options', 'GPS suppliers'),
  truckOwners: { label: 'truck owners', cacheKey: '/trucks/owners/all', fetch: fetchTruckOwners },
  roles: listAt('/roles', 'roles'),
  trips: { label: 'trips', fetch: (fetchRows) => fetchRows('/trips', TRIPS_TIMEOUT_MS) },
  routes: {
    label: 'routes',
    async fetch(fetchRows, showFirst) {
      const tracked = await fetchRows('/tracking').catch(() => []);
      if (tracked.length > 0) showFirst(tracked);
      const routes = await fetchRows('/routes');
      return [...buildRouteRowById([...tracked, ...routes]).values()];
    },
  },
} satisfies Readonly<Record<string, ReferenceSource>>;

export type ReferenceName = keyof typeof REFERENCE_SOURCES;

/** The server address of the list, which tells which writes make it outdated. */
export function referenceListPath(name: ReferenceName): string {
  const { cacheKey }: ReferenceSource = REFERENCE_SOURCES[name];
  return cacheKey ?? `/${name}`;
}

export function createRowFetcher(token: string, priority: boolean): FetchRows {
  return async (path, timeoutMs) => toArray(await fetchAuthedResource(path, token, { priority, timeoutMs }));
}

function listAt(path: string, label: string): ReferenceSource {
  return { label, cacheKey: path, fetch: (fetchRows) => fetchRows(path) };
}

/** Older servers list truck owners only in reports, or among all users. */
async function fetchTruckOwners(fetchRows: FetchRows): Promise<readonly Row[]> {
  const [listed, reported] = await Promise.allSettled([
    fetchRows('/trucks/owners/all?status=active', OWNERS_TIMEOUT_MS),
    fetchRows('/reports/truck-owners?status=active', OWNERS_TIMEOUT_MS),
  ]);
  const owners = mergePersonalTruckOwnerRows(
    listed.status === 'fulfilled' ? listed.value : [],
    reported.status === 'fulfilled' ? reported.value.filter((user) => isPersonalTruckOwnerRow(user)) : [],
  );
  if (owners.length > 0) return owners;
  const users = (await fetchRows('/users', OWNERS_TIMEOUT_MS)).filter((user) => isPersonalTruckOwnerRow(user));
  // If the owners' own list failed, finding none elsewhere doesn't mean that there are none.
  if (users.length === 0 && listed.status === 'rejected') throw listed.reason;
  return users;
}
