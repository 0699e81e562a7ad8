import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';
import { inWords, readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { type EmployeeWorkspaceRow, readWorkspaceRow } from '@/records/employees/workspaceRow';
import { controlMonth, proposedSecondInstallment } from '@/records/payroll/controlMonth';
import { type PayFacts, payFactFromPlanRow } from '@/records/payroll/payFacts';
import { type PayrollMonthPeriod, payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { type PayrollPlanRow, payrollPlanQuery, readPlanRow } from '@/records/payroll/planRow';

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

/** The board of the month only knows the control month. */
export function isControlMonth(payroll: PayrollMonth | null): boolean {
  return payroll?.month === controlMonth().start.slice(0, 7);
}

export function rosterOfMonth({ roster, payroll }: Pick<WorkforceState, 'roster' | 'payroll'>): PayFacts {
  return isControlMonth(payroll) ? roster : NO_FACTS;
}

const NO_FACTS: PayFacts = new Map();

/** Archived employees are a long tail that few ask for. */
function asksForArchived({ filters, focus, workspace }: WorkforceState): boolean {
  if (filters.employment !== 'active') return true;
  const known = new Set(workspace.value?.rows.map(({ id }) => id));
  return workspace.value !== undefined && [...(focus?.ids ?? [])].some((id) => !known.has(id));
}

/** What all parts of the desk work with. */
export type WorkforceRoom = ReturnType<typeof createWorkforceRoom>;

/** Reads who works here, and what the chosen month pays them. */
export function createWorkforceRoom(token: string, payroll: PayrollMonth | null, tellInLine: TellInLine) {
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
  const { getState } = desk.store;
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

  return { token, desk, readPlan, readArchivedIfAsked };
}
