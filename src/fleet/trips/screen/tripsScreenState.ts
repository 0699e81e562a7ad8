import type { Loaded } from '@/core/actions/loaded';
import type { TripsScreenPayload } from '@/core/caches/screenSnapshots';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { LiveVehicle } from '@/records/gps/liveVehicle';
import { ALL_CUSTOMERS_FILTER_ID } from '@/records/invoices/route-invoices/missingInvoiceRows';

import type { TripMoney } from '../data/tripDetail';
import { FIRST_FILTERS, type TripFilters } from '../finding/tripFilters';
import { NO_FORMS, type TripForms } from '../forms/tripForms';

export type TripsLoadMode = 'initial' | 'refresh' | 'changed' | 'silent';

/** How far the lists can be trusted: only in "ready" are all invoices there. */
export type TripsLoadPhase = 'loading' | 'partial' | 'ready' | 'error' | 'cached';

/** What was read for an opened trip. */
export interface TripDetail {
  readonly isLoading: boolean;
  /** The last reading did not bring all of it. */
  readonly hasFailed: boolean;
  readonly routes: readonly JsonRecord[];
  /** What the server has gathered about the trip. */
  readonly workspacePack: JsonRecord | null;
}

/** All that the trips screen shows. Views read it through `useTrips`; only the screen's operations write it. */
export interface TripsScreenState {
  readonly lists: TripsScreenPayload;
  /** False while there are only the first trips, or none: nothing is counted from a part of them. */
  readonly tripsComplete: boolean;
  readonly expensesComplete: boolean;
  /** All of the company, once somebody has asked for them. */
  readonly fleetExpenses: Loaded<readonly JsonRecord[]> | null;
  /** The legs under way that nobody has billed, by the last load that has read all invoices. */
  readonly unbilledRoutes: readonly JsonRecord[] | null;
  /** Whether they are listed, and those of which customer: the text is what the filter shows. */
  readonly unbilledList: { readonly isOpen: boolean; readonly customerId: string; readonly customerText: string };
  readonly liveVehicles: readonly LiveVehicle[];
  /** All trips of the trucks that the search names. */
  readonly truckSearchTrips: readonly JsonRecord[];

  readonly refreshing: boolean;
  readonly expensesInvoicesLoading: boolean;
  readonly loadPhase: TripsLoadPhase;
  readonly loadError: string | null;

  readonly filters: TripFilters;
  /** The server's sums for these filters. */
  readonly financeSummary: JsonRecord | null;
  /** How many of the found trips are drawn. */
  readonly visibleTripCount: number;

  readonly expandedTrips: ReadonlySet<string>;
  readonly expandedRoutes: ReadonlySet<string>;
  readonly tripDetails: ReadonlyMap<string, TripDetail>;
  readonly truckMoney: ReadonlyMap<string, Loaded<TripMoney>>;
  /** The chosen tab of opened trips. */
  readonly workspaceTabs: ReadonlyMap<string, string>;
  readonly highlightedExpenseId: string;
  /** The trip that is brought into view as soon as its card is there. */
  readonly pendingScrollTripId: string;
  /** The route or the expense that a button further up has asked for: brought into view in the same way. */
  readonly pendingRevealId: string;
  readonly forms: TripForms;
  /** The trip that is leaving as a file, and as which; empty for none. */
  readonly exporting: string;
}

export const FIRST_VISIBLE_TRIPS = 30;

export const NO_LISTS: TripsScreenPayload = {
  trips: [],
  routes: [],
  tracking: [],
  expenses: [],
  invoices: [],
  users: [],
  customers: [],
  trucks: [],
  drivers: [],
  invoicePersons: [],
  suppliers: [],
  expenseTypes: [],
  bankAccounts: [],
};

export const FIRST_STATE: TripsScreenState = {
  lists: NO_LISTS,
  tripsComplete: false,
  expensesComplete: false,
  fleetExpenses: null,
  unbilledRoutes: null,
  unbilledList: { isOpen: false, customerId: ALL_CUSTOMERS_FILTER_ID, customerText: '' },
  liveVehicles: [],
  truckSearchTrips: [],
  refreshing: false,
  expensesInvoicesLoading: false,
  loadPhase: 'loading',
  loadError: null,
  filters: FIRST_FILTERS,
  financeSummary: null,
  visibleTripCount: FIRST_VISIBLE_TRIPS,
  expandedTrips: new Set(),
  expandedRoutes: new Set(),
  tripDetails: new Map(),
  truckMoney: new Map(),
  workspaceTabs: new Map(),
  highlightedExpenseId: '',
  pendingScrollTripId: '',
  pendingRevealId: '',
  forms: NO_FORMS,
  exporting: '',
};
