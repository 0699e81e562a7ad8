import { parseApiError } from '@/core/http/errorSentences';
import { createSessionCheck } from '@/core/http/sessionEpoch';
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
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { createRecordForms, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { isSending, sendForm } from '@/resource-list/forms/sendForm';

import { loadAllSupplierExpenses, patchLedgerRows } from '../ledger/supplierLedger';
import {
  type PaySelection,
  paySelectionSlice,
  type SupplierPayRow,
  selectedPayRows,
  sumUnpaidExpenses,
  unselectPaidExpenses,
} from './paySelection';
import { closePaidExpenseSubmissions, postExpensePayments } from './postExpensePayments';

export const supplierPaymentForms = createRecordForms('supplierPayments', { payment_date: '', description: '' });

interface PayProgress {
  /** Number of expenses paid so far. */
  readonly done: number;
  readonly total: number;
}

export const payProgressSlice: ListSlice<PayProgress> = {
  id: 'supplierPayProgress',
  createInitialState: () => ({ done: 0, total: 0 }),
};

interface Result {
  readonly recorded: readonly SupplierPayRow[];
  /** The alert for the user. */
  readonly alertTexts: readonly [title: string, message: string];
}

export async function recordSupplierExpensePayments(list: OpenList): Promise<void> {
  const rows = selectedPayRows(list);
  const form = supplierPaymentForms.getForm(list, NEW_RECORD_ID);
  const date = form.state.draft.payment_date.trim();
  const description = form.state.draft.description.trim();
  if (!list.getSetup().rights.canMutate || isSending(list)) return;
  if (!/^\d{4}-\d\d-\d\d$/.test(date)) {
    form.showErrors({ payment_date: date ? 'Use YYYY-MM-DD.' : 'Payment date is required.' });
    void showAlert('Payment', date ? 'Use YYYY-MM-DD.' : 'Payment date is required.');
    return;
  }
  if (rows.length === 0) {
    void showAlert('Nothing to pay', 'Selected rows have no unpaid balance.');
    return;
  }
  const sort = list.getSetup().flags.isIndirectExpensesEndpoint ? 'monthly' : 'route';
  list.write(payProgressSlice, { done: 0, total: rows.length });
  await sendForm<Result>(list, {
    // The form closes only when all selected expenses are paid.
    form: { key: '', showRefusal: form.showErrors, closeAndReset: () => {} },
    async send(token) {
      const ids = new Set(rows.map(({ id }) => id));
      const unread = list.read(paySelectionSlice).unread.filter(({ id }) => ids.has(id));
      if (unread.length > 0) return settleUnread(list, unread, sort);
      const checkSession = createSessionCheck();
      const changed = await showChangedAmounts(list, rows, sort);
      checkSession();
      if (changed) return changed;
      const onProgress = (done: number) => list.write(payProgressSlice, { done });
      const { recorded, unclear, failure } = await postExpensePayments(token, {
        sort,
        rows,
        date,
        description,
        onProgress,
      });
      if (unclear.length > 0) return settleUnclear(list, { recorded, unclear, failure }, sort);
      if (failure === null) return { recorded, alertTexts: ['Success', successText(recorded)] };
      // The server usually refuses because a colleague has already paid them.
      void reloadSelectedExpenses(list);
      if (recorded.length === 0) throw failure;
      return {
        recorded,
        alertTexts: ['Payment failed', joinFilled([sentenceOf(failure), partText(recorded)], '\n\n')],
      };
    },
    saved: ({ recorded }) => {
      showAsPaid(list, recorded);
      if (selectedPayRows(list).length > 0) return;
      form.closeAndReset();
      list.closeDialog();
    },
    // Don't wait for the reload, because long lists take a while.
    async reload() {
      void list.reload();
    },
    success: ({ alertTexts }) => alertTexts,
    failure: ['Payment failed', 'Could not record one or more payments.'],
  });
}

const sentenceOf = (failure: unknown) => parseApiError(failure, 'Could not record one or more payments.');

const successText = (recorded: readonly SupplierPayRow[]) =>
  `${recordedText(recorded)} total. List will refresh in the background.`;

function recordedText(recorded: readonly SupplierPayRow[]): string {
  return `${recorded.length} payment(s) recorded — ${formatMoneyWhole(sumUnpaidExpenses(recorded))}`;
}

const partText = (recorded: readonly SupplierPayRow[]) =>
  `${recordedText(recorded)}. The others are still unpaid and stay selected.`;

type Sort = Parameters<typeof closePaidExpenseSubmissions>[0];

/**
 * Loads the selected expenses again before they are paid. If a colleague has paid or corrected some of them, the new
 * amounts are shown. Null if nothing has changed, or if the expenses can't all be loaded.
 */
async function showChangedAmounts(list: OpenList, rows: readonly SupplierPayRow[], sort: Sort): Promise<Result | null> {
  const latest = await loadPayRowsAgain(list, rows);
  const changed = latest?.filter(({ unpaid }, index) => unpaid !== rows[index]?.unpaid) ?? [];
  if (changed.length === 0) return null;
  await closePaidExpenseSubmissions(sort, idsOf(changed.filter(({ unpaid }) => unpaid === 0)));
  const expenses = new Map(changed.map(({ id, expense }) => [id, expense]));
  const isChanged = (expense: Row) => expenses.has(readExpenseId(expense));
  const patch = (expense: Row) => ({ ...expense, ...expenses.get(readExpenseId(expense)) });
  if (list.getSetup().flags.isExpenseLikeEndpoint) list.putRows(list.rows('loaded').filter(isChanged).map(patch));
  list.write(paySelectionSlice, ({ found }) => ({ found: found.map(patch) }));
  const left = selectedPayRows(list);
  const message =
    left.length > 0
      ? `Some of these expenses were paid or changed meanwhile, so no payment was recorded. Still unpaid: ${left.length} — ${formatMoneyWhole(sumUnpaidExpenses(left))}. Check them, then record the payment again.`
      : 'These expenses were paid meanwhile, so no further payment was recorded.';
  return { recorded: [], alertTexts: ['Amounts have changed', message] };
}

const idsOf = (rows: readonly SupplierPayRow[]) => rows.map(({ id }) => id);

interface Unsettled {
  readonly recorded: readonly SupplierPayRow[];
  readonly unclear: readonly SupplierPayRow[];
  readonly failure: unknown;
}

/** If a payment is unconfirmed, expenses that the server shows as paid count as recorded. */
async function settleUnclear(list: OpenList, { recorded, unclear, failure }: Unsettled, sort: Sort): Promise<Result> {
  const paid = await paidInBooks(list, unclear);
  if (!paid) {
    list.write(paySelectionSlice, (before) => ({ unread: [...before.unread, ...unclear] }));
    const known = recorded.length > 0 && partText(recorded);
    return { recorded, alertTexts: ['Not confirmed', joinFilled([sentenceOf(failure), known, STILL_UNREAD], '\n\n')] };
  }
  await closePaidExpenseSubmissions(sort, idsOf(paid));
  const all = [...recorded, ...paid];
  if (paid.length === unclear.length && !hasMore(list, all)) {
    return {
      recorded: all,
      alertTexts: ['Success', `The connection dropped, but the payments were recorded. ${successText(all)}`],
    };
  }
  const told =
    all.length > 0 ? partText(all) : 'None of these payments has been recorded so far. All expenses stay selected.';
  return { recorded: all, alertTexts: ['Not confirmed', joinFilled([told, MAY_COME], '\n\n')] };
}

const STILL_UNREAD =
  "Couldn't check whether the expenses are paid, so they stay selected. When you try again, we check this before anything is paid.";
const MAY_COME = 'The payment may still go through. Check again before you pay the rest.';

/** Checks an earlier unconfirmed payment before anything new is sent. */
async function settleUnread(list: OpenList, unread: PaySelection['unread'], sort: Sort): Promise<Result> {
  const paid = await paidInBooks(list, unread);
  if (!paid) return { recorded: [], alertTexts: ['Not confirmed', STILL_UNREAD] };
  list.write(paySelectionSlice, (before) => ({ unread: before.unread.filter((each) => !unread.includes(each)) }));
  await closePaidExpenseSubmissions(sort, idsOf(paid));
  const found =
    paid.length > 0 ? `Your last payment went through: ${recordedText(paid)}.` : 'Your last payment was not recorded.';
  const rest =
    hasMore(list, paid) && 'The selected expenses are still unpaid. Check them, then record the payment again.';
  return { recorded: paid, alertTexts: ['Last payment checked', joinFilled([found, rest], ' ')] };
}

function hasMore(list: OpenList, recorded: readonly SupplierPayRow[]): boolean {
  const done = new Set(recorded.map(({ id }) => id));
  return selectedPayRows(list).some(({ id }) => !done.has(id));
}

/** Call this when the user has settled an unconfirmed payment. */
export async function reloadSelectedExpenses(list: OpenList): Promise<void> {
  await paidInBooks(list, selectedPayRows(list));
  await list.reload();
}

/** The expenses that the server shows as paid. Null if they can't all be loaded. */
async function paidInBooks(list: OpenList, rows: readonly SupplierPayRow[]): Promise<readonly SupplierPayRow[] | null> {
  const latest = await loadPayRowsAgain(list, rows);
  return latest && rows.filter((_row, index) => latest[index]?.unpaid === 0);
}

/** The same expenses in the same order, as the server has them now. Null if they can't all be loaded. */
async function loadPayRowsAgain(
  list: OpenList,
  rows: readonly SupplierPayRow[],
): Promise<readonly SupplierPayRow[] | null> {
  const { flags } = list.getSetup();
  const suppliers = new Set(rows.map(({ expense }) => readExpenseSupplierId(expense)));
  const books = new Map<string, Row>();
  const note = (expenses: readonly Row[]) => {
    for (const expense of expenses) books.set(readExpenseId(expense), expense);
  };
  // Expenses that were paid from a bank account have no supplier.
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
  const latest = rows.flatMap(({ id }) => {
    const expense = books.get(id);
    return expense ? [{ id, expense, unpaid: routeExpenseUnpaidBalanceTzs(expense) }] : [];
  });
  return latest.length === rows.length ? latest : null;
}

/** Reloads the expenses of the list. Null if that fails. */
async function readListed(list: OpenList): Promise<readonly Row[] | null> {
  const { flags, session } = list.getSetup();
  if (isRouteExpensesListExact(flags) && session.token) {
    // The list may have only one page, or only unpaid expenses.
    const search = expenseSource.filters?.(list).search;
    const found = fetchExpensesMatchingForExport(session.token, { search, includeQa: true });
    return found.then(
      ({ rows }) => rows,
      () => null,
    );
  }
  const { answerCount } = list.read(loadStateSlice);
  await list.reload();
  return list.read(loadStateSlice).answerCount === answerCount ? null : list.rows('loaded');
}

/** Shows the payments at once, before the lists are reloaded. */
function showAsPaid(list: OpenList, recorded: readonly SupplierPayRow[]): void {
  const sort = list.getSetup().flags.isIndirectExpensesEndpoint ? 'monthly' : 'route';
  const paid = new Map(recorded.map(({ id, unpaid }) => [id, unpaid]));
  const isPaid = (expense: Row) => paid.has(readExpenseId(expense)) && routeExpenseUnpaidBalanceTzs(expense) > 0;
  const patch = (expense: Row) =>
    isPaid(expense)
      ? patchExpenseRowAfterSupplierFullPay(expense, paid.get(readExpenseId(expense)) ?? 0, sort)
      : expense;
  if (list.getSetup().flags.isExpenseLikeEndpoint) list.putRows(list.rows('loaded').filter(isPaid).map(patch));
  patchLedgerRows(list, patch);
  unselectPaidExpenses(list, new Set(paid.keys()));
}
