import { parseApiError } from '@/core/http/errorSentences';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { fetchExpensesMatchingForExport } from '@/core/server-calls/matchingExpenses';
import { isRouteExpensesListExact } from '@/finance/expenses/list/expenseSlice';
import { expenseSource } from '@/finance/expenses/list/expenseSource';
import { patchExpenseRowAfterSupplierFullPay } from '@/finance/expenses/payRules';
import { showAlert } from '@/platform/dialogs';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readExpenseSupplierId } from '@/records/expenses/expensePayment';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { NEW_RECORD, recordForms } from '@/resource-list/forms/recordForms';
import { isSending, sendForm } from '@/resource-list/forms/sendForm';

import { loadAllSupplierExpenses, patchLedgerRows } from '../ledger/supplierLedger';
import {
  type PaySelection,
  paySelectionSlice,
  type SupplierPayRow,
  selectedPayRows,
  sumToPay,
  unselectPaid,
} from './paySelection';
import { closePaidExpenses, postExpensePayments } from './postExpensePayments';

export const supplierPaymentForms = recordForms('supplierPayments', { payment_date: '', description: '' });

interface PayProgress {
  /** How many expenses of a payment are done, while it runs. */
  readonly done: number;
  readonly total: number;
}

export const payProgressSlice: ListSlice<PayProgress> = {
  id: 'supplierPayProgress',
  first: () => ({ done: 0, total: 0 }),
};

interface Result {
  readonly recorded: readonly SupplierPayRow[];
  /** What the user reads of it. */
  readonly told: readonly [title: string, message: string];
}

/** Books the selected expenses as paid in full, each once. */
export async function recordSupplierExpensePayments(list: OpenList): Promise<void> {
  const rows = selectedPayRows(list);
  const form = supplierPaymentForms.at(list, NEW_RECORD);
  const date = form.state.draft.payment_date.trim();
  const description = form.state.draft.description.trim();
  if (!list.opening().rights.canMutate || isSending(list)) return;
  if (!/^\d{4}-\d\d-\d\d$/.test(date)) {
    form.showErrors({ payment_date: date ? 'Use YYYY-MM-DD.' : 'Payment date is required.' });
    void showAlert('Payment', date ? 'Use YYYY-MM-DD.' : 'Payment date is required.');
    return;
  }
  if (rows.length === 0) {
    void showAlert('Nothing to pay', 'Selected rows have no unpaid balance.');
    return;
  }
  const sort = list.opening().flags.isIndirectExpensesEndpoint ? 'monthly' : 'route';
  list.write(payProgressSlice, { done: 0, total: rows.length });
  await sendForm<Result>(list, {
    // It stays open until every expense is paid.
    form: { key: '', refuse: form.showErrors, finish: () => {} },
    async send(token) {
      const ids = new Set(rows.map(({ id }) => id));
      const unread = list.read(paySelectionSlice).unread.filter(({ id }) => ids.has(id));
      if (unread.length > 0) return settleUnread(list, unread, sort);
      const onProgress = (done: number) => list.write(payProgressSlice, { done });
      const { recorded, unclear, failure } = await postExpensePayments(token, {
        sort,
        rows,
        date,
        description,
        onProgress,
      });
      if (unclear.length > 0) return settleUnclear(list, { recorded, unclear, failure }, sort);
      if (failure === null) return { recorded, told: ['Success', successText(recorded)] };
      // Most are refused because a colleague has paid them meanwhile.
      void readOwedAgain(list);
      if (recorded.length === 0) throw failure;
      return { recorded, told: ['Payment failed', joinFilled([sentenceOf(failure), partText(recorded)], '\n\n')] };
    },
    saved: ({ recorded }) => {
      showAsPaid(list, recorded);
      if (selectedPayRows(list).length > 0) return;
      form.finish();
      list.closeDialog();
    },
    // Long lists take their time: they come in the background.
    async readAgain() {
      void list.reload();
    },
    success: ({ told }) => told,
    failure: ['Payment failed', 'Could not record one or more payments.'],
  });
}

const sentenceOf = (failure: unknown) => parseApiError(failure, 'Could not record one or more payments.');

const successText = (recorded: readonly SupplierPayRow[]) =>
  `${recordedText(recorded)} total. List will refresh in the background.`;

function recordedText(recorded: readonly SupplierPayRow[]): string {
  return `${recorded.length} payment(s) recorded — ${formatMoneyWhole(sumToPay(recorded))}`;
}

const partText = (recorded: readonly SupplierPayRow[]) =>
  `${recordedText(recorded)}. The others are still unpaid and stay selected.`;

type Sort = Parameters<typeof closePaidExpenses>[0];

interface Unsettled {
  readonly recorded: readonly SupplierPayRow[];
  readonly unclear: readonly SupplierPayRow[];
  readonly failure: unknown;
}

