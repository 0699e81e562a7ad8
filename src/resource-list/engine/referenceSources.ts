import { fetchAuthedResource } from '@/core/http/authedCalls';
import { toArray } from '@/core/http/envelope';
import { buildRouteRowById } from '@/records/routes/mergeRoutes';
import { isPersonalTruckOwnerRow, mergePersonalTruckOwnerRows } from '@/records/trucks/truckOwner';
import type { Row } from '@/resource-list/contract/row';

type Ask = (path: string, timeoutMs?: number) => Promise<readonly Row[]>;

export interface ReferenceSource {
  /** As the sentence calls it that says that it could not be loaded. */
  readonly called: string;
  /** Under which the device keeps the list; the module of the same path shows it too. */
  readonly savedAs?: string;
  /** `showFirst` puts a part on screen while the rest is on its way. */
  fetch(ask: Ask, showFirst: (rows: readonly Row[]) => void): Promise<readonly Row[]>;
}

const OWNERS_TIMEOUT_MS = 12_000;
const TRIPS_TIMEOUT_MS = 120_000;

/** Every reference list there is: a new one is an entry here, and nothing else. */
export const REFERENCE_SOURCES = {
  suppliers: listAt('/suppliers', 'Suppliers'),
  customers: listAt('/customers', 'Customers'),
  bankAccounts: listAt('/bank-accounts', 'Bank accounts'),
  registrationNames: listAt('/registration-names', 'Registration names'),
  expenseTypes: listAt('/expense-types', 'Expense types'),
  trucks: listAt('/trucks', 'Trucks'),
  trailers: listAt('/trailers', 'Trailers'),
  brands: listAt('/brands', 'Brands'),
  trackingProfiles: listAt('/settings/tracking/profiles/options', 'GPS suppliers'),
  truckOwners: { called: 'Truck owners', savedAs: '/trucks/owners/all', fetch: fetchTruckOwners },
  roles: listAt('/roles', 'Roles'),
  trips: { called: 'Trips', fetch: (ask) => ask('/trips', TRIPS_TIMEOUT_MS) },
  routes: {
    called: 'Routes',
    async fetch(ask, showFirst) {
      const tracked = await ask('/tracking').catch(() => []);
      if (tracked.length > 0) showFirst(tracked);
      const routes = await ask('/routes');
      return [...buildRouteRowById([...tracked, ...routes]).values()];
    },
  },
} satisfies Readonly<Record<string, ReferenceSource>>;

export type ReferenceName = keyof typeof REFERENCE_SOURCES;

/** What the server is asked for: it tells which writes concern the list. */
export function referenceAddress(name: ReferenceName): string {
  const { savedAs }: ReferenceSource = REFERENCE_SOURCES[name];
  return savedAs ?? `/${name}`;
}

export function asker(token: string, priority: boolean): Ask {
  return async (path, timeoutMs) => toArray(await fetchAuthedResource(path, token, { priority, timeoutMs }));
}

function listAt(path: string, called: string): ReferenceSource {
  return { called, savedAs: path, fetch: (ask) => ask(path) };
}

/** Older servers know the owners only from their reports, or among all users. */
async function fetchTruckOwners(ask: Ask): Promise<readonly Row[]> {
  const [listed, reported] = await Promise.allSettled([
    ask('/trucks/owners/all?status=active', OWNERS_TIMEOUT_MS),
    ask('/reports/truck-owners?status=active', OWNERS_TIMEOUT_MS),
  ]);
  const owners = mergePersonalTruckOwnerRows(
    listed.status === 'fulfilled' ? listed.value : [],
    reported.status === 'fulfilled' ? reported.value.filter((user) => isPersonalTruckOwnerRow(user)) : [],
  );
  if (owners.length > 0) return owners;
  const users = (await ask('/users', OWNERS_TIMEOUT_MS)).filter((user) => isPersonalTruckOwnerRow(user));
  // That nobody is found elsewhere says nothing about a list that couldn't be had.
  if (users.length === 0 && listed.status === 'rejected') throw listed.reason;
  return users;
}
