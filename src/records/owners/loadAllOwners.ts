import { pause } from '@/core/actions/abortableWait';
import type { OwnerSourceStats } from '@/core/caches/screenSnapshots';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { createSessionCheck } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { isOpsRole } from '@/core/roles/roles';
import type { SessionUser } from '@/core/session/sessionUser';
import { loadTruckList } from '@/records/trucks/truckList';

import {
  buildTruckOwnerPickerRows,
  extractOwnersDeep,
  normalizeTruckOwnerPickerRow,
  ownersFromTrucksData,
  parseTruckOwnersListRows,
  reportableOwners,
  truckOwnerIdsFromReportsTruckOwnersList,
} from './ownerDirectory';
import { hasOwnerRole } from './ownerIdentity';

type Rows = readonly JsonRecord[];

export type OwnerStatus = 'active' | 'inactive' | 'all';

export interface CombinedOwners {
  readonly owners: Rows;
  readonly stats: OwnerSourceStats;
  /** Why one of the two lists of owners couldn't be loaded. Some owners may be missing then. */
  readonly failure?: unknown;
}

const BETWEEN_PAIRS_MS = 180;
const LONG_MS = 90_000;
const SHORT_MS = 60_000;

export function truckOwnersListEndpoint(status: OwnerStatus): string {
  return `/reports/truck-owners?status=${status}`;
}

/** Runs two requests at a time, so that the server can answer others, too. */
export async function fetchTruckOwnersListChunked(
  tasks: readonly (() => Promise<unknown>)[],
): Promise<readonly PromiseSettledResult<unknown>[]> {
  const checkSession = createSessionCheck();
  const run = async (task: () => Promise<unknown>) => {
    checkSession();
    return task();
  };
  const results: PromiseSettledResult<unknown>[] = [];
  for (let start = 0; start < tasks.length; start += 2) {
    if (start > 0) await pause(BETWEEN_PAIRS_MS);
    results.push(...(await Promise.allSettled(tasks.slice(start, start + 2).map(run))));
  }
  return results;
}

export async function fetchReportedOwners(token: string, status: OwnerStatus): Promise<Rows> {
  const answer = await fetchAuthedResource(truckOwnersListEndpoint(status), token, { timeoutMs: LONG_MS });
  return parseTruckOwnersListRows(answer);
}

/**
 * No list on the server has all owners, so we combine several. `showFirst` gets the owners of the first list while the
 * others are loading.
 */
export async function loadAllOwners(
  token: string,
  user: SessionUser | null,
  status: OwnerStatus,
  showFirst: (owners: Rows) => void,
): Promise<CombinedOwners> {
  const [report] = await Promise.allSettled([fetchReportedOwners(token, status)]);
  const reported = report.status === 'fulfilled' ? report.value : [];
  showFirst(reportableOwners(reported));

  const read = (address: string, timeoutMs: number) => () => fetchAuthedResource(address, token, { timeoutMs });
  const needsUsers = isOpsRole(user?.role_names ?? []) || reported.length === 0;
  const [listed, creditors, users, trucks, truckReport] = await fetchTruckOwnersListChunked([
    read(`/trucks/owners/all?status=${status}`, SHORT_MS),
    read('/reports/creditors', SHORT_MS),
    needsUsers ? read('/users', LONG_MS) : async () => null,
    () => loadTruckList(token),
    read('/reports/trucks', LONG_MS),
  ]);
  const gathered = combineOwners(status, {
    reported,
    listed: parseTruckOwnersListRows(answerOf(listed)),
    creditors: extractOwnersDeep(answerOf(creditors)),
    users: extractOwnersDeep(answerOf(users)).filter((row) => hasOwnerRole(row, 'creditor')),
    self: ownRow(user),
    trucks: answerOf(trucks),
    truckReport: answerOf(truckReport),
  });
  const failed = [report, listed].find((result) => result?.status === 'rejected');
  return failed?.status === 'rejected' ? { ...gathered, failure: failed.reason } : gathered;
}

function answerOf(result: PromiseSettledResult<unknown> | undefined): unknown {
  return result?.status === 'fulfilled' ? result.value : null;
}

/** The signed-in user, if that user is an owner. */
function ownRow(user: SessionUser | null): Rows {
  if (!user) return [];
  const { id, name, email, phone_number, role_name } = user;
  return hasOwnerRole({ role_name }, 'creditor') ? [{ id, owner_id: id, full_name: name, phone_number, email }] : [];
}

interface OwnerSources {
  readonly reported: Rows;
  readonly listed: Rows;
  readonly creditors: Rows;
  readonly users: Rows;
  readonly self: Rows;
  readonly trucks: unknown;
  readonly truckReport: unknown;
}

export function combineOwners(
  status: OwnerStatus,
  { creditors, users, self, trucks, truckReport, ...lists }: OwnerSources,
): CombinedOwners {
  // Some servers give owners another id in these lists. We need the one with which reports are requested.
  const reported = lists.reported.map(normalizeTruckOwnerPickerRow);
  const listed = lists.listed.map(normalizeTruckOwnerPickerRow);
  const ofTrucks = ownersFromTrucksData(trucks);
  const fromTrucks = [...ofTrucks, ...ownersFromTrucksData(truckReport)];
  const reports = reported.length > 0 ? reported : listed;
  const ids = new Set([
    // Trucks also name former owners.
    ...(status === 'all' ? truckOwnerIdsFromReportsTruckOwnersList(fromTrucks) : []),
    ...truckOwnerIdsFromReportsTruckOwnersList(reports),
    ...truckOwnerIdsFromReportsTruckOwnersList(listed),
  ]);
  const profiles = [listed, reports, creditors, users, self].flat();
  const merged = buildTruckOwnerPickerRows(ids, fromTrucks, profiles);
  const owners = merged.length > 0 ? merged : reportableOwners(reports);
  return {
    owners,
    stats: {
      ownersEndpoint: listed.length,
      reportsEndpoint: reports.length,
      creditorsEndpoint: creditors.length,
      usersEndpoint: users.length,
      trucksEndpoint: ofTrucks.length,
      currentUser: self.length,
      merged: owners.length,
      truckOwnerIdsCount: ids.size,
    },
  };
}
