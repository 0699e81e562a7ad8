import { parseApiError } from '@/core/http/errorSentences';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { formatWhole } from '@/core/money/moneyText';
import { readExpenseId } from '@/records/expenses/expenseId';
import { expenseRowTimeMs } from '@/records/expenses/lists/expenseDates';
import { fetchSupplierExpensesPage, SUPPLIER_EXPENSES_PAGE_SIZE } from '@/records/suppliers/supplierExpensesPage';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

/** The expenses of one supplier that are loaded so far. */
export interface SupplierLedger {
  /** Newest first. Old rows stay until a reload is complete. */
  readonly rows: readonly Row[];
  /** The rows that the current load has fetched so far. */
  readonly read: readonly Row[];
  /** Number of rows received, including duplicates. The next page starts here. */
  readonly received: number;
  /** Number of expenses on the server. Null if unknown. */
  readonly total: number | null;
  readonly isComplete: boolean;
  readonly isLoading: boolean;
  /** True if a write may have changed the expenses since they were loaded. */
  readonly isOutdated: boolean;
  readonly error: string;
}

interface LedgerState {
  /** By supplier id. Suppliers that were never loaded have no entry. */
  readonly ledgers: Readonly<Record<string, SupplierLedger>>;
}

export const supplierLedgerSlice: ListSlice<LedgerState> = {
  id: 'supplierLedgers',
  createInitialState: () => ({ ledgers: {} }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { ledgers: {} }),
};

const NO_LEDGER: SupplierLedger = {
  rows: [],
  read: [],
  received: 0,
  total: null,
  isComplete: false,
  isLoading: false,
  isOutdated: false,
  error: '',
};

const NOTHING_READ = { read: [], received: 0, total: null, isComplete: false } as const;
const MOST_PAGES = 500;

export function getSupplierLedger(list: OpenList, supplierId: string): SupplierLedger {
  return list.read(supplierLedgerSlice).ledgers[supplierId] ?? NO_LEDGER;
}

interface Run {
  readonly userKey: string;
  readonly controller: AbortController;
  readonly done: Promise<void>;
}

const runs = new WeakMap<OpenList, Map<string, Run>>();

/**
 * Loads the remaining pages of a supplier's expenses, or all again if `forced` or outdated. If another load starts
 * meanwhile, waits for that one. Never throws: a failure is in `error`.
 */
export async function loadAllSupplierExpenses(
  list: OpenList,
  supplierId: string,
  { forced = false }: { readonly forced?: boolean } = {},
): Promise<SupplierLedger> {
  const { token, userKey } = list.getSetup().session;
  if (!token || !supplierId) return NO_LEDGER;
  const ofList = runs.get(list) ?? new Map<string, Run>();
  runs.set(list, ofList);
  const isOwn = (run: Run | undefined) => run?.userKey === userKey;
  const running = ofList.get(supplierId);
  const isAnew = forced || getSupplierLedger(list, supplierId).isOutdated;
  if (isAnew || !isOwn(running)) {
    if (!isAnew && getSupplierLedger(list, supplierId).isComplete) return getSupplierLedger(list, supplierId);
    running?.controller.abort();
    const controller = new AbortController();
    const isCurrent = () => !controller.signal.aborted && list.getSetup().session.userKey === userKey;
    const change = (changes: Partial<SupplierLedger>) => {
      if (isCurrent()) changeLedger(list, supplierId, (ledger) => ({ ...ledger, ...changes }));
    };
    change({ isLoading: true, isOutdated: false, error: '', ...(isAnew && NOTHING_READ) });
    const done = readPages(list, supplierId, { token, signal: controller.signal, isCurrent, change }).finally(() => {
      change({ isLoading: false });
      if (ofList.get(supplierId)?.controller === controller) ofList.delete(supplierId);
    });
    ofList.set(supplierId, { userKey, controller, done });
  }
  for (let run = ofList.get(supplierId); run && isOwn(run); run = ofList.get(supplierId)) await run.done;
  return getSupplierLedger(list, supplierId);
}

interface Reading {
  readonly token: string;
  readonly signal: AbortSignal;
  isCurrent(): boolean;
  change(changes: Partial<SupplierLedger>): void;
}

async function readPages(list: OpenList, supplierId: string, reading: Reading): Promise<void> {
  const { token, signal, isCurrent, change } = reading;
  try {
    for (let page = 0; page < MOST_PAGES && isCurrent(); page += 1) {
      const { read: before, received: offset, rows: shown } = getSupplierLedger(list, supplierId);
      const { items, total } = await fetchSupplierExpensesPage(token, supplierId, { offset, signal });
      if (!isCurrent()) return;
      const read = mergeExpenses(before, items);
      const received = offset + items.length;
      // If the server sends no total, the last page is one with fewer rows, or one that only repeats known rows.
      const isEnd =
        total === null
          ? items.length !== SUPPLIER_EXPENSES_PAGE_SIZE || read.length === before.length
          : received >= total;
      const isComplete = items.length === 0 || isEnd;
      change({
        read,
        received,
        isComplete,
        rows: newestFirst(isComplete ? read : mergeExpenses(shown, read)),
        total: isComplete ? read.length : total,
      });
      if (isComplete) return;
    }
  } catch (error) {
    const { rows, received, total } = getSupplierLedger(list, supplierId);
    const sentence = parseApiError(error, 'Imeshindwa kupakia.');
    const part = `Showing ${formatWhole(rows.length)} of ${formatWhole(Math.max(rows.length, total ?? received))}. `;
    change({ error: rows.length > 0 ? part + sentence : sentence });
  }
}

/** If an expense comes twice, the newer version replaces the older one. */
function mergeExpenses(known: readonly Row[], next: readonly Row[]): readonly Row[] {
  const rows = new Map<unknown, Row>();
  for (const row of [...known, ...next]) rows.set(readExpenseId(row) || row, row);
  return [...rows.values()];
}

const timeOf = memoizeByObject((expense: Row) => ({ ms: expenseRowTimeMs(expense) }));

function newestFirst(rows: readonly Row[]): readonly Row[] {
  return [...rows].sort((a, b) => timeOf(b).ms - timeOf(a).ms);
}

function changeLedger(list: OpenList, supplierId: string, change: (ledger: SupplierLedger) => SupplierLedger): void {
  list.write(supplierLedgerSlice, ({ ledgers }) => ({
    ledgers: { ...ledgers, [supplierId]: change(ledgers[supplierId] ?? NO_LEDGER) },
  }));
}

/** Shows the result of a write before the expenses are reloaded. */
export function patchLedgerRows(list: OpenList, patch: (expense: Row) => Row): void {
  const patched = (rows: readonly Row[]) => {
    const next = rows.map(patch);
    return next.some((row, index) => row !== rows[index]) ? next : rows;
  };
  for (const [supplierId, { rows, read }] of Object.entries(list.read(supplierLedgerSlice).ledgers)) {
    const next = { rows: patched(rows), read: patched(read) };
    if (next.rows !== rows || next.read !== read) changeLedger(list, supplierId, (ledger) => ({ ...ledger, ...next }));
  }
}

/** Marks the expenses as outdated, so that they are reloaded when the user next opens them. */
export function markSupplierLedgersOutdated(list: OpenList): void {
  for (const supplierId of Object.keys(list.read(supplierLedgerSlice).ledgers)) {
    changeLedger(list, supplierId, (ledger) => ({ ...ledger, isOutdated: true }));
  }
}