/** Without a clear answer the books decide: what they have as paid counts as recorded. */
async function settleUnclear(list: OpenList, { recorded, unclear, failure }: Unsettled, sort: Sort): Promise<Result> {
  const paid = await paidInBooks(list, unclear);
  if (!paid) {
    list.write(paySelectionSlice, (before) => ({ unread: [...before.unread, ...unclear] }));
    const known = recorded.length > 0 && partText(recorded);
    return { recorded, told: ['Not confirmed', joinFilled([sentenceOf(failure), known, STILL_UNREAD], '\n\n')] };
  }
  await closePaidExpenses(
    sort,
    paid.map(({ id }) => id),
  );
  const all = [...recorded, ...paid];
  if (paid.length === unclear.length && !hasMore(list, all)) {
    return {
      recorded: all,
      told: ['Success', `The answer was lost, but the books have the payments. ${successText(all)}`],
    };
  }
  const told =
    all.length > 0 ? partText(all) : 'The books have none of these payments so far. All expenses stay selected.';
  return { recorded: all, told: ['Not confirmed', joinFilled([told, MAY_COME], '\n\n')] };
}

const STILL_UNREAD =
  'The unpaid amounts could not be read again, so the expenses stay selected. The next try looks them up before anything is paid.';
const MAY_COME =
  'The server may still be working on the payment that had no answer: look again before you pay the rest.';

/** Nothing is sent before the books have told what became of the last payment. */
async function settleUnread(list: OpenList, unread: PaySelection['unread'], sort: Sort): Promise<Result> {
  const paid = await paidInBooks(list, unread);
  if (!paid) return { recorded: [], told: ['Not confirmed', STILL_UNREAD] };
  list.write(paySelectionSlice, (before) => ({ unread: before.unread.filter((each) => !unread.includes(each)) }));
  await closePaidExpenses(
    sort,
    paid.map(({ id }) => id),
  );
  const found = paid.length > 0 ? `${recordedText(paid)} by the last try.` : 'The last try recorded nothing.';
  const rest =
    hasMore(list, paid) && 'The selected expenses are still unpaid. Look at them and record the payment again.';
  return { recorded: paid, told: ['Payments looked up', joinFilled([found, rest], ' ')] };
}

function hasMore(list: OpenList, recorded: readonly SupplierPayRow[]): boolean {
  const done = new Set(recorded.map(({ id }) => id));
  return selectedPayRows(list).some(({ id }) => !done.has(id));
}

/** After a payment that had no answer was settled elsewhere. */
export async function readOwedAgain(list: OpenList): Promise<void> {
  await paidInBooks(list, selectedPayRows(list));
  await list.reload();
}

/** Which of these the server has as paid by now; null while it can't be asked about all of them. */
async function paidInBooks(list: OpenList, rows: readonly SupplierPayRow[]): Promise<readonly SupplierPayRow[] | null> {
  const { flags } = list.opening();
  const suppliers = new Set(rows.map(({ expense }) => readExpenseSupplierId(expense)));
  const books = new Map<string, Row>();
  const note = (expenses: readonly Row[]) => {
    for (const expense of expenses) books.set(readExpenseId(expense), expense);
  };
  // An expense that was paid from a bank account stands in no supplier's ledger.
  if (flags.isIndirectExpensesEndpoint || suppliers.delete('')) {
    const listed = await readListed(list);
    if (!listed) return null;
    note(listed);
  }
  if (!flags.isIndirectExpensesEndpoint) {
    const ledgers = await Promise.all(
      [...suppliers].map((supplierId) => loadAllSupplierExpenses(list, supplierId, { forced: true })),
    );
    for (const { read } of ledgers) note(read);
  }
  if (!rows.every(({ id }) => books.has(id))) return null;
  return rows.filter(({ id }) => routeExpenseUnpaidBalanceTzs(books.get(id) ?? {}) === 0);
}

/** The list's expenses anew; null after a failure. */
async function readListed(list: OpenList): Promise<readonly Row[] | null> {
  const { flags, session } = list.opening();
  if (isRouteExpensesListExact(flags) && session.token) {
    // It may show one page of them, or only the unpaid ones.
    const search = expenseSource.filters?.(list).search;
    const found = fetchExpensesMatchingForExport(session.token, { search, includeQa: true });
    return found.then(
      ({ rows }) => rows,
      () => null,
    );
  }
  const { answers } = list.read(loadSlice);
  await list.reload();
  return list.read(loadSlice).answers === answers ? null : list.rows('loaded');
}

/** At once, before the lists have come anew. */
function showAsPaid(list: OpenList, recorded: readonly SupplierPayRow[]): void {
  const sort = list.opening().flags.isIndirectExpensesEndpoint ? 'monthly' : 'route';
  const paid = new Map(recorded.map(({ id, unpaid }) => [id, unpaid]));
  const isPaid = (expense: Row) => paid.has(readExpenseId(expense)) && routeExpenseUnpaidBalanceTzs(expense) > 0;
  const patch = (expense: Row) =>
    isPaid(expense)
      ? patchExpenseRowAfterSupplierFullPay(expense, paid.get(readExpenseId(expense)) ?? 0, sort)
      : expense;
  if (list.opening().flags.isExpenseLikeEndpoint) list.putRows(list.rows('loaded').filter(isPaid).map(patch));
  patchLedgerRows(list, patch);
  unselectPaid(list, new Set(paid.keys()));
}
