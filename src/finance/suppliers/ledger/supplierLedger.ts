import { parseApiError } from '@/core/http/errorSentences';
import { oncePer } from '@/core/json/oncePer';
import { formatWhole } from '@/core/money/moneyText';
import { readExpenseId } from '@/records/expenses/expenseId';
import { expenseRowTimeMs } from '@/records/expenses/lists/expenseDates';
import { EXPENSE_PAGE_SIZE, fetchSupplierExpensesPage } from '@/records/suppliers/supplierExpensesPage';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

/** The expenses of one supplier, as far as they have come. */
export interface SupplierLedger {
  /** Newest first. While they are read anew, those from before stay until the new ones are complete. */
  readonly rows: readonly Row[];
  /** What the present reading has brought. */
  readonly read: readonly Row[];
  /** How many rows it was sent, those that came twice among them: there the next page begins. */
  readonly received: number;
  /** How many there are; null while nobody knows. */
  readonly total: number | null;
  readonly isComplete: boolean;
  readonly isLoading: boolean;
  /** Something may have changed since they were asked for. */
  readonly isOutdated: boolean;
  readonly error: string;
}

interface LedgerState {
  /** By supplier id; a supplier whose expenses were never asked for has no entry. */
  readonly ledgers: Readonly<Record<string, SupplierLedger>>;
}

export const supplierLedgerSlice: ListSlice<LedgerState> = {
  id: 'supplierLedgers',
  first: () => ({ ledgers: {} }),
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

export function ledgerOf(list: OpenList, supplierId: string): SupplierLedger {
  return list.read(supplierLedgerSlice).ledgers[supplierId] ?? NO_LEDGER;
}

interface Run {
  readonly userKey: string;
  readonly controller: AbortController;
  readonly done: Promise<void>;
}

const runs = new WeakMap<OpenList, Map<string, Run>>();

/**
 * Completes a supplier's expenses page by page, or reads them all anew when `forced` or outdated. Ends when no reading
 * of them is under way any more, also for whoever was overtaken, and never fails: the ledger has the sentence.
 */
export async function loadAllSupplierExpenses(
  list: OpenList,
  supplierId: string,
  { forced = false }: { readonly forced?: boolean } = {},
): Promise<SupplierLedger> {
  const { token, userKey } = list.opening().session;
  if (!token || !supplierId) return NO_LEDGER;
  const ofList = runs.get(list) ?? new Map<string, Run>();
  runs.set(list, ofList);
  const isOwn = (run: Run | undefined) => run?.userKey === userKey;
  const running = ofList.get(supplierId);
  const isAnew = forced || ledgerOf(list, supplierId).isOutdated;
  if (isAnew || !isOwn(running)) {
    if (!isAnew && ledgerOf(list, supplierId).isComplete) return ledgerOf(list, supplierId);
    running?.controller.abort();
    const controller = new AbortController();
    const isCurrent = () => !controller.signal.aborted && list.opening().session.userKey === userKey;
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
  return ledgerOf(list, supplierId);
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
      const { read: before, received: offset, rows: shown } = ledgerOf(list, supplierId);
      const { items, total } = await fetchSupplierExpensesPage(token, supplierId, { offset, signal });
      if (!isCurrent()) return;
      const read = mergeExpenses(before, items);
      const received = offset + items.length;
      // A server that counts nothing ends with a page of another size, or gives the same one for ever.
      const isEnd =
        total === null ? items.length !== EXPENSE_PAGE_SIZE || read.length === before.length : received >= total;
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
    const { rows, received, total } = ledgerOf(list, supplierId);
    const sentence = parseApiError(error, 'Imeshindwa kupakia.');
    const part = `Showing ${formatWhole(rows.length)} of ${formatWhole(Math.max(rows.length, total ?? received))}. `;
    change({ error: rows.length > 0 ? part + sentence : sentence });
  }
}

/** Of an expense that comes again, the later record holds, in the place of the first. */
function mergeExpenses(known: readonly Row[], next: readonly Row[]): readonly Row[] {
  const rows = new Map<unknown, Row>();
  for (const row of [...known, ...next]) rows.set(readExpenseId(row) || row, row);
  return [...rows.values()];
}

const timeOf = oncePer((expense: Row) => ({ ms: expenseRowTimeMs(expense) }));

function newestFirst(rows: readonly Row[]): readonly Row[] {
  return [...rows].sort((a, b) => timeOf(b).ms - timeOf(a).ms);
}

function changeLedger(list: OpenList, supplierId: string, change: (ledger: SupplierLedger) => SupplierLedger): void {
  list.write(supplierLedgerSlice, ({ ledgers }) => ({
    ledgers: { ...ledgers, [supplierId]: change(ledgers[supplierId] ?? NO_LEDGER) },
  }));
}

/** For a write whose result is known before the expenses have been read again. */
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

/** Whoever looks at them next reads them anew. */
export function doubtSupplierLedgers(list: OpenList): void {
  for (const supplierId of Object.keys(list.read(supplierLedgerSlice).ledgers)) {
    changeLedger(list, supplierId, (ledger) => ({ ...ledger, isOutdated: true }));
  }
}
