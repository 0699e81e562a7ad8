import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { groupTruckExpensesBySupplier } from '@/records/expenses/lists/expenseGroups';

import { getTripRowKey } from './tripFigures';
import type { TruckList } from './truckData';
import type { TruckView } from './truckView';

type Rows = readonly JsonRecord[];

/** The lists that the user can open and close. */
export type CollapsibleList = 'invoices' | 'indirectExpenses' | 'expenses';

interface Cell {
  readonly row: JsonRecord;
  /** Position in its list or group, from 0. */
  readonly place: number;
}

/** A row of the workspace, below the cards. */
export type TruckWorkspaceRow = { readonly key: string } & (
  | { readonly type: 'metrics' | 'salaries' }
  | { readonly type: 'heading' | 'group' | 'note'; readonly text: string }
  | { readonly type: 'fold'; readonly text: string; readonly list: CollapsibleList; readonly isOpen: boolean }
  | { readonly type: 'trip'; readonly trip: JsonRecord; readonly place: number }
  /** As many cards as fit side by side. */
  | { readonly type: 'cards'; readonly list: CollapsibleList; readonly cells: readonly Cell[] }
);

export interface FoundExpenses {
  readonly isSearching: boolean;
  readonly expenses: Rows;
  readonly indirectExpenses: Rows;
}

interface RowsInput {
  readonly view: TruckView;
  readonly tab: string;
  readonly found: FoundExpenses;
  /** The lists that the user has opened or closed. The others are open or closed by default. */
  readonly folds: Partial<Readonly<Record<CollapsibleList, boolean>>>;
  readonly columns: number;
  /** Whether the user may see salaries. */
  readonly seesSalaries: boolean;
}

const TRIP_TABS = ['Overview', 'Trips', 'Assignment'];
const INVOICE_TABS = ['Overview', 'Invoices'];
const COST_TABS = ['Overview', 'Expenses', 'Fuel', 'Maintenance'];
const UNREAD = 'Hatukuweza kufungua orodha hii. Vuta chini au bonyeza "Jaribu tena".';
const LOADING = { trips: 'Inapakia safari za lori…', money: 'Inapakia…' };
const COSTS = {
  indirectExpenses: {
    title: 'Indirect / monthly expenses',
    notFound: 'Hakuna indirect expense zinazolingana na utafutaji.',
    none: 'Hakuna indirect expense zilizounganishwa na lori hili.',
  },
  expenses: {
    title: 'Expenses',
    notFound: 'Hakuna gharama za route zinazolingana na utafutaji.',
    none: 'Hakuna gharama zilizohesabiwa kwa lori hili.',
  },
} as const;

export function buildTruckWorkspaceRows(input: RowsInput): readonly TruckWorkspaceRow[] {
  const { tab, seesSalaries } = input;
  const hasCosts = COST_TABS.includes(tab);
  return [
    ...(TRIP_TABS.includes(tab) ? tripRows(input) : []),
    ...(INVOICE_TABS.includes(tab) ? invoiceRows(input) : []),
    ...(hasCosts && seesSalaries ? [{ type: 'salaries', key: 'salaries' } as const] : []),
    ...(hasCosts ? [...costRows(input, 'indirectExpenses'), ...costRows(input, 'expenses')] : []),
  ];
}

/** Says that a list is loading or couldn't be loaded. Null once it has loaded. */
function missingNote({ file }: TruckView, list: TruckList): readonly TruckWorkspaceRow[] | null {
  if (file[list] !== null) return null;
  return [
    {
      type: 'note',
      key: `${list} note`,
      text: file.loads > 0 ? LOADING[list === 'trips' ? 'trips' : 'money'] : UNREAD,
    },
  ];
}

function countOf({ file }: TruckView, list: TruckList, count: number | string): string {
  return file[list] === null ? '…' : String(count);
}

function tripRows({ view }: RowsInput): readonly TruckWorkspaceRow[] {
  const { trips } = view.lists;
  const none = view.period
    ? 'Hakuna safari zinazolingana na kipindi hiki.'
    : 'Hakuna safari zilizorekodiwa kwa lori hili.';
  return [
    { type: 'metrics', key: 'metrics' },
    { type: 'heading', key: 'trips', text: `Safari (${countOf(view, 'trips', trips.length)})` },
    ...(missingNote(view, 'trips') ??
      (trips.length === 0 ? [{ type: 'note', key: 'no trips', text: none } as const] : [])),
    ...trips.map((trip, place) => ({ type: 'trip', key: `trip ${getTripRowKey(trip, place)}`, trip, place }) as const),
  ];
}

function cardRows(list: CollapsibleList, group: string, rows: Rows, columns: number): readonly TruckWorkspaceRow[] {
  const lines = Array.from({ length: Math.ceil(rows.length / columns) }, (_, line) => line * columns);
  return lines.map((start) => ({
    type: 'cards',
    key: `${list} ${group} ${start}`,
    list,
    cells: rows.slice(start, start + columns).map((row, place) => ({ row, place: start + place })),
  }));
}

function invoiceRows({ view, folds, columns }: RowsInput): readonly TruckWorkspaceRow[] {
  const { invoices } = view.lists;
  const revenue = view.totals?.tripInvoice ?? 0;
  const isOpen = folds.invoices ?? false;
  const count = invoices.length || (revenue > 0 ? 1 : 0);
  const fold: TruckWorkspaceRow = {
    type: 'fold',
    key: 'invoices',
    list: 'invoices',
    isOpen,
    text: `Invoices / mapato (${countOf(view, 'invoices', count)})`,
  };
  if (!isOpen) return [fold];
  if (invoices.length > 0) return [fold, ...cardRows('invoices', '', invoices, columns)];
  const text =
    revenue > 0
      ? `Mapato ya safari zote · ${formatMoney(revenue)}\nTuna jumla tu. Hatukuweza kupata invoice moja moja.`
      : 'Hakuna invoice kwa safari za lori hili.';
  return [fold, ...(missingNote(view, 'invoices') ?? [{ type: 'note', key: 'no invoices', text } as const])];
}

function costRows({ view, found, folds, columns }: RowsInput, list: keyof typeof COSTS): readonly TruckWorkspaceRow[] {
  const { title, notFound, none } = COSTS[list];
  const all = view.lists[list];
  const rows = found[list];
  const total = list === 'expenses' ? view.totals?.routeExpense : view.totals?.totalIndirect;
  const isOpen = folds[list] ?? (all.length > 0 || found.isSearching);
  const count = found.isSearching ? `${rows.length} / ${all.length}` : rows.length;
  const fold: TruckWorkspaceRow = {
    type: 'fold',
    key: list,
    list,
    isOpen,
    text: `${title} (${countOf(view, list, count)}) · ${total === undefined ? '—' : formatMoney(total)}`,
  };
  if (!isOpen) return [fold];
  const missing = missingNote(view, list);
  if (missing) return [fold, ...missing];
  if (rows.length === 0) return [fold, { type: 'note', key: `no ${list}`, text: found.isSearching ? notFound : none }];
  if (!found.isSearching) return [fold, ...cardRows(list, '', rows, columns)];
  const groups = groupTruckExpensesBySupplier(rows).flatMap((group): readonly TruckWorkspaceRow[] => [
    {
      type: 'group',
      key: `${list} ${group.key}`,
      text: `${group.label} · ${group.count} ${group.count === 1 ? 'time' : 'times'} · ${formatMoney(group.totalTzs)}`,
    },
    ...cardRows(list, group.key, group.rows, columns),
  ]);
  return [fold, ...groups];
}
