import { useEffect, useState } from 'react';

import { runInSlices } from '@/core/actions/runInSlices';
import { joinFilled } from '@/core/json/recordFields';

import { DASHBOARD_ROW_LIMIT, type DashboardData, hasReachedRowLimit, type ServerRows } from '../load/dashboardData';
import type { DashboardRequest } from '../load/mergedDashboardData';
import { TRANSFER_SOURCES } from '../load/mergeTransfers';
import { useDashboardLists } from '../load/useDashboardLists';
import {
  POSTED_RECORD_KINDS,
  POSTED_RECORD_LISTS,
  type PostedRecordKind,
  type WhoPostedRecord,
} from './postedRecordKinds';
import { readPostedRecords } from './postedRecords';
import { buildPosterRows, filterPostedRecords, filterPosterRows, sortPosterRows } from './posters';
import type { WhoPostedState } from './postingHistoryState';
import { buildUserDirectory } from './userDirectory';

const NOBODY: ServerRows = [];
const READS: readonly DashboardRequest[] = [
  'users',
  'expenses',
  'personalExpenses',
  'monthlyExpenses',
  'personalRevenues',
  'invoices',
  ...TRANSFER_SOURCES,
  // For the routes of invoices and the recipients of transfers.
  'routes',
  'tracking',
  'trips',
  'suppliers',
];

export function useWhoPostedReport(data: DashboardData, state: WhoPostedState) {
  const { kinds, from, to, sort, onlyPosted, search } = state;
  const isFetching = useDashboardLists(READS);
  const posted = usePostedRecords(data);
  const { posterList } = buildUserDirectory(data.users ?? NOBODY);
  const records = filterPostedRecords(posted ?? NO_RECORDS, kinds, { from, to });
  const everybody = buildPosterRows(posterList, records);
  const users = sortPosterRows(filterPosterRows(everybody, { userId: state.user.id, search, onlyPosted }), sort);
  const unread = unreadIn(data, kinds);
  const isReading = posted === null || (isFetching && (unread !== '' || data.tripRouteRows === null));
  const gap = isReading ? '' : joinFilled([unread, cutOffIn(data, kinds)], ' ');
  return { isReading, posters: posterList, records, users, gap };
}

const NO_RECORDS: readonly WhoPostedRecord[] = [];

/** Reads thousands of records in small steps. Returns the earlier ones until then; null at first. */
function usePostedRecords(data: DashboardData): readonly WhoPostedRecord[] | null {
  const [records, setRecords] = useState<readonly WhoPostedRecord[] | null>(null);
  useEffect(() => {
    let isCurrent = true;
    void runInSlices(readPostedRecords(data)).then((read) => isCurrent && setRecords(read));
    return () => {
      isCurrent = false;
    };
  }, [data]);
  return records;
}

/** Lists that aren't loaded are missing from the report, which isn't the same as empty. */
function unreadIn(data: DashboardData, kinds: ReadonlySet<PostedRecordKind>): string {
  const missing = POSTED_RECORD_KINDS.filter((kind) => kinds.has(kind) && data[POSTED_RECORD_LISTS[kind]] === null);
  const names = [...(data.users ? [] : ['Users']), ...missing];
  return names.length > 0 ? `Not counted, because they haven't loaded: ${names.join(', ')}.` : '';
}

const LONG_LISTS = ['Expense', 'Invoice'] as const;

function cutOffIn(data: DashboardData, kinds: ReadonlySet<PostedRecordKind>): string {
  const names = LONG_LISTS.filter((kind) => kinds.has(kind) && hasReachedRowLimit(data[POSTED_RECORD_LISTS[kind]]));
  return names.length > 0 ? `Only the latest ${DASHBOARD_ROW_LIMIT} of each are counted: ${names.join(', ')}.` : '';
}
