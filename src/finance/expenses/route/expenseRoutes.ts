import type { JsonRecord } from '@/core/json/jsonRecord';
import { enrichRouteRowsWithTruck } from '@/records/routes/truckPlates';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';

interface PlatedRoutes {
  readonly routes: readonly JsonRecord[];
  /** The routes with number plates, even if a route only refers to its truck or trip. */
  readonly plated: readonly JsonRecord[];
}

const platedSlice: ListSlice<PlatedRoutes> = {
  id: 'platedRoutes',
  createInitialState: () => ({ routes: [], plated: [] }),
};

/** The routes on which an expense can be posted. */
export function getExpenseRoutes(list: OpenList): readonly JsonRecord[] {
  const { rows } = readReferenceList(list, 'routes');
  const { routes, plated } = list.read(platedSlice);
  return routes === rows ? plated : rows;
}

export function hasLoadedAllRoutes(list: OpenList): boolean {
  return !readReferenceList(list, 'routes').isPart;
}

/** Loads the routes only once for each list, unless `forced`. */
export async function loadExpenseRoutes(list: OpenList, forced = false): Promise<void> {
  await loadReferenceLists(list, ['routes'], { priority: true, forced });
  const { token } = list.getSetup().session;
  const { rows: routes } = readReferenceList(list, 'routes');
  if (!token || list.read(platedSlice).routes === routes) return;
  list.write(platedSlice, { routes, plated: await enrichRouteRowsWithTruck(routes, token) });
}
