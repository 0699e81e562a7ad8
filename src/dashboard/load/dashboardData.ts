import type { JsonRecord } from '@/core/json/jsonRecord';
import type { LiveVehicle } from '@/records/gps/liveVehicle';

/** Rows as the server sent them. */
export type ServerRows = readonly JsonRecord[];

/** Whole numbers from 0. Null if a number isn't loaded, or if the server doesn't send it; shown as "—". */
export interface DashboardOperationalCounts {
  readonly totalInvoices: number | null;
  readonly unpaidInvoices: number | null;
  readonly totalExpenses: number | null;
  readonly totalTrips: number | null;
  readonly totalRoutes: number | null;
  /** The same as `openRoutes`. */
  readonly activeRoutes: number | null;
  readonly openRoutes: number | null;
  readonly openGoing: number | null;
  readonly openReturn: number | null;
  readonly openService: number | null;
  readonly totalSuppliers: number | null;
}

export interface TruckDocumentExpiryCounts {
  /** Documents that expire within 30 days. */
  readonly expiringCount: number;
  readonly expiredCount: number;
}

/** A figure with the name that the server gives it. */
export interface DashboardStatCard {
  readonly title: string;
  readonly value: string;
}

/**
 * The data that the device saves for the next start. A list is null until it is loaded, which isn't the same as empty.
 */
export interface DashboardCachePayload {
  readonly cards: readonly DashboardStatCard[];
  readonly suppliers: ServerRows | null;
  /** The truck owners. Loaded only for administrators; empty for everyone else. */
  readonly creditors: ServerRows | null;
  readonly expenses: ServerRows | null;
  readonly personalExpenses: ServerRows | null;
  readonly indirectExpenses: ServerRows | null;
  readonly personalRevenues: ServerRows | null;
  /** Transfers of five kinds. `__source` in each row says which. */
  readonly transfers: ServerRows | null;
  readonly invoices: ServerRows | null;
  readonly routesWithoutInvoiceCount: number | null;
  readonly truckDocumentExpiryCounts: TruckDocumentExpiryCounts;
  readonly operationalCounts: DashboardOperationalCounts;
  readonly users: ServerRows | null;
  /** The rows of `/routes`, then those of `/tracking`. Both may have the same route. */
  readonly tripRouteRows: ServerRows | null;
  readonly dashboardTrips: ServerRows | null;
  readonly ceoSummary: JsonRecord | null;
}

/** All data that the sections of the home screen show. */
export interface DashboardData extends DashboardCachePayload {
  readonly liveVehicles: readonly LiveVehicle[];
  readonly transferActivityCount: number | null;
}

export const NO_OPERATIONAL_COUNTS: DashboardOperationalCounts = {
  totalInvoices: null,
  unpaidInvoices: null,
  totalExpenses: null,
  totalTrips: null,
  totalRoutes: null,
  activeRoutes: null,
  openRoutes: null,
  openGoing: null,
  openReturn: null,
  openService: null,
  totalSuppliers: null,
};

export const EMPTY_DASHBOARD_DATA: DashboardData = {
  cards: [],
  suppliers: null,
  creditors: null,
  expenses: null,
  personalExpenses: null,
  indirectExpenses: null,
  personalRevenues: null,
  transfers: null,
  invoices: null,
  routesWithoutInvoiceCount: null,
  truckDocumentExpiryCounts: { expiringCount: 0, expiredCount: 0 },
  operationalCounts: NO_OPERATIONAL_COUNTS,
  users: null,
  tripRouteRows: null,
  dashboardTrips: null,
  ceoSummary: null,
  liveVehicles: [],
  transferActivityCount: null,
};

/** Only this many of the newest rows are loaded from long lists, so their sums are incomplete. */
export const DASHBOARD_ROW_LIMIT = 80;

export function hasReachedRowLimit(rows: ServerRows | null): boolean {
  return rows !== null && rows.length >= DASHBOARD_ROW_LIMIT;
}
