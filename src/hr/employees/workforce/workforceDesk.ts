import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';
import { inWords, readInto } from '@/core/desks/readInto';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { type EmployeeWorkspaceRow, readWorkspaceRow } from '@/records/employees/workspaceRow';
import { controlMonth, proposedSecondInstallment } from '@/records/payroll/controlMonth';
import { INSTALLMENTS, type InstallmentChoice } from '@/records/payroll/installmentNames';
import { type PayFact, type PayFacts, payFactFromPlanRow, payFactFromRoster } from '@/records/payroll/payFacts';
import { type PayrollMonthPeriod, payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { type PayrollPlanRow, payrollPlanQuery, readPlanRow } from '@/records/payroll/planRow';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';

import { EVERYBODY, type WorkforceFilters } from './workforceFilter';
import type { PayChoice } from './workforceRules';

/** The payroll month that the list is about. */
export interface PayrollMonth {
  /** YYYY-MM. */
  readonly month: string;
  readonly period: PayrollMonthPeriod;
  readonly secondInstallmentOn: string;
}

interface Workspace {
  readonly rows: readonly EmployeeWorkspaceRow[];
  readonly hasArchived: boolean;
  readonly canEdit: boolean;
  readonly canAllocate: boolean;
}

interface MonthPlan {
  readonly month: string;
  readonly rows: ReadonlyMap<string, PayrollPlanRow>;
  readonly facts: PayFacts;
}

/** People whom the board of the month asks to look at. */
interface BoardFocus {
  readonly title: string;
  readonly ids: ReadonlySet<string>;
}

export interface WorkforceState {
  /** Null while the day of the payroll month is half typed. */
  readonly payroll: PayrollMonth | null;
  readonly workspace: Loaded<Workspace>;
  /** May still be that of the month before: see `planOfMonth`. */
  readonly plan: Loaded<MonthPlan>;
  /** From the board, which only knows the control month. */
  readonly roster: PayFacts;
  readonly search: string;
  readonly filters: WorkforceFilters;
  readonly focus: BoardFocus | null;
  /** People who are ticked, not installments. */
  readonly selected: ReadonlySet<string>;
  readonly paying: PayChoice | null;
  /** Whose identity is being looked at. */
  readonly heldId: string;
  /** Whose documents are open. */
  readonly papers: { readonly id: string; readonly mode: 'view' | 'add' } | null;
}

export interface WorkforceDesk extends Desk<WorkforceState> {
  chooseMonth(payroll: PayrollMonth | null): void;
  filter(filters: WorkforceFilters): void;
  clearFilters(): void;
  toggle(employeeId: string): void;
  /** Reads what was paid. Nobody of them stays ticked: the next payment would take their next installment along. */
  hearPaid(): Promise<void>;
  hearSummary(summary: { readonly roster: PayFacts }): void;
  hearPreview(employeeId: string, preview: JsonRecord): void;
  focusOn(title: string, ids: readonly string[] | null): void;
  /** Gives somebody back to the month's payable list. It pays nothing. */
  confirmIdentity(): Promise<boolean>;
  openReceipt(employeeId: string, installment: InstallmentChoice): Promise<boolean>;
  exportCompany(format: 'xlsx' | 'pdf'): Promise<boolean>;
}

export function payrollMonthOf(payrollOn: string, secondInstallmentOn: string): PayrollMonth | null {
  const day = payrollOn || businessDay();
  const period = payrollMonthPeriod(day);
  if (!period) return null;
  const month = day.slice(0, 7);
  const isOfMonth = secondInstallmentOn.startsWith(`${month}-`);
  return { month, period, secondInstallmentOn: isOfMonth ? secondInstallmentOn : proposedSecondInstallment(day) };
}

/** Undefined until the month's plan was read: before that, people who are paid would look unpaid. */
export function planOfMonth({ plan, payroll }: Pick<WorkforceState, 'plan' | 'payroll'>): MonthPlan | undefined {
  return plan.value?.month === payroll?.month ? plan.value : undefined;
}

export function rosterOfMonth({ roster, payroll }: Pick<WorkforceState, 'roster' | 'payroll'>): PayFacts {
  return payroll?.month === controlMonth().start.slice(0, 7) ? roster : NO_FACTS;
}

const NO_FACTS: PayFacts = new Map();

/** Archived employees are a long tail that few ask for. */
function asksForArchived({ filters, focus, workspace }: WorkforceState): boolean {
  if (filters.employment !== 'active') return true;
  const known = new Set(workspace.value?.rows.map(({ id }) => id));
  return workspace.value !== undefined && [...(focus?.ids ?? [])].some((id) => !known.has(id));
}

export function createWorkforceDesk(
  token: string,
  payroll: PayrollMonth | null,
  tellInLine: TellInLine,
): WorkforceDesk {
  const desk = createDesk<WorkforceState>(
    {
      payroll,
      workspace: LOADING,
      plan: LOADING,
      roster: NO_FACTS,
      search: '',
      filters: EVERYBODY,
      focus: null,
      selected: new Set(),
      paying: null,
      heldId: '',
      papers: null,
    },
    tellInLine,
  );
  const { getState, setState } = desk.store;
  /** Every read gets its own address: a stored answer may lack the latest payments. */
  const fresh = () => `fresh=${Date.now()}`;

  async function askWorkspace(): Promise<Workspace> {
    const hasArchived = asksForArchived(getState()) || getState().workspace.value?.hasArchived === true;
    const reply = await fetchAuthedResource(`/hr/employee-workspace${hasArchived ? '?include_archived=1' : ''}`, token);
    if (!isJsonRecord(reply)) throw new Error('The list of employees could not be read.');
    return {
      rows: recordsIn(reply.rows).map(readWorkspaceRow),
      hasArchived,
      canEdit: reply.canEdit === true,
      canAllocate: reply.canAllocate === true,
    };
  }

  async function askPlan(): Promise<MonthPlan> {
    const asked = getState().payroll;
    if (!asked) throw new Error('Choose a day of the payroll month.');
    const query = payrollPlanQuery(asked.month, asked.secondInstallmentOn);
    const reply = await fetchAuthedResource(`/hr/payroll/plan?${query}&${fresh()}`, token);
    if (!isJsonRecord(reply)) throw new Error('The payroll of this month could not be read.');
    const rows = recordsIn(reply.rows).map(readPlanRow);
    return {
      month: asked.month,
      rows: new Map(rows.map((row) => [row.employeeId, row])),
      facts: new Map(rows.map((row) => [row.employeeId, payFactFromPlanRow(row)])),
    };
  }

  const readWorkspace = readInto(desk, 'workspace', {
    of: ['/hr/employee-workspace'],
    ask: () => inWords(askWorkspace(), 'Salary and allocation could not be loaded.'),
  });
  const readPlan = readInto(desk, 'plan', {
    of: ['/hr/payroll/plan'],
    ask: () => inWords(askPlan(), 'The payroll of this month could not be loaded.'),
  });

  function readArchivedIfAsked(): void {
    const state = getState();
    if (asksForArchived(state) && !state.workspace.value?.hasArchived) void readWorkspace();
  }

  return {
    ...desk,
    chooseMonth(next) {
      const { payroll: before } = getState();
      if (next?.month === before?.month && next?.secondInstallmentOn === before?.secondInstallmentOn) return;
      setState({ payroll: next, paying: null, heldId: '' });
      if (next) void readPlan();
    },
    filter(filters) {
      setState({ filters });
      readArchivedIfAsked();
    },
    clearFilters: () => setState({ filters: EVERYBODY, focus: null }),
    toggle(employeeId) {
      const selected = new Set(getState().selected);
      if (!selected.delete(employeeId)) selected.add(employeeId);
      setState({ selected });
    },
    hearPaid() {
      setState(({ selected, paying }) => ({
        selected: new Set([...selected].filter((id) => !paying?.ids.includes(id))),
      }));
      return desk.load();
    },
    hearSummary: ({ roster }) => setState({ roster }),
    hearPreview(employeeId, preview) {
      const { roster } = getState();
      setState({ roster: new Map(roster).set(employeeId, previewedFact(employeeId, preview, roster.get(employeeId))) });
    },
    focusOn(title, ids) {
      setState({ focus: ids && { title, ids: new Set(ids) } });
      readArchivedIfAsked();
    },
    confirmIdentity: () =>
      desk.press(
        'identity',
        async () => {
          const { heldId, payroll: of } = getState();
          if (!heldId || !of) return undefined;
          const body = { month: of.month, employee_id: heldId, confirm: true };
          await mutateAuthedResource('POST', '/hr/payroll/plan/exclusions/reinstate', token, body);
          setState((now) => (now.heldId === heldId ? { heldId: '' } : {}));
          return 'Identity confirmed for the selected month. No payment was recorded.';
        },
        'Identity was not changed. No payment was recorded.',
      ),
    openReceipt: (employeeId, installment) =>
      desk.press(
        `receipt ${employeeId} ${installment}`,
        async () => {
          const { payroll: of } = getState();
          if (!of) return undefined;
          const query = new URLSearchParams({
            format: 'pdf',
            view: INSTALLMENTS[installment].exportView,
            employee_ids: employeeId,
          });
          const plan = payrollPlanQuery(of.month, of.secondInstallmentOn);
          const { filename } = await downloadHrFile(`/hr/payroll/payslips/export?${plan}&${query}`, token);
          return `Opened recorded ${installment} copy ${fieldText(filename)}. No new payment was created.`;
        },
        'The receipt could not be opened. No payment was created.',
      ),
    exportCompany: (format) =>
      desk.press(
        'company export',
        async () => {
          const { filename } = await downloadHrFile(`/hr/october-control/export?format=${format}`, token);
          return `Downloaded company-wide ${fieldText(filename)}.`;
        },
        `The ${format === 'pdf' ? 'PDF' : 'Excel'} summary could not be downloaded.`,
        format,
      ),
  };
}

/** Shows a schedule that was just saved to somebody whom the month's plan doesn't know. */
function previewedFact(employeeId: string, preview: JsonRecord, known: PayFact | undefined): PayFact {
  const { schedule, fifteenth, monthEnd, gross, monthlyNet: net, nssf } = preview;
  const fact = payFactFromRoster({ employeeId, fifteenth, monthEnd, gross, net, nssf, linked: known?.linked ?? true });
  return { ...(known ?? fact), ...amountsOf(fact), ...(schedule === 'monthly' && { fifteenth: 0 }) };
}

function amountsOf({ fifteenth, monthEnd, gross, net, nssf }: PayFact): Partial<PayFact> {
  return { fifteenth, monthEnd, gross, net, nssf };
}
