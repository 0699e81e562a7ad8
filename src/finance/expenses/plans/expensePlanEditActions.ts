/*
 * Opens, checks and saves the edit of an existing installment plan. startEdit keeps the plan's
 * values twice, as the fields to change and as the opened state; saveEdit sends the difference
 * between the two, then closes the edit and reloads the list. The store, the loading and the
 * handling of busy state and failures are passed in, so these actions keep no state of their own.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { changedFields } from '@/core/json/sentFields';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';

import { isValidMonthCount, type MonthlyExpenseInstallmentPlan, parseMonthCount } from './expensePlan';
import type { ExpensePlanFields, ExpensePlansStore } from './expensePlansStore';
import { EXPENSE_PLANS_PATH } from './postExpensePlans';

export function createExpensePlanEditActions({ store, load, whileBusy, tellFailure }: ExpensePlansStore) {
  const { getState, setState } = store;
  return {
    startEdit(plan: MonthlyExpenseInstallmentPlan): void {
      if (!plan.id) return;
      const opened = {
        truck: { id: plan.truckId, label: plan.truck },
        supplier: { id: plan.supplierId, label: plan.supplier },
        name: plan.name,
        amount: formatWhole(plan.monthlyAmount),
        months: String(plan.months),
        nextPostDate: plan.nextPostDate,
        description: plan.description,
      };
      setState({ edit: { planId: plan.id, opened, ...opened } });
    },

    async saveEdit(token: string, plan: MonthlyExpenseInstallmentPlan, onPosted?: () => void): Promise<void> {
      const { edit } = getState();
      if (!edit) return;
      // Checked before whileBusy, so a complaint sends nothing and leaves the edit open.
      const complaint = editComplaint(edit, plan.postedMonths);
      if (complaint) return showAlert(...complaint);
      // Both sides go through planBody, so a difference in outer spaces alone doesn't count as a
      // change.
      const changes = changedFields(planBody(edit.opened), planBody(edit));
      if (Object.keys(changes).length === 0) return setState({ edit: null });
      await whileBusy(async () => {
        try {
          await mutateAuthedResource('PATCH', `${EXPENSE_PLANS_PATH}${apiPath`/${plan.id}`}`, token, changes);
        } catch (error) {
          // Returns before the edit is cleared, so what was typed survives a failed save.
          return tellFailure(token, error, 'Could not update installment plan.');
        }
        setState({ edit: null });
        await load(token);
        onPosted?.();
        return showAlert('Plan updated', 'Installment plan changes saved.');
      });
    },
  };
}

/**
 * An empty supplier or description becomes null, not empty text, so that clearing one shows up as
 * a change.
 */
function planBody(plan: ExpensePlanFields) {
  return {
    truck_id: plan.truck.id,
    supplier_id: plan.supplier.id || null,
    expense_name: plan.name.trim(),
    description: plan.description.trim() || null,
    monthly_amount: parseWholeAmountInput(plan.amount),
    installment_count: parseMonthCount(plan.months),
    next_post_date: plan.nextPostDate.trim().slice(0, 10),
  };
}

function editComplaint(
  edit: ExpensePlanFields,
  postedMonths: number,
): readonly [title: string, message: string] | null {
  const months = parseMonthCount(edit.months);
  if (!edit.truck.id) return ['Missing truck', 'Select a truck.'];
  if (!edit.name.trim()) return ['Missing name', 'Expense name is required.'];
  if (!(parseWholeAmountInput(edit.amount) > 0)) {
    return ['Invalid amount', 'Monthly installment amount must be a positive whole number.'];
  }
  if (!isValidMonthCount(months)) return ['Invalid count', 'Number of months must be between 1 and 360.'];
  if (months < postedMonths) {
    return ['Invalid count', `Total months cannot be less than already posted (${postedMonths}).`];
  }
  // The pattern has no end anchor, so a date followed by a time passes too; planBody keeps its
  // first ten characters.
  if (!/^\d{4}-\d\d-\d\d/.test(edit.nextPostDate.trim())) {
    return ['Invalid date', 'Next post date must be YYYY-MM-DD.'];
  }
  return null;
}
