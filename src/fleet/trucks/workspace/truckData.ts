import { savedRows } from '@/core/caches/savedRecord';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

type Rows = readonly JsonRecord[];

export const TRUCK_LISTS = ['trips', 'invoices', 'expenses', 'indirectExpenses', 'transactions'] as const;
export type TruckList = (typeof TRUCK_LISTS)[number];

/** What the device stores of a truck. Null means never loaded, which isn't the same as empty. */
export interface TruckWorkspaceSnapshot extends Readonly<Record<TruckList, Rows | null>> {
  readonly truck: JsonRecord | null;
  /** Whether a trip's invoices and expenses are open, by trip key. */
  readonly tripFinanceOpenByKey: Readonly<Record<string, boolean>>;
}

/** Everything that the app has loaded of a truck in this session. */
export interface TruckData extends TruckWorkspaceSnapshot {
  /** The truck's row in the list that it was opened from. */
  readonly summary: JsonRecord | null;
  /** The lists that are up to date. A report can only be exported if all of them are. */
  readonly current: readonly TruckList[];
  /** How many loads are running. */
  readonly loads: number;
  /** The user has asked for a load that is still running. */
  readonly refreshing: boolean;
  /** How many loads of trips with routes are running. Routes load last. */
  readonly routeLoads: number;
  readonly loadError: string | null;
}

export const EMPTY_TRUCK_DATA: TruckData = {
  truck: null,
  trips: null,
  invoices: null,
  expenses: null,
  indirectExpenses: null,
  transactions: null,
  tripFinanceOpenByKey: {},
  summary: null,
  current: [],
  loads: 0,
  refreshing: false,
  routeLoads: 0,
  loadError: null,
};

export function buildTruckSnapshot(file: TruckData): TruckWorkspaceSnapshot {
  const { truck, trips, invoices, expenses, indirectExpenses, transactions, tripFinanceOpenByKey } = file;
  return { truck, trips, invoices, expenses, indirectExpenses, transactions, tripFinanceOpenByKey };
}

/** Adds the data that the device has stored, except where newer data has already loaded. */
export function withStoredTruckData(file: TruckData, stored: JsonRecord): TruckData {
  const rows = (name: TruckList) => file[name] ?? savedRows(stored[name]);
  const open = Object.entries(isJsonRecord(stored.tripFinanceOpenByKey) ? stored.tripFinanceOpenByKey : {});
  return {
    ...file,
    truck: file.truck ?? (isJsonRecord(stored.truck) ? stored.truck : null),
    trips: rows('trips'),
    invoices: rows('invoices'),
    expenses: rows('expenses'),
    indirectExpenses: rows('indirectExpenses'),
    transactions: rows('transactions'),
    tripFinanceOpenByKey: {
      ...Object.fromEntries(open.map(([key, isOpen]) => [key, isOpen === true])),
      ...file.tripFinanceOpenByKey,
    },
  };
}
