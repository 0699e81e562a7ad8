import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { pickSalaryAccountSource, readFundingLists } from '@/hr/funding/fundingLists';
import { FUNDING_SOURCES } from '@/hr/funding/fundingReads';
import { readEmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { moneyInt, sumWholeShillings } from '@/records/payroll/payrollAmounts';
import { payrollPlanQuery } from '@/records/payroll/planRow';
import { getRecordedSalaryBatch } from '@/records/payroll/recordedSalaryBatch';

import { readPayrollPlan } from './payrollPlan';
import {
  createInitialPayrollState,
  getSecondInstallmentDate,
  getSelectedPayrollPlan,
  type HistoricalSalaryBatch,
  type LoadedPayrollPlan,
  type SecondInstallmentDate,
} from './payrollState';

/** What all parts of the payroll view model share. */
export type PayrollInternals = ReturnType<typeof createPayrollInternals>;

export function createPayrollInternals(token: string, month: string, showInlineMessage: ShowInlineMessage) {
  const viewModel = createViewModel(createInitialPayrollState(month), showInlineMessage);
  const { getState, setState } = viewModel.store;

  async function askPlan(
    of: string,
    secondDate: SecondInstallmentDate | null,
    secondOn: string,
  ): Promise<LoadedPayrollPlan> {
    setState(({ reading }) => ({ reading: reading + 1 }));
    try {
      const reply = await fetchAuthedResource(`/hr/payroll/plan?${payrollPlanQuery(of, secondOn)}&${fresh()}`, token);
      return { ...readPayrollPlan(reply, of), askedWith: secondDate };
    } finally {
      setState(({ reading }) => ({ reading: reading - 1 }));
    }
  }

  const readPlan = autoLoadField(viewModel, 'plan', {
    dependsOn: ['/hr/payroll/plan'],
    load() {
      const state = getState();
      const plan = askPlan(state.month, state.secondDate, getSecondInstallmentDate(state));
      return withReadableError(plan, 'The payroll plan could not be loaded.');
    },
  });
  autoLoadField(viewModel, 'notes', {
    dependsOn: ['/hr/employee-workspace'],
    async load() {
      const reply = await fetchAuthedResource('/hr/employee-workspace', token);
      const rows = readRecords(isJsonRecord(reply) ? reply.rows : []).map(readEmployeeWorkspaceRow);
      return new Map(rows.map(({ id, nssfNote, advanceNote }) => [id, { nssfNote, advanceNote }]));
    },
  });
  autoLoadField(viewModel, 'salaryAccount', {
    dependsOn: [FUNDING_SOURCES],
    async load() {
      const reply = await fetchAuthedResource(`${FUNDING_SOURCES}?${fresh()}`, token);
      return pickSalaryAccountSource(readFundingLists(reply));
    },
  });
  const recorded = getRecordedSalaryBatch();
  if (recorded) {
    autoLoadField(viewModel, 'batch', {
      dependsOn: ['/hr/payroll/payments'],
      async load() {
        const query = new URLSearchParams({ reference: recorded.reference });
        const reply = await fetchAuthedResource(`/hr/payroll/payments/by-reference?${query}&${fresh()}`, token);
        return isJsonRecord(reply) && isYesValue(reply.stored) ? storedBatch(reply, recorded.reference) : null;
      },
    });
  }

  return {
    token,
    viewModel,
    readPlan,
    /** The current month's plan with what requests about it need. Throws while it is still loading. */
    worked() {
      const state = getState();
      const plan = getSelectedPayrollPlan(state);
      if (!plan) throw new Error('The payroll of this month is still loading. Wait a moment, then press again.');
      const secondOn = getSecondInstallmentDate(state);
      return {
        plan,
        state,
        secondOn,
        body: { month: plan.month, second_installment_on: secondOn },
        reload: () => askPlan(plan.month, state.secondDate, secondOn),
      };
    },
  };
}

/** Makes each address unique, because a cached answer may lack the latest payments. */
function fresh(): string {
  return `fresh=${Date.now()}`;
}

function storedBatch(reply: JsonRecord, reference: string): HistoricalSalaryBatch {
  const amounts = readRecords(reply.payments).map(({ amount }) => moneyInt(amountOrNull(amount)));
  const positive = amounts.filter((amount) => amount > 0);
  return {
    reference,
    count: amountOrNull(reply.paidCount) ?? positive.length,
    zeroCount: amountOrNull(reply.zeroCount) ?? amounts.length - positive.length,
    amount: amountOrNull(reply.amount) ?? sumWholeShillings(positive, (amount) => amount),
  };
}
