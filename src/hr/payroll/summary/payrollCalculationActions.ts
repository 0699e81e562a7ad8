import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseAmountInput } from '@/core/money/amountTyping';
import { postOnce } from '@/core/view-models/postOnce';
import type { PayrollInternals } from './payrollInternals';
import { readPayrollPreparation } from './payrollReplyMessages';

/** Has the server calculate the month's payroll lines, and saves corrections of their amounts. */
export function createPayrollCalculationActions({ token, viewModel, readPlan, worked }: PayrollInternals) {
  return {
    async prepare(isForAll: boolean): Promise<void> {
      await viewModel.runAction(
        'preparation',
        async () => {
          const { body, state } = worked();
          const sent = { ...body, employee_ids: isForAll ? [] : state.selected, all_ready: isForAll };
          const options = { timeoutMs: 120_000 };
          const preparing = mutateAuthedResource('POST', '/hr/payroll/plan/prepare', token, sent, options);
          const end = readPayrollPreparation(
            await preparing.catch((error: unknown) => {
              // Reloads the plan, because the server may have refused the request due to a change in it.
              void readPlan();
              throw error;
            }),
          );
          if (end.prepared === 0) throw new Error(end.words);
          return end.words;
        },
        'Payroll could not be prepared.',
        isForAll ? 'all' : 'selected',
      );
    },
    async saveCorrection(): Promise<void> {
      await viewModel.runAction(
        'correction',
        async () => {
          const { state, body } = worked();
          const { employeeId, correction } = state;
          if (!employeeId) throw new Error('Select the employee who needs an owner-confirmed value.');
          const value = correction.amount.trim() ? parseAmountInput(correction.amount) : Number.NaN;
          if (!Number.isFinite(value)) throw new Error('Enter the owner-confirmed amount. Nothing was invented.');
          const note = correction.note.trim();
          if (note.length < 3) throw new Error('Record why the owner confirmed this value.');
          const sent = { ...body, employee_id: employeeId, field: correction.field, value, note };
          await postOnce(token, '/hr/payroll/plan/corrections', sent);
          // Keeps a correction that the user has begun to type meanwhile.
          viewModel.store.setState((now) =>
            now.correction === correction ? { correction: { ...correction, amount: '', note: '' } } : {},
          );
          return 'Owner-confirmed value saved. The affected draft line was recalculated once. No payment was posted.';
        },
        'The correction could not be saved. Entered values were kept.',
      );
    },
  };
}
