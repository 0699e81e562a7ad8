import { newRequestKey } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { offerCorrection } from '@/ui/submissions/earlierRecord';

import { formatInstallmentConversion, type InstallmentCalculation, resolveInstallmentTzs } from './expensePlan';
import { createExpensePlanDraft, type ExpensePlanDraft, type ExpensePlansStore } from './expensePlansStore';
import { formatPlanPostingResult, type PlanPostingResult, postExpensePlans } from './postExpensePlans';

export function createNewExpensePlanActions({ store, load, whileBusy, tellFailure }: ExpensePlansStore) {
  const { getState, setState } = store;
  /** Changes only when all plans are booked, so that a retry doesn't book them twice. */
  let formKey = newRequestKey();

  /** Trucks whose plan wasn't booked as typed stay selected. */
  async function showPosted(
    token: string,
    { saved, left, earlier, hasUnclear }: PlanPostingResult,
    onPosted?: () => void,
  ): Promise<void> {
    const trucks = [...left, ...earlier.map(({ truck }) => truck)];
    // Nothing is left to retry, so the next plans are new ones.
    if (left.length === 0) formKey = newRequestKey();
    setState({ trucks, ...(trucks.length === 0 && { truckSearch: '', form: createExpensePlanDraft() }) });
    if (saved + earlier.length === 0 && !hasUnclear) return;
    await load(token);
    onPosted?.();
  }

  /** Offers to correct plans that an earlier attempt booked with other values. */
  async function correctEarlier(token: string, posted: PlanPostingResult, onPosted?: () => void): Promise<void> {
    const records = posted.earlier.map(({ record }) => record);
    const correct = async () => {
      try {
        for (const record of records) await record.correct?.(token);
        return true;
      } catch (error) {
        await tellFailure(token, error, 'Could not update installment plan.');
        return false;
      }
    };
    if (records.length === 0 || !(await offerCorrection(records, correct))) return;
    await showPosted(token, { ...posted, earlier: [] }, onPosted);
    await showAlert('Corrected', 'The plans now match what you entered.');
  }

  return {
    async createPlan(token: string, onPosted?: () => void): Promise<void> {
      const { trucks, form } = getState();
      const amount = resolveInstallmentTzs(form);
      if (trucks.length === 0) return showAlert('Missing truck', 'Select at least one truck.');
      if (!form.name.trim()) return showAlert('Missing name', 'Expense name is required.');
      if ('error' in amount) return showAlert('Invalid amount', amount.error);
      await whileBusy(async () => {
        const posted = await postExpensePlans(token, trucks, newPlanBody(form, amount), formKey);
        await showPosted(token, posted, onPosted);
        const { saved, failures } = posted;
        if (saved + failures.length > 0) await showAlert(...formatPlanPostingResult(posted, amount, form.startDate));
        await correctEarlier(token, posted, onPosted);
      });
    },
  };
}

function newPlanBody(form: ExpensePlanDraft, amount: InstallmentCalculation): JsonRecord {
  const description = [form.description.trim(), formatInstallmentConversion(form, amount)].filter(Boolean).join('\n');
  return {
    ...(form.supplier.id && { supplier_id: form.supplier.id }),
    expense_name: form.name.trim(),
    ...(description && { description }),
    monthly_amount: amount.monthlyTzs,
    installment_count: amount.months,
    start_date: form.startDate.trim(),
  };
}
