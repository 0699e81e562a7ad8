/*
 * Keeps what the dashboard, the reports and the trips screen last showed, one record for each key,
 * so that a new save replaces the one before. Saves pass through the queue of `saveRecord`, which
 * swallows storage errors; a screen never learns that one failed. Loads check the shape of what
 * comes back, since a stored text may be damaged or come from an older format: without its main
 * part a record counts as not saved, while smaller gaps are filled with zeros or empty lists.
 * Nothing is held in memory here, so each load reads the store.
 */
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { loadSavedRecord, readSavedAt, savedRows, saveRecord } from './savedRecord';
import {
  DASHBOARD_LISTS_KEY,
  DASHBOARD_SNAPSHOT_KEY,
  OWNERS_SNAPSHOT_KEY,
  REPORT_ROWS_PREFIX,
  TRIPS_SNAPSHOT_KEY,
} from './snapshotKeys';

type Rows = readonly JsonRecord[];

/**
 * A stored time that isn't a number loads as 0, which makes the snapshot look as old as 1970
 * rather than fresh.
 */
interface Snapshot {
  /** In milliseconds since 1970. */
  readonly savedAt: number;
}

export interface DashboardSnapshot extends Snapshot {
  /**
   * Checked only to be a record. Its fields come back as they were stored, so whoever reads them
   * has to check them.
   */
  readonly payload: JsonRecord;
}

export interface ReportRowsSnapshot extends Snapshot {
  readonly rows: Rows;
}

/** How many truck owners each source returned. */
export interface OwnerSourceStats {
  readonly ownersEndpoint: number;
  readonly reportsEndpoint: number;
  readonly creditorsEndpoint: number;
  readonly usersEndpoint: number;
  readonly trucksEndpoint: number;
  readonly currentUser: number;
  readonly merged: number;
  readonly truckOwnerIdsCount: number;
}

export interface ReportsOwnersSnapshot extends Snapshot {
  readonly ownerRows: Rows;
  readonly ownerSourceStats: OwnerSourceStats;
}

/**
 * A list added here loads as empty from records that were saved before it existed, so such records
 * stay usable.
 */
export interface TripsScreenPayload {
  readonly trips: Rows;
  readonly routes: Rows;
  readonly tracking: Rows;
  readonly expenses: Rows;
  readonly invoices: Rows;
  readonly users: Rows;
  readonly customers: Rows;
  readonly trucks: Rows;
  readonly drivers: Rows;
  readonly invoicePersons: Rows;
  readonly suppliers: Rows;
  readonly expenseTypes: Rows;
  readonly bankAccounts: Rows;
}

export interface TripsScreenSnapshot extends Snapshot {
  readonly payload: TripsScreenPayload;
}

export async function saveDashboardCache(payload: object): Promise<void> {
  // The time is that of the call, even if earlier saves in the queue delay the writing.
  await saveRecord(DASHBOARD_SNAPSHOT_KEY, Date.now(), { payload });
}

export async function loadDashboardCache(): Promise<DashboardSnapshot | null> {
  const saved = await loadSavedRecord(DASHBOARD_SNAPSHOT_KEY);
  return isJsonRecord(saved?.payload) ? { savedAt: readSavedAt(saved), payload: saved.payload } : null;
}

/** Saved apart from the dashboard's figures, so that those appear first. */
export async function saveDashboardLists(lists: JsonRecord): Promise<void> {
  await saveRecord(DASHBOARD_LISTS_KEY, Date.now(), { lists });
}

/**
 * Gives no time of saving, and the values inside `lists` are unchecked.
 */
export async function loadDashboardLists(): Promise<JsonRecord | null> {
  const saved = await loadSavedRecord(DASHBOARD_LISTS_KEY);
  return isJsonRecord(saved?.lists) ? saved.lists : null;
}

/**
 * Slashes and colons in `key` become underscores, so that the colon after `kind` stays the last
 * one: `owner` and `a/b:c` end in `owner:a_b_c`. Keys that differ only in these characters share
 * one record.
 */
