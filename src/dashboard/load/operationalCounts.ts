/*
 * Turns loosely typed server answers and saved records into whole counts that are never negative.
 * Readers of server answers mostly turn an unreadable figure into 0, while readers of saved counts
 * give null, so that a missing figure isn't shown as zero. Both paths end in `readCountOrNull`,
 * which sets the rules for what is a number.
 */
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';

import type { DashboardOperationalCounts, TruckDocumentExpiryCounts } from './dashboardData';

type Counts = Partial<DashboardOperationalCounts>;

/** The server sends the company's figures as one record, or as a list with one record. */
function statsRow(stats: unknown): JsonRecord {
  // `data` is unwrapped only if it is an array. Otherwise the record itself is the row, and an
  // empty array leads to an empty record.
  const answer = isJsonRecord(stats) && Array.isArray(stats.data) ? stats.data : stats;
  const row: unknown = Array.isArray(answer) ? answer[0] : answer;
  return isJsonRecord(row) ? row : {};
}

export function readStatsCounts(stats: unknown): Counts {
  const row = statsRow(stats);
  // A missing figure becomes 0, not null, so it replaces the earlier count when the result is
  // merged.
  return {
    totalInvoices: count(row.total_invoices),
    totalExpenses: count(row.total_expenses),
    totalSuppliers: count(row.total_suppliers),
  };
}

export function readCeoSummaryCounts(summary: unknown): Counts {
  return { unpaidInvoices: count(isJsonRecord(summary) ? summary.unpaid_invoices_count : 0) };
}

export function readDashboardSummaryCounts(summary: unknown): Counts {
  const answer = isJsonRecord(summary) ? summary : {};
  const routes = nestedRecord(answer, 'routes') ?? {};
  // One value fills both `activeRoutes` and `openRoutes`, so the two can't differ.
  const openRoutes = count(routes.open_routes);
  /** Null if the server doesn't count routes by type. Then the device counts them. */
  const ofType = (name: string) => (Object.hasOwn(routes, name) ? count(routes[name]) : null);
  return {
    totalTrips: count(nestedRecord(answer, 'trips')?.total_trips),
    totalRoutes: count(routes.total_routes),
    activeRoutes: openRoutes,
    openRoutes,
    openGoing: ofType('open_going'),
    openReturn: ofType('open_return'),
    openService: ofType('open_service'),
  };
}

/** Number of transfers; null if the server doesn't send it. */
export function readTransferActivityCount(stats: unknown): number | null {
  return readCountOrNull(statsRow(stats).transfer_activity_count);
}

/** Reads the counts saved on the device. */
export function normalizeDashboardOperationalCounts(value: unknown): DashboardOperationalCounts {
  const stored = isJsonRecord(value) ? value : {};
  // A copy that has only one of the two names still restores both. A saved 0 is kept, because `??`
  // passes over null alone here.
  const openRoutes = readCountOrNull(stored.openRoutes) ?? readCountOrNull(stored.activeRoutes);
  return {
    totalInvoices: readCountOrNull(stored.totalInvoices),
    unpaidInvoices: readCountOrNull(stored.unpaidInvoices),
    totalExpenses: readCountOrNull(stored.totalExpenses),
    totalTrips: readCountOrNull(stored.totalTrips),
    totalRoutes: readCountOrNull(stored.totalRoutes),
    activeRoutes: openRoutes,
    openRoutes,
    openGoing: readCountOrNull(stored.openGoing),
    openReturn: readCountOrNull(stored.openReturn),
    openService: readCountOrNull(stored.openService),
    totalSuppliers: readCountOrNull(stored.totalSuppliers),
  };
}

export function normalizeTruckDocumentExpiryCounts(value: unknown): TruckDocumentExpiryCounts {
  const counts = isJsonRecord(value) ? value : {};
  return { expiringCount: count(counts.expiringCount), expiredCount: count(counts.expiredCount) };
}

/** Anything that isn't a number counts as 0. */
function count(value: unknown): number {
  return readCountOrNull(value) ?? 0;
}

export function readCountOrNull(value: unknown): number | null {
  // Null, undefined and empty text are caught first, because `Number` would turn null and empty
  // text into 0.
  const number = (value ?? '') === '' ? Number.NaN : Number(value);
  // Rounds down and stops at 0: `'7.9'` gives 7, -3 gives 0, and `'abc'` gives null.
  return Number.isFinite(number) ? Math.max(0, Math.floor(number)) : null;
}
