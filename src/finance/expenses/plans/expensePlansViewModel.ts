import type { StoreApi } from 'zustand/vanilla';

import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isClearRefusal } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';

import type { MonthlyExpenseInstallmentPlan } from './expensePlan';
import { createExpensePlanEditActions } from './expensePlanEditActions';
import { createExpensePlansStore, type ExpensePlansState } from './expensePlansStore';
import { createNewExpensePlanActions } from './newExpensePlanActions';
import { EXPENSE_PLANS_PATH } from './postExpensePlans';

export interface ExpensePlansViewModel {
  readonly store: StoreApi<ExpensePlansState>;
  load(token: string): Promise<void>;
  createPlan(token: string, onPosted?: () => void): Promise<void>;
  startEdit(plan: MonthlyExpenseInstallmentPlan): void;
  saveEdit(token: string, plan: MonthlyExpenseInstallmentPlan, onPosted?: () => void): Promise<void>;
  cancelPlan(token: string, plan: MonthlyExpenseInstallmentPlan): Promise<void>;
  runDueInstallments(token: string, onPosted?: () => void): Promise<void>;
}

const RUN_TIMEOUT_MS = 120_000;

export function createExpensePlansViewModel(): ExpensePlansViewModel {
  const room = createExpensePlansStore();
  const { store, load, whileBusy, tellFailure } = room;
  return {
    store,
    load,
    ...createNewExpensePlanActions(room),
    ...createExpensePlanEditActions(room),

    async cancelPlan(token, plan) {
      if (!plan.id) return;
      const question = 'Stop future auto-posts? Already posted indirect expenses stay in the list.';
      const isSure = await showChoiceDialog('Cancel plan', question, [
        { label: 'No', value: false, tone: 'cancel' },
        { label: 'Cancel plan', value: true, tone: 'destructive' },
      ]);
      if (!isSure) return;
      await whileBusy(async () => {
        try {
          await mutateAuthedResource('POST', `${EXPENSE_PLANS_PATH}${apiPath`/${plan.id}/cancel`}`, token, {});
        } catch (error) {
          return tellFailure(token, error, 'Could not cancel plan.');
        }
        if (store.getState().edit?.planId === plan.id) store.setState({ edit: null });
        await load(token);
      });
    },

    async runDueInstallments(token, onPosted) {
      await whileBusy(async () => {
        let reply: unknown;
        try {
          reply = await mutateAuthedResource(
            'POST',
            `${EXPENSE_PLANS_PATH}/run-due`,
            token,
            {},
            { timeoutMs: RUN_TIMEOUT_MS },
          );
        } catch (error) {
          if (!isClearRefusal(error)) onPosted?.();
          return tellFailure(token, error, 'Could not post due installments.');
        }
        await load(token);
        onPosted?.();
        return showAlert(...runOutcome(reply));
      });
    },
  };
}

function runOutcome(reply: unknown): readonly [title: string, message: string] {
  const { expensesPosted, plansChecked, errors } = isJsonRecord(reply) ? reply : {};
  const [posted, checked] = [expensesPosted, plansChecked].map((count) => Math.round(amountOrZero(count)));
  const lines = readRecords(errors)
    .slice(0, 5)
    .map(({ expense_name, plan_id, error }) => {
      const plan = fieldText(expense_name) || fieldText(plan_id) || 'Plan';
      return `${plan}: ${fieldText(error) || 'Failed'}`;
    });
  if (lines.length > 0 && posted) {
    return ['Partially posted', [`Posted ${posted} of ${checked} due plan(s).`, '', 'Errors:', ...lines].join('\n')];
  }
  if (lines.length > 0) return ['Failed', lines.join('\n')];
  if (posted) return ['Installments posted', `Posted ${posted} indirect expense(s) from ${checked} due plan(s).`];
  return [
    'Nothing due',
    checked ? 'Due plans were checked but no new expenses were posted.' : 'No installment plans are due today.',
  ];
}