function reportRowsKey(kind: string, key: string): string {
  return `${REPORT_ROWS_PREFIX}${kind}:${key.replace(/[/:]/g, '_')}`;
}

export async function saveReportRowsCache(kind: string, key: string, rows: Rows): Promise<void> {
  await saveRecord(reportRowsKey(kind, key), Date.now(), { rows });
}

export async function loadReportRowsCache(kind: string, key: string): Promise<ReportRowsSnapshot | null> {
  const saved = await loadSavedRecord(reportRowsKey(kind, key));
  const rows = savedRows(saved?.rows);
  // An empty list is truthy, so a report without rows loads as a snapshot with no rows, not as
  // null.
  return saved && rows && { savedAt: readSavedAt(saved), rows };
}

export async function saveReportsOwnersSnapshot(ownerRows: Rows, ownerSourceStats: OwnerSourceStats): Promise<void> {
  await saveRecord(OWNERS_SNAPSHOT_KEY, Date.now(), { ownerRows, ownerSourceStats });
}

export async function loadReportsOwnersSnapshot(): Promise<ReportsOwnersSnapshot | null> {
  const saved = await loadSavedRecord(OWNERS_SNAPSHOT_KEY);
  const ownerRows = savedRows(saved?.ownerRows);
  if (!saved || !ownerRows) return null;

  // Owners are worth showing without their statistics, so a missing or damaged record of counts
  // doesn't discard them; each count is then 0.
  const stats = isJsonRecord(saved.ownerSourceStats) ? saved.ownerSourceStats : {};
  // With `{ merged: 3 }` stored, `merged` gives 3 and `usersEndpoint` gives 0. A number stored as
  // text also counts as 0.
  const count = (name: keyof OwnerSourceStats) => {
    const value = stats[name];
    return typeof value === 'number' ? value : 0;
  };
  return {
    savedAt: readSavedAt(saved),
    ownerRows,
    ownerSourceStats: {
      ownersEndpoint: count('ownersEndpoint'),
      reportsEndpoint: count('reportsEndpoint'),
      creditorsEndpoint: count('creditorsEndpoint'),
      usersEndpoint: count('usersEndpoint'),
      trucksEndpoint: count('trucksEndpoint'),
      currentUser: count('currentUser'),
      merged: count('merged'),
      truckOwnerIdsCount: count('truckOwnerIdsCount'),
    },
  };
}

export async function saveTripsScreenSnapshot(payload: TripsScreenPayload): Promise<void> {
  await saveRecord(TRIPS_SNAPSHOT_KEY, Date.now(), { payload });
}

export async function loadTripsScreenSnapshot(): Promise<TripsScreenSnapshot | null> {
  const saved = await loadSavedRecord(TRIPS_SNAPSHOT_KEY);
  const payload = saved?.payload;
  // A payload that is a record implies that `saved` exists, but the compiler can't conclude this
  // from the separate constant.
  if (!saved || !isJsonRecord(payload)) return null;

  // One missing or damaged list becomes empty and leaves the other lists usable. Entries that
  // aren't records are dropped: `[{ id: 1 }, null, 'text']` gives `[{ id: 1 }]`.
  const rows = (name: keyof TripsScreenPayload) => savedRows(payload[name]) ?? [];
  return {
    savedAt: readSavedAt(saved),
    payload: {
      trips: rows('trips'),
      routes: rows('routes'),
      tracking: rows('tracking'),
      expenses: rows('expenses'),
      invoices: rows('invoices'),
      users: rows('users'),
      customers: rows('customers'),
      trucks: rows('trucks'),
      drivers: rows('drivers'),
      invoicePersons: rows('invoicePersons'),
      suppliers: rows('suppliers'),
      expenseTypes: rows('expenseTypes'),
      bankAccounts: rows('bankAccounts'),
    },
  };
}
