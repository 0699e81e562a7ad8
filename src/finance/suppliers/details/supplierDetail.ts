import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseTotals } from '@/records/expenses/expenseAmounts';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import { supplierRollupSlice } from '../list/supplierRollupSlice';

export interface SupplierDetailSummary {
  readonly expenses: ExpenseTotals;
  readonly expensesCount: number;
  readonly transactionsCount: number;
  readonly ordersCount: number;
}

export interface SupplierDetail {
  /** The supplier's own record, with its funds. */
  readonly supplier: Loaded<JsonRecord>;
  readonly summary: Loaded<SupplierDetailSummary>;
  readonly isReading: boolean;
  /** True if a write may have changed the details since they were loaded. */
  readonly isOutdated: boolean;
  /** YYYY-MM-DD or empty. */
  readonly from: string;
  readonly to: string;
}

const UNREAD: SupplierDetail = {
  supplier: LOADING,
  summary: LOADING,
  isReading: false,
  isOutdated: false,
  from: '',
  to: '',
};

interface DetailState {
  /** By supplier id. */
  readonly details: Readonly<Record<string, SupplierDetail>>;
}

const supplierDetailSlice: ListSlice<DetailState> = {
  id: 'supplierDetails',
  createInitialState: () => ({ details: {} }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { details: {} }),
};

export function getSupplierDetail(list: OpenList, supplierId: string): SupplierDetail {
  return list.read(supplierDetailSlice).details[supplierId] ?? UNREAD;
}

export function changeSupplierDetail(list: OpenList, supplierId: string, change: Partial<SupplierDetail>): void {
  list.write(supplierDetailSlice, ({ details }) => ({
    details: { ...details, [supplierId]: { ...(details[supplierId] ?? UNREAD), ...change } },
  }));
}

/** Marks the details as outdated, so that they are reloaded when the user next opens them. */
export function markSupplierDetailsOutdated(list: OpenList): void {
  for (const id of Object.keys(list.read(supplierDetailSlice).details)) {
    changeSupplierDetail(list, id, { isOutdated: true });
  }
}

const runs = new WeakMap<OpenList, Map<string, AbortController>>();

/** Without `forced`, loads only details that are missing, failed or outdated. */
export async function loadSupplierDetail(list: OpenList, supplierId: string, forced = false): Promise<void> {
  const { token, userKey } = list.getSetup().session;
  if (!token || !supplierId) return;
  const { supplier, summary, isReading, isOutdated } = getSupplierDetail(list, supplierId);
  const isKnown = isReading || (supplier.status === 'ready' && summary.status === 'ready');
  if (isKnown && !isOutdated && !forced) return;

  const ofList = runs.get(list) ?? new Map<string, AbortController>();
  runs.set(list, ofList);
  ofList.get(supplierId)?.abort();
  const controller = new AbortController();
  ofList.set(supplierId, controller);
  const { signal } = controller;
  const change = (next: (before: SupplierDetail) => Partial<SupplierDetail>) => {
    if (signal.aborted || list.getSetup().session.userKey !== userKey) return;
    changeSupplierDetail(list, supplierId, next(getSupplierDetail(list, supplierId)));
  };

  /** If loading fails, the previous values stay. */
  const read = async (path: string, timeoutMs: number, fallback: string) => {
    try {
      const reply = await fetchAuthedResource(path, token, { timeoutMs, signal });
      if (!isJsonRecord(reply)) throw new Error(fallback);
      return <T>(_before: Loaded<T>, readReply: (reply: JsonRecord) => T) => ready(readReply(reply));
    } catch (error) {
      return <T>(before: Loaded<T>) => failed(before, parseApiError(error, fallback));
    }
  };

  change(() => ({ isReading: true, isOutdated: false }));
  const path = apiPath`/suppliers/${supplierId}`;
  const own = await read(path, 45_000, 'Imeshindwa kupakia salio la supplier.');
  change((before) => ({ supplier: own(before.supplier, (reply) => reply) }));
  if (!signal.aborted) keepRow(list, supplierId);
  const sums = await read(`${path}/detail-summary`, 120_000, 'Imeshindwa kupakia muhtasari wa gharama.');
  change((before) => ({ summary: sums(before.summary, readSupplierDetailSummary), isReading: false }));
  if (!signal.aborted) keepRollup(list, supplierId);
}

function readSupplierDetailSummary(reply: JsonRecord): SupplierDetailSummary {
  const whole = (name: string) => parseMoneyDigitsOnly(reply[name]);
  return {
    expenses: { total: whole('expense_total'), paid: whole('expense_paid'), unpaid: whole('expense_unpaid') },
    expensesCount: whole('expenses_count'),
    transactionsCount: whole('transactions_count'),
    ordersCount: whole('orders_count'),
  };
}

/** Updates the supplier's row in the list, so that its card shows the same funds. */
function keepRow(list: OpenList, supplierId: string): void {
  const { supplier } = getSupplierDetail(list, supplierId);
  const row = list.rows('loaded').find((each) => readSupplierId(each) === supplierId);
  if (supplier.status === 'ready' && row) list.putRows([{ ...row, ...supplier.value }]);
}

/** Updates the totals in the list, so that the supplier's card shows the same debt. */
function keepRollup(list: OpenList, supplierId: string): void {
  const { summary } = getSupplierDetail(list, supplierId);
  const { supplierExpenseRollups: rollups } = list.read(supplierRollupSlice);
  if (summary.status !== 'ready' || !rollups.value) return;
  const value = new Map(rollups.value).set(supplierId, summary.value.expenses);
  list.write(supplierRollupSlice, { supplierExpenseRollups: { ...rollups, value } });
}
