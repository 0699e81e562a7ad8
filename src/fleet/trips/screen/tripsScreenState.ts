import type { Loaded } from '@/core/actions/loaded';
import type { TripsScreenPayload } from '@/core/caches/screenSnapshots';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { LiveVehicle } from '@/records/gps/liveVehicle';
import { ALL_CUSTOMERS_FILTER_ID } from '@/records/invoices/route-invoices/missingInvoiceRows';

import type { TruckFinances } from '../data/tripDetailRequests';
import { INITIAL_TRIP_FILTERS, type TripFilters } from '../finding/tripFilters';
import { EMPTY_TRIP_FORMS, type TripForms } from '../forms/tripForms';

export type TripsLoadMode = 'initial' | 'refresh' | 'changed' | 'silent';

/** How far the lists have loaded. Only "ready" means that all invoices are there. */
export type TripsLoadPhase = 'loading' | 'partial' | 'ready' | 'error' | 'cached';

/** What has been loaded for an opened trip. */
export interface LoadedTripDetails {
  readonly isLoading: boolean;
  /** True if some of the trip's details couldn't be loaded. */
  readonly hasFailed: boolean;
  readonly routes: readonly JsonRecord[];
  /** The server's summary of the trip. */
  readonly workspacePack: JsonRecord | null;
}

/** Everything that the trips screen shows. Views read it with `useTripsState`. */
export interface TripsScreenState {
  readonly lists: TripsScreenPayload;
  /** False until all trips have loaded. Until then, the screen shows no totals. */
  readonly tripsComplete: boolean;
  readonly expensesComplete: boolean;
  /** The company's expenses; null until the user opens an expense check. */
  readonly fleetExpenses: Loaded<readonly JsonRecord[]> | null;
  /** The active routes without an invoice, as of the last load that had all invoices. */
  readonly unbilledRoutes: readonly JsonRecord[] | null;
  /** Whether these routes are listed, and for which customer. `customerText` is the text in the filter. */
  readonly unbilledList: { readonly isOpen: boolean; readonly customerId: string; readonly customerText: string };
  readonly liveVehicles: readonly LiveVehicle[];
  /** All trips of the trucks that match the search, old ones too. */
  readonly truckSearchTrips: readonly JsonRecord[];

  readonly refreshing: boolean;
  readonly expensesInvoicesLoading: boolean;
  readonly loadPhase: TripsLoadPhase;
  readonly loadError: string | null;

  readonly filters: TripFilters;
  /** The server's totals for the current filters. */
  readonly financeSummary: JsonRecord | null;
  /** How many of the trips that match the filters are on screen. */
  readonly visibleTripCount: number;

  readonly expandedTrips: ReadonlySet<string>;
  readonly expandedRoutes: ReadonlySet<string>;
  readonly tripDetails: ReadonlyMap<string, LoadedTripDetails>;
  readonly truckMoney: ReadonlyMap<string, Loaded<TruckFinances>>;
  /** The chosen tab by the id of the trip. */
  readonly workspaceTabs: ReadonlyMap<string, string>;
  readonly highlightedExpenseId: string;
  /** The screen scrolls to this trip as soon as its card is there. */
  readonly pendingScrollTripId: string;
  /** The screen scrolls to this route, expense or form as soon as it's there. */
  readonly pendingRevealId: string;
  readonly forms: TripForms;
  /** The export that is running, such as "pdf 41" for trip 41; empty if there is none. */
  readonly exporting: string;
}

export const INITIAL_VISIBLE_TRIP_COUNT = 30;

export const EMPTY_TRIPS_PAYLOAD: TripsScreenPayload = {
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

export const INITIAL_TRIPS_STATE: TripsScreenState = {
  lists: EMPTY_TRIPS_PAYLOAD,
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
  filters: INITIAL_TRIP_FILTERS,
  financeSummary: null,
  visibleTripCount: INITIAL_VISIBLE_TRIP_COUNT,
  expandedTrips: new Set(),
  expandedRoutes: new Set(),
  tripDetails: new Map(),
  truckMoney: new Map(),
  workspaceTabs: new Map(),
  highlightedExpenseId: '',
  pendingScrollTripId: '',
  pendingRevealId: '',
  forms: EMPTY_TRIP_FORMS,
  exporting: '',
};
