import { createLatestGate } from '@/core/actions/latestGate';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';
import { postOnce } from '@/core/desks/postOnce';
import { inWords, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { takeStep, unclearStepWords } from '@/core/http/takeStep';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { pickSalaryAccountSource, readFundingLists } from '@/hr/salary-payments/fundingLists';
import { FUNDING_SOURCES } from '@/hr/salary-payments/fundingReads';
import type { WantedSalaries } from '@/hr/shell/hrShell';
import { readWorkspaceRow } from '@/records/employees/workspaceRow';
import type { FundingSource } from '@/records/funding/fundingSources';
import { proposedSecondInstallment } from '@/records/payroll/controlMonth';
import type { PlanInstallmentLabel } from '@/records/payroll/installmentNames';
import { counted, moneyInt, sumOf } from '@/records/payroll/payrollAmounts';
import { isWholeMonth } from '@/records/payroll/payrollMonth';
import {
  isPayrollDraftLine,
  type PayrollApprovalStep,
  payrollApprovalStep,
  payrollDraftLineApproval,
  payrollStatusLabel,
} from '@/records/payroll/payrollStatus';
import { takePeriodStep } from '@/records/payroll/periodStep';
import { type PayrollPlanRow, payrollPlanQuery } from '@/records/payroll/planRow';
import { recordedSalaryBatch } from '@/records/payroll/recordedSalaryBatch';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';

import { downloadedWords, readPreparation } from './answerWords';
import { type ExportScope, type ExportView, exportChoice } from './payrollExport';
import { monthInWords } from './payrollMonths';
import { type PayrollPlan, type Payslip, readPayrollPlan, readPayslip } from './payrollPlan';
import { choose, type PayrollSelection, payWanted } from './payrollSelection';
import { visibleRows } from './visibleRows';

/** Notes on somebody's contributions and advances. */
export interface EmployeeNotes {
  readonly nssfNote: string;
  readonly advanceNote: string;
}

/** How the books hold the batch that was paid before the app recorded salaries. */
export interface StoredBatch {
  readonly reference: string;
  readonly count: number;
  readonly zeroCount: number;
  readonly amount: number;
}

/** Chosen by the user; a plan that is asked for after it may say another day. */
interface SecondDate {
  readonly day: string;
}

interface ShownPlan extends PayrollPlan {
  /** The choice that it was asked with. */
  readonly askedWith: SecondDate | null;
}

export interface PayrollState extends PayrollSelection {
  /** As it stands in its field: it may be half typed. */
  readonly month: string;
  readonly secondDate: SecondDate | null;
  readonly plan: Loaded<ShownPlan>;
  /** How many answers are on their way. */
  readonly reading: number;
  readonly notes: Loaded<ReadonlyMap<string, EmployeeNotes>>;
  /** The account that salaries are paid from; null without such an account. */
  readonly salaryAccount: Loaded<FundingSource | null>;
  /** Null when the books don't have it. */
  readonly batch: Loaded<StoredBatch | null>;
  readonly exportView: ExportView;
  readonly exportScope: ExportScope;
  /** What the user is asked to confirm. */
  readonly pending: PayrollApprovalStep['next'] | 'approve-lines' | null;
  readonly payslip: Payslip | null;
}

export interface PayrollDesk extends Desk<PayrollState> {
  /** Works on the selection, by the rules of `payrollSelection.ts`. */
  change(next: (state: PayrollSelection) => Partial<PayrollSelection>): void;
  /** Any text of the month's field. */
  chooseMonth(month: string): void;
  /** Opens the payment of what somebody came to pay, as soon as the month's plan is there. */
  openPayment(wanted: WantedSalaries): void;
  refresh(): void;
  prepare(isForAll: boolean): Promise<void>;
  takeStep(): Promise<void>;
  approveLines(): Promise<void>;
  openSlip(row: PayrollPlanRow, label: PlanInstallmentLabel): Promise<void>;
  exportSlips(format: 'pdf' | 'xlsx'): Promise<void>;
  saveCorrection(): Promise<void>;
}

const STEP_TAKEN = {
  reviewed: 'Payroll marked reviewed. Approve before payment.',
  approved: 'Payroll approved. This is not a payment.',
} as const;

/** Of the month that is chosen now: only this one may be worked on. What is shown may still be the one before. */
export function currentPlan({ plan, month }: Pick<PayrollState, 'plan' | 'month'>): PayrollPlan | null {
  return plan.value?.month === month ? plan.value : null;
}

/** When the month's second installment is due: as the user chose it since, else as the plan has it. */
export function secondInstallmentOf(state: Pick<PayrollState, 'plan' | 'month' | 'secondDate'>): string {
  const { secondDate, plan, month } = state;
  const ofPlan = plan.value?.month === month ? plan.value : null;
  if (secondDate && (!ofPlan?.secondInstallmentOn || ofPlan.askedWith !== secondDate)) return secondDate.day;
  return ofPlan?.secondInstallmentOn || proposedSecondInstallment(`${month}-01`);
}

export function offeredPeriodStep(plan: PayrollPlan | null): PayrollApprovalStep | null {
  return plan?.periodId ? payrollApprovalStep(plan.periodStatus, plan.counts.calculated ?? undefined) : null;
}

export function createPayrollDesk(token: string, month: string, tellInLine: TellInLine): PayrollDesk {
  const desk = createDesk<PayrollState>(
    {
      month,
      secondDate: null,
      plan: LOADING,
      reading: 0,
      notes: LOADING,
      salaryAccount: LOADING,
      batch: LOADING,
      search: '',
      sort: 'name',
      onlyMissingSalary: false,
      withQa: false,
      payFilter: 'all',
      installment: 'Month end',
      selected: [],
      employeeId: '',
      correction: { field: 'salary', amount: '', note: '' },
      isCorrecting: false,
      isPaying: false,
      toShow: null,
      said: '',
      exportView: 'full',
      exportScope: 'visible',
      pending: null,
      payslip: null,
    },
    tellInLine,
  );
  const { getState, setState } = desk.store;
  const payslips = createLatestGate();
  /** Every read gets its own address: a stored answer may lack the latest payments. */
  const fresh = () => `fresh=${Date.now()}`;

  async function askPlan(of: string, secondDate: SecondDate | null, secondOn: string): Promise<ShownPlan> {
    setState(({ reading }) => ({ reading: reading + 1 }));
    try {
      const reply = await fetchAuthedResource(`/hr/payroll/plan?${payrollPlanQuery(of, secondOn)}&${fresh()}`, token);
      return { ...readPayrollPlan(reply, of), askedWith: secondDate };
    } finally {
      setState(({ reading }) => ({ reading: reading - 1 }));
    }
  }

  const readPlan = readInto(desk, 'plan', {
    of: ['/hr/payroll/plan'],
    ask() {
      const state = getState();
      const plan = askPlan(state.month, state.secondDate, secondInstallmentOf(state));
      return inWords(plan, 'The payroll plan could not be loaded.');
    },
  });
  readInto(desk, 'notes', {
    of: ['/hr/employee-workspace'],
    async ask() {
      const reply = await fetchAuthedResource('/hr/employee-workspace', token);
      const rows = recordsIn(isJsonRecord(reply) ? reply.rows : []).map(readWorkspaceRow);
      return new Map(rows.map(({ id, nssfNote, advanceNote }) => [id, { nssfNote, advanceNote }]));
    },
  });
  readInto(desk, 'salaryAccount', {
    of: [FUNDING_SOURCES],
    async ask() {
      const reply = await fetchAuthedResource(`${FUNDING_SOURCES}?${fresh()}`, token);
      return pickSalaryAccountSource(readFundingLists(reply));
    },
  });
  const recorded = recordedSalaryBatch();
  if (recorded) {
    readInto(desk, 'batch', {
      of: ['/hr/payroll/payments'],
      async ask() {
        const query = new URLSearchParams({ reference: recorded.reference });
        const reply = await fetchAuthedResource(`/hr/payroll/payments/by-reference?${query}&${fresh()}`, token);
        return isJsonRecord(reply) && reply.stored === true ? storedBatch(reply, recorded.reference) : null;
      },
    });
  }

  let wanted: WantedSalaries | null = null;
  desk.store.subscribe(openWanted);

  function openWanted(): void {
    const plan = currentPlan(getState());
    if (!wanted || !plan) return;
    const opened = wanted;
    wanted = null;
    setState((state) => payWanted(state, opened, plan.rows));
  }

  /** The plan that a press works on, and how the server is told of it. */
  function worked() {
    const state = getState();
    const plan = currentPlan(state);
    if (!plan) throw new Error('The payroll of this month is still being read. Wait for it, then press again.');
    const secondOn = secondInstallmentOf(state);
    return {
      plan,
      state,
      secondOn,
      body: { month: plan.month, second_installment_on: secondOn },
      readAgain: () => askPlan(plan.month, state.secondDate, secondOn),
    };
  }

  return {
    ...desk,
    change: (next) => setState((state) => next(state)),
    chooseMonth(next) {
      const state = getState();
      if (next === state.month) return;
      payslips.close();
      wanted = null;
      setState({
        month: next,
        pending: null,
        ...(isWholeMonth(next) && {
          ...choose(state, ''),
          secondDate: null,
          selected: [],
          said: 'Selection cleared because the payroll month changed.',
        }),
      });
      // The server knows no half-typed month.
      if (isWholeMonth(next)) void readPlan();
    },
    openPayment(next) {
      wanted = next;
      openWanted();
    },
    refresh: () => void desk.load(),
    async prepare(isForAll) {
      await desk.press(
        'preparation',
        async () => {
          const { body, state } = worked();
          const sent = { ...body, employee_ids: isForAll ? [] : state.selected, all_ready: isForAll };
          const options = { timeoutMs: 120_000 };
          const preparing = mutateAuthedResource('POST', '/hr/payroll/plan/prepare', token, sent, options);
          const end = readPreparation(
            await preparing.catch((error: unknown) => {
              // It may be refused because the plan has changed.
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
    async takeStep() {
      await desk.press(
        'approval',
        async () => {
          const { plan, state, readAgain } = worked();
          const step = offeredPeriodStep(plan);
          if (!step || step.next !== state.pending) return undefined;
          const period = { periodId: plan.periodId, step, label: plan.periodLabel || plan.month };
          const end = await takePeriodStep(token, period, readAgain);
          setState({ pending: null });
          if (end.status === 'unclear')
            throw new Error(unclearStepWords(end, payrollStatusLabel(end.now.periodStatus)));
          return STEP_TAKEN[step.next];
        },
        'Payroll status could not be updated.',
      );
    },
    async approveLines() {
      await desk.press(
        'approval',
        async () => {
          const { plan, state, body, readAgain } = worked();
          const ids = selectedDraftLines(plan, state.selected);
          if (ids.length === 0) {
            throw new Error(
              'Select calculated or reviewed payroll lines first. Empty selection is not approved, and no payment was posted.',
            );
          }
          const end = await takeStep(
            token,
            {
              record: `payroll-period:${plan.periodId}`,
              path: '/hr/payroll/plan/approve-lines',
              body: { ...body, employee_ids: ids },
              title: `The approval of ${counted(ids.length, 'payroll line')}`,
            },
            readAgain,
          );
          setState({ pending: null });
          if (end.status === 'unclear') {
            const left = selectedDraftLines(end.now, ids).length;
            throw new Error(unclearStepWords(end, `${left} of ${counted(ids.length, 'line')} are still drafts.`));
          }
          const answer = isJsonRecord(end.answer) ? end.answer : {};
          const approved = amountOrNull(answer.approved) ?? ids.length;
          return fieldText(answer.message) || `Approved ${approved} payroll line(s). This is not a payment.`;
        },
        'Selected payroll lines could not be approved. No payment was posted.',
      );
    },
    async openSlip({ employeeId }, label) {
      const pass = payslips.enter();
      await desk.press(
        `payslip ${employeeId} ${label}`,
        async () => {
          const { plan, secondOn } = worked();
          const query = `${payrollPlanQuery(plan.month, secondOn)}&${new URLSearchParams({ installment: label })}`;
          const reply = await fetchAuthedResource(`${apiPath`/hr/employees/${employeeId}/payslip`}?${query}`, token);
          const payslip = readPayslip(reply);
          if (pass.current) setState((state) => ({ payslip, ...choose(state, employeeId) }));
          return undefined;
        },
        'The payslip could not be opened.',
      );
    },
    async exportSlips(format) {
      await desk.press(
        'export',
        async () => {
          const { plan, state, secondOn } = worked();
          const choice = exportOf(state, plan);
          if (choice.refusal !== undefined) throw new Error(choice.refusal);
          const query = new URLSearchParams({
            format,
            view: state.exportView,
            employee_ids: choice.rows.map(({ employeeId }) => employeeId).join(','),
          });
          const path = `/hr/payroll/payslips/export?${payrollPlanQuery(plan.month, secondOn)}&${query}`;
          return `${choice.note} ${downloadedWords(await downloadHrFile(path, token), choice.rows)}`;
        },
        'The payroll export could not be downloaded.',
        format,
      );
    },
    async saveCorrection() {
      await desk.press(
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
          // What was typed meanwhile is another one.
          setState((now) =>
            now.correction === correction ? { correction: { ...correction, amount: '', note: '' } } : {},
          );
          return 'Owner-confirmed value saved. The affected draft line was recalculated once. No payment was posted.';
        },
        'The correction could not be saved. Entered values were kept.',
      );
    },
  };
}

/** What a press on an export would give now. */
export function exportOf(state: PayrollState, plan: PayrollPlan) {
  return exportChoice(visibleRows(plan.rows, state), {
    ...state,
    selected: new Set(state.selected),
    month: monthInWords(plan.month),
  });
}

/** In the order of the plan. */
export function selectedDraftLines({ rows }: PayrollPlan, selected: readonly string[]): readonly string[] {
  const chosen = new Set(selected);
  return rows
    .filter((row) => chosen.has(row.employeeId) && isPayrollDraftLine(row))
    .map(({ employeeId }) => employeeId);
}

/** Whether lines that were left over can be approved by themselves. */
export function draftLineOffer(plan: PayrollPlan) {
  const lines = plan.rows.filter(isPayrollDraftLine).length;
  const offer = payrollDraftLineApproval(plan.periodStatus, lines);
  return offer && { ...offer, lines };
}

function storedBatch(reply: JsonRecord, reference: string): StoredBatch {
  const amounts = recordsIn(reply.payments).map(({ amount }) => moneyInt(amountOrNull(amount)));
  const positive = amounts.filter((amount) => amount > 0);
  return {
    reference,
    count: amountOrNull(reply.paidCount) ?? positive.length,
    zeroCount: amountOrNull(reply.zeroCount) ?? amounts.length - positive.length,
    amount: amountOrNull(reply.amount) ?? sumOf(positive, (amount) => amount),
  };
}
