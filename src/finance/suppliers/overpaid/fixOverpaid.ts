/*
 * Holds the selection of overpaid expenses and sends the corrections, either for one expense or
 * for all selected ones of a supplier. The selection is a set of ids shared across suppliers, and
 * it's matched against the loaded ledger rows each time it's read. Both corrections check the
 * rights, ask the user, and send through sendForm. The batch sends one request after another,
 * collects the failures, and compares them with the ledger before it reports the result.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { createSessionCheck } from '@/core/http/sessionEpoch';
import { isClearRefusal } from '@/core/http/submissionKey';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { expenseFixTargetPaidTzs } from '@/finance/expenses/payRules';
import { showAlert } from '@/platform/dialogs';
import {
  expenseOverpaymentTzs,
  isExpenseOverpaid,
  rollupExpenseRowAmounts,
  sumExpenseOverpaymentTzs,
} from '@/records/expenses/expenseAmounts';
import { readExpenseId } from '@/records/expenses/expenseId';
import { expenseRowInDateRange } from '@/records/expenses/lists/expenseDates';
import type { ReloadHandler, RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { loadSupplierDetail } from '../details/supplierDetail';
import { getSupplierLedger, loadAllSupplierExpenses, supplierLedgerSlice } from '../ledger/supplierLedger';
import { checkDateRange } from '../payments/selectInRange';
import { clearExpensePaymentLines } from './expensePaymentLines';

interface FixState {
  readonly fixSelection: ReadonlySet<string>;
  /**
   * Progress of a running batch, or null when none has started or the last one reached its end.
   */
  readonly fixed: { readonly done: number; readonly total: number } | null;
}

const NOTHING: FixState = { fixSelection: new Set(), fixed: null };
const MOST_NOTES = 3;
const LABEL = fieldList('expense_name', 'expense_type');

/** The selected overpaid expenses of all suppliers. */
export const overpaymentFixSlice: ListSlice<FixState> = {
  id: 'overpaidFixes',
  createInitialState: () => NOTHING,
  // The empty object leaves the state as it is. A change of flags or of user drops both the
  // selection and the progress.
  follow: (_state, now, before) =>
    now.flags === before.flags && now.session.userKey === before.session.userKey ? {} : NOTHING,
};

export const toggleOverpaidExpense: RowAction = (list, expense) => {
  const id = readExpenseId(expense);
  list.write(overpaymentFixSlice, ({ fixSelection }) => {
    const next = new Set(fixSelection);
    // Set.delete returns false if the id wasn't there, and only then is it added. The work is done
    // on a copy, because other readers may still hold the old set.
    if (!next.delete(id)) next.add(id);
    return { fixSelection: next };
  });
};

export function clearOverpaidSelection(list: OpenList): void {
  list.write(overpaymentFixSlice, { fixSelection: new Set() });
}

export function selectOverpaidExpenses(list: OpenList, expenses: readonly Row[]): void {
  // Rows without an id are dropped, because an empty id could not be matched to one expense. The
  // rest joins the earlier selection without duplicates: {a, b} with [b, c] becomes {a, b, c}.
  const ids = expenses.filter(isExpenseOverpaid).map(readExpenseId).filter(Boolean);
  if (ids.length > 0)
    list.write(overpaymentFixSlice, ({ fixSelection }) => ({ fixSelection: new Set([...fixSelection, ...ids]) }));
  else void showAlert('No expenses', 'No overpaid expenses to select.');
}

export function selectOverpaidExpensesInRange(
  list: OpenList,
  expenses: readonly Row[],
  days: { readonly from: string; readonly to: string },
): void {
  const range = checkDateRange(days.from, days.to);
  if (!range) return;
  const inRange = expenses.filter((expense) => expenseRowInDateRange(expense, range.from, range.to));
  // Checked here and not left to selectOverpaidExpenses, so that the alert can tell a range
  // without expenses from one whose expenses aren't overpaid.
  if (inRange.some((expense) => isExpenseOverpaid(expense) && readExpenseId(expense))) {
    selectOverpaidExpenses(list, inRange);
    return;
  }
  void showAlert(
    'No overpaid expenses',
    inRange.length === 0
      ? 'No expenses in that date range.'
      : `Kuna ${inRange.length} gharama kwenye kipindi, lakini hakuna zilizolipwa zaidi ya total.`,
  );
}

/** Newest first. */
export function selectedOverpaidExpenses(list: OpenList, supplierId: string): readonly Row[] {
  const { fixSelection } = list.read(overpaymentFixSlice);
  if (fixSelection.size === 0) return NO_ROWS;
  // An id may stay in the selection after its expense was corrected elsewhere. Testing the current
  // row again keeps such an expense out of the count and out of the next batch.
  return getSupplierLedger(list, supplierId).rows.filter(
    (expense) => fixSelection.has(readExpenseId(expense)) && isExpenseOverpaid(expense),
  );
}

/**
 * One shared array, so that readers get the same reference each time while nothing is selected.
 */
const NO_ROWS: readonly never[] = [];

/** In the order in which the user first opened the suppliers. */
export function countSelectedOverpaidBySupplier(
  list: OpenList,
): readonly { readonly supplierId: string; readonly count: number }[] {
  // Covers just the suppliers with an entry in the ledger slice, since a selected id counts only
  // through a loaded row.
  return Object.keys(list.read(supplierLedgerSlice).ledgers)
    .map((supplierId) => ({ supplierId, count: selectedOverpaidExpenses(list, supplierId).length }))
    .filter(({ count }) => count > 0);
}

