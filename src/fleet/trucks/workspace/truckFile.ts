import { savedRows } from '@/core/caches/savedRecord';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

type Rows = readonly JsonRecord[];

export const TRUCK_LISTS = ['trips', 'invoices', 'expenses', 'indirectExpenses', 'transactions'] as const;
export type TruckList = (typeof TRUCK_LISTS)[number];

/** What the device keeps of a truck. Null was never read, which is not the same as empty. */
export interface TruckWorkspaceSnapshot extends Readonly<Record<TruckList, Rows | null>> {
  readonly truck: JsonRecord | null;
  /** The trips whose money is on view, by their keys. */
  readonly tripFinanceOpenByKey: Readonly<Record<string, boolean>>;
}

/** All that the app knows of a truck in this session. */
export interface TruckFile extends TruckWorkspaceSnapshot {
  /** The row of the list from which the truck was opened. */
  readonly summary: JsonRecord | null;
  /** Read from the server in this session, the last time without a failure: only these may leave as a report. */
  readonly current: readonly TruckList[];
  /** How many loads are under way. */
  readonly loads: number;
  /** Somebody has asked for the load that is under way. */
  readonly refreshing: boolean;
  /** The same for the trips with their routes, which come last. */
  readonly routeLoads: number;
  readonly loadError: string | null;
}

export const EMPTY_TRUCK_FILE: TruckFile = {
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

export function snapshotOf(file: TruckFile): TruckWorkspaceSnapshot {
  const { truck, trips, invoices, expenses, indirectExpenses, transactions, tripFinanceOpenByKey } = file;
  return { truck, trips, invoices, expenses, indirectExpenses, transactions, tripFinanceOpenByKey };
}

/** The file with what the device has kept, wherever nothing newer is here yet. */
export function withStored(file: TruckFile, stored: JsonRecord): TruckFile {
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
