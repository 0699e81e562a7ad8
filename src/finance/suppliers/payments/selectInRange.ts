import { supplierPaySkipReason } from '@/finance/expenses/payRules';
import { showAlert } from '@/platform/dialogs';
import { readExpenseId } from '@/records/expenses/expenseId';
import { expenseRowInDateRange, supplierPaySkipLabel } from '@/records/expenses/lists/expenseDates';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { createPayableExpenseCheck, paySelectionSlice, selectExpensesToPay } from './paySelection';

const MOST_UNPAYABLE = 8;
const MOST_SKIPPED = 6;

/** A missing start or end leaves the range open. If the range can't be used, tells the user why and returns null. */
export function checkDateRange(from: string, to: string): { readonly from: string; readonly to: string } | null {
  const range = { from: from.trim(), to: to.trim() };
  const fault =
    (range.from && range.to && range.from > range.to && 'Start date must be on or before end date.') ||
    (!range.from && !range.to && 'Set From and/or To date first.');
  if (!fault) return range;
  void showAlert('Date range', fault);
  return null;
}

export function selectPayableExpenses(list: OpenList, expenses: readonly Row[]): void {
  const payable = expenses.filter(createPayableExpenseCheck(list)).filter(readExpenseId);
  if (payable.length > 0) selectExpensesToPay(list, payable, 'add');
  else void showAlert('No expenses', 'No unpaid payable expenses to select.');
}

/** Also tells the user which expenses were skipped, and why. */
export function selectPayableExpensesInRange(
  list: OpenList,
  expenses: readonly Row[],
  days: { readonly from: string; readonly to: string },
): void {
  const range = checkDateRange(days.from, days.to);
  if (!range) return;
  const isPayable = createPayableExpenseCheck(list);
  const sort = list.getSetup().flags.isIndirectExpensesEndpoint ? 'monthly' : 'route';
  const inRange = expenses.filter((expense) => expenseRowInDateRange(expense, range.from, range.to));
  const payable = inRange.filter((expense) => readExpenseId(expense) && isPayable(expense));
  const chosen = new Set(payable);
  const skipped = inRange
    .filter((expense) => !chosen.has(expense))
    .map((expense) => ({
      label: supplierPaySkipLabel(expense),
      reason: readExpenseId(expense) ? supplierPaySkipReason(expense, sort) : 'haijatambulika',
    }));

  if (inRange.length === 0) {
    void showAlert('No expenses', 'No expenses in that date range.');
    return;
  }
  const more = (shown: number) => (skipped.length > shown ? `… na ${skipped.length - shown} zingine` : '');
  if (payable.length === 0) {
    list.write(paySelectionSlice, { skipNote: '' });
    const facts = skipped.slice(0, MOST_UNPAYABLE).map(({ label, reason }) => `• ${label}\n  (${reason})`);
    const head = `Kuna ${inRange.length} gharama kwenye kipindi, lakini haziwezi kulipwa kwa batch:`;
    void showAlert('No payable expenses', [head, ...facts, more(MOST_UNPAYABLE)].filter(Boolean).join('\n\n'));
    return;
  }
  selectExpensesToPay(list, payable, 'add');
  if (skipped.length === 0) return;
  list.write(paySelectionSlice, {
    skipNote: `${payable.length} selected · ${skipped.length} skipped (in range but not batch-payable)`,
  });
  const facts = skipped.slice(0, MOST_SKIPPED).map(({ label, reason }) => `• ${label} — ${reason}`);
  void showAlert(
    `${payable.length} selected, ${skipped.length} skipped`,
    [
      `Kuna ${inRange.length} kwenye kipindi. ${payable.length} zimechaguliwa.`,
      ['Zilizorukwa:', ...facts, more(MOST_SKIPPED)].filter(Boolean).join('\n'),
      'Excel inaonyesha gharama zote; batch pay inachagua tu zisizolipwa za supplier.',
    ].join('\n\n'),
  );
}