/** Sets how much was paid for an expense. Sending this twice does no harm. */
function setPaid(token: string, expense: Row): Promise<unknown> {
  const path = apiPath`/expense-payments/expense/${readExpenseId(expense)}/actual-paid`;
  // Sends the target amount itself, not the difference: with a target of 100 and 130 paid, the
  // body holds 100, not 30.
  return mutateAuthedResource('PUT', path, token, { amount_paid: expenseFixTargetPaidTzs(expense) });
}

export const fixExpenseOverpayment: RowAction = async (list, expense, reload) => {
  const overpaid = expenseOverpaymentTzs(expense);
  const target = expenseFixTargetPaidTzs(expense);
  // Stops silently before asking if the user lacks the right, the row has no id for the path,
  // nothing is overpaid, or the target is below zero.
  if (!list.getSetup().rights.canMutate || !readExpenseId(expense) || overpaid === 0 || target < 0) return;
  const { paid } = rollupExpenseRowAmounts(expense);
  const question = `Set paid to exact expense total ${formatMoneyWhole(target)}? (currently paid ${formatMoneyWhole(paid)}, extra ${formatMoneyWhole(overpaid)}). Extra payment rows will be trimmed or removed.`;
  if (!(await confirmAction('Fix extra payment', question, { confirmText: 'Fix to exact', destructive: true }))) return;
  await sendForm(list, {
    send: (token) => setPaid(token, expense),
    saved: () => clearExpensePaymentLines(list, readExpenseId(expense)),
    reload,
    success: () => ['Fixed', 'Expense payments now match the exact total.'],
    failure: ['Failed', 'Could not fix overpayment.'],
  });
};

interface FailedFix {
  readonly expense: Row;
  readonly error: unknown;
}

/** If one correction fails, the next ones are still sent. */
export async function fixSelectedOverpayments(
  list: OpenList,
  supplierId: string,
  reload: ReloadHandler,
): Promise<void> {
  // Taken once, before the question, so that exactly the expenses counted in the question are
  // sent, even if the selection changes while the dialog is open.
  const expenses = selectedOverpaidExpenses(list, supplierId);
  if (!list.getSetup().rights.canMutate || !supplierId) return;
  if (expenses.length === 0) {
    void showAlert('No expenses selected', 'Select one or more overpaid expenses first.');
    return;
  }
  const extra = formatMoneyWhole(sumExpenseOverpaymentTzs(expenses));
  const question = `Fix ${expenses.length} expense(s)? Total extra to trim: ${extra}. Each will be set to its exact total.`;
  if (!(await confirmAction('Fix all selected', question, { confirmText: 'Fix all', destructive: true }))) return;
  await sendForm(list, {
    // Returns the failures instead of throwing them, so that `success` can report a partly
    // successful batch.
    async send(token) {
      const checkSession = createSessionCheck();
      const failures: FailedFix[] = [];
      for (const [index, expense] of expenses.entries()) {
        // Counts the expenses already tried, failed ones included: three expenses show 0/3, 1/3
        // and 2/3.
        list.write(overpaymentFixSlice, { fixed: { done: index, total: expenses.length } });
        try {
          await setPaid(token, expense);
          clearExpensePaymentLines(list, readExpenseId(expense));
        } catch (error) {
          // Comes before the failure is recorded: if this check throws, the loop ends and the
          // remaining expenses aren't sent.
          checkSession();
          failures.push({ expense, error });
        }
      }
      const tried = new Set(expenses.map(readExpenseId));
      // Removes what was tried, failed or not, and keeps what was selected during the run: {a, b,
      // c} after trying a and b leaves {c}. A failed expense has to be selected again for another
      // attempt.
      list.write(overpaymentFixSlice, ({ fixSelection }) => ({
        fixed: null,
        fixSelection: new Set([...fixSelection].filter((id) => !tried.has(id))),
      }));
      return failures;
    },
    reload,
    success(failures) {
      // With 5 expenses and 2 recorded failures, of which one now shows as exact in the ledger, 1
      // counts as failed and 4 as fixed.
      const failed = failures.filter((failure) => !isFixedAfterAll(list, supplierId, failure));
      const fixed = expenses.length - failed.length;
      if (failed.length === 0) return ['Fixed', `${fixed} expense(s) now match exact totals.`];
      const notes = failed.slice(0, MOST_NOTES).map(({ expense, error }) => {
        const label = firstFilledText(expense, LABEL) || readExpenseId(expense).slice(0, 8);
        return `${label}: ${parseApiError(error, 'Failed')}`;
      });
      // A single unconfirmed write changes the wording for the whole count, because that expense
      // may have been corrected after all.
      const unfixed = failed.some(({ error }) => isUnconfirmedWriteError(error)) ? 'failed or unconfirmed' : 'failed';
      return ['Partial fix', `${fixed} fixed, ${failed.length} ${unfixed}.\n\n${notes.join('\n')}`];
    },
    failure: ['Failed', 'Could not fix overpayment.'],
  });
}

/** If only the answer was lost, the reloaded expenses show whether the correction worked. */
function isFixedAfterAll(list: OpenList, supplierId: string, { expense, error }: FailedFix): boolean {
  const { rows, isComplete } = getSupplierLedger(list, supplierId);
  const now = rows.find((row) => readExpenseId(row) === readExpenseId(expense));
  // A clear refusal stays a failure whatever the row shows. An incomplete ledger or a missing row
  // proves nothing, so these count as failures too.
  return !isClearRefusal(error) && isComplete && now !== undefined && !isExpenseOverpaid(now);
}

/** Reloads a supplier's data after a correction that was started outside the supplier's panel. */
export function createSupplierReloader(list: OpenList, supplierId: string): ReloadHandler {
  return async () => {
    await Promise.all([
      loadAllSupplierExpenses(list, supplierId, { forced: true }),
      loadSupplierDetail(list, supplierId, true),
    ]);
  };
}
