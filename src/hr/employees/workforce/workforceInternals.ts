import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, isYesValue, readRecords } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { type EmployeeWorkspaceRow, readEmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { defaultSecondInstallmentDate, getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import { type PayFacts, payFactFromPlanRow } from '@/records/payroll/payFacts';
import { type PayrollMonthPeriod, payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { type PayrollPlanRow, payrollPlanQuery, readPayrollPlanRow } from '@/records/payroll/planRow';

import { DEFAULT_WORKFORCE_FILTERS, type WorkforceFilters } from './workforceFilter';
import type { PayableEmployees } from './workforceRules';

/** The payroll month that the list shows. */
export interface PayrollMonth {
  /** Format YYYY-MM. */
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

/** Employees that an overview card has filtered the list to. */
interface BoardFocus {
  readonly title: string;
  readonly ids: ReadonlySet<string>;
}

export interface WorkforceState {
  /** Null while the typed date is incomplete. */
  readonly payroll: PayrollMonth | null;
  readonly workspace: Loaded<Workspace>;
  /** May still be the previous month's plan. Use `findLoadedMonthPlan`. */
  readonly plan: Loaded<MonthPlan>;
  /** Pay data from the overview cards, which only cover the control month. */
  readonly roster: PayFacts;
  readonly search: string;
  readonly filters: WorkforceFilters;
  readonly focus: BoardFocus | null;
  /** Ids of the ticked employees. */
  readonly selected: ReadonlySet<string>;
  readonly paying: PayableEmployees | null;
  /** The employee whose identity is being reviewed. */
  readonly heldId: string;
  /** The employee whose documents are open. */
  readonly papers: { readonly id: string; readonly mode: 'view' | 'add' } | null;
}

export function buildPayrollMonth(payrollOn: string, secondInstallmentOn: string): PayrollMonth | null {
  const day = payrollOn || businessDay();
  const period = payrollMonthPeriod(day);
  if (!period) return null;
  const month = day.slice(0, 7);
  const isOfMonth = secondInstallmentOn.startsWith(`${month}-`);
  return { month, period, secondInstallmentOn: isOfMonth ? secondInstallmentOn : defaultSecondInstallmentDate(day) };
}

/** Undefined until the selected month's plan has loaded. Without it, paid employees would look unpaid. */
export function findLoadedMonthPlan({
  plan,
  payroll,
}: Pick<WorkforceState, 'plan' | 'payroll'>): MonthPlan | undefined {
  return plan.value?.month === payroll?.month ? plan.value : undefined;
}

/** The control month is the one that the overview cards show. The deployment's settings can fix it. */
export function isControlMonth(payroll: PayrollMonth | null): boolean {
  return payroll?.month === getDefaultPayrollMonth().start.slice(0, 7);
}

export function findControlMonthRoster({ roster, payroll }: Pick<WorkforceState, 'roster' | 'payroll'>): PayFacts {
  return isControlMonth(payroll) ? roster : NO_FACTS;
}

const NO_FACTS: PayFacts = new Map();

/** Archived employees are loaded only if needed, because there are many and few users look at them. */
function asksForArchived({ filters, focus, workspace }: WorkforceState): boolean {
  if (filters.employment !== 'active') return true;
  const known = new Set(workspace.value?.rows.map(({ id }) => id));
  return workspace.value !== undefined && [...(focus?.ids ?? [])].some((id) => !known.has(id));
}

export type WorkforceInternals = ReturnType<typeof createWorkforceInternals>;

/** Loads the employees and the selected month's payroll. */
export function createWorkforceInternals(
  token: string,
  payroll: PayrollMonth | null,
  showInlineMessage: ShowInlineMessage,
) {
  const viewModel = createViewModel<WorkforceState>(
    {
      payroll,
      workspace: LOADING,
      plan: LOADING,
      roster: NO_FACTS,
      search: '',
      filters: DEFAULT_WORKFORCE_FILTERS,
      focus: null,
      selected: new Set(),
      paying: null,
      heldId: '',
      papers: null,
    },
    showInlineMessage,
  );
  const { getState } = viewModel.store;
  /** Prevents cached answers, which may lack the latest payments. */
  const fresh = () => `fresh=${Date.now()}`;

  async function askWorkspace(): Promise<Workspace> {
    const hasArchived = asksForArchived(getState()) || getState().workspace.value?.hasArchived === true;
    const reply = await fetchAuthedResource(`/hr/employee-workspace${hasArchived ? '?include_archived=1' : ''}`, token);
    if (!isJsonRecord(reply)) throw new Error("Couldn't load the employee list.");
    return {
      rows: readRecords(reply.rows).map(readEmployeeWorkspaceRow),
      hasArchived,
      canEdit: isYesValue(reply.canEdit),
      canAllocate: isYesValue(reply.canAllocate),
    };
  }

  async function askPlan(): Promise<MonthPlan> {
    const asked = getState().payroll;
    if (!asked) throw new Error('Choose a day of the payroll month.');
    const query = payrollPlanQuery(asked.month, asked.secondInstallmentOn);
    const reply = await fetchAuthedResource(`/hr/payroll/plan?${query}&${fresh()}`, token);
    if (!isJsonRecord(reply)) throw new Error("Couldn't load the payroll for this month.");
    const rows = readRecords(reply.rows).map(readPayrollPlanRow);
    return {
      month: asked.month,
      rows: new Map(rows.map((row) => [row.employeeId, row])),
      facts: new Map(rows.map((row) => [row.employeeId, payFactFromPlanRow(row)])),
    };
  }

  const readWorkspace = autoLoadField(viewModel, 'workspace', {
    dependsOn: ['/hr/employee-workspace'],
    load: () => withReadableError(askWorkspace(), 'Salary and allocation could not be loaded.'),
  });
  const readPlan = autoLoadField(viewModel, 'plan', {
    dependsOn: ['/hr/payroll/plan'],
    load: () => withReadableError(askPlan(), "Couldn't load the payroll for this month."),
  });

  function readArchivedIfAsked(): void {
    const state = getState();
    if (asksForArchived(state) && !state.workspace.value?.hasArchived) void readWorkspace();
  }

  return { token, viewModel, readPlan, readArchivedIfAsked };
}
