import { formatMoneyWhole, formatShillingsOrDash } from '@/core/money/moneyText';
import type { EmployeeWorkspaceRow, OwnerPersonalLine } from '@/records/employees/workspaceRow';
import {
  type InstallmentDueDates,
  payrollCardAction,
  payrollCardInstallments,
} from '@/records/payroll/installmentCells';
import { INSTALLMENT_NAMES, type InstallmentChoice } from '@/records/payroll/installmentNames';
import { identityHold, installmentMismatch, type PayFact, type PayFacts } from '@/records/payroll/payFacts';

import { UNKNOWN_PAY_METHOD, type WorkforceFilters, type WorkforceTotals } from './workforceFilter';

export const WORKFORCE_PAGE_SIZE = 20;

export function takeHomeAmount(row: EmployeeWorkspaceRow, fact: PayFact | undefined): number | null {
  return fact?.net ?? row.salaryAmount;
}

/** Shows a dash until the payroll has loaded, because we don't know the deductions yet. */
export function formatTakeHomePay(row: EmployeeWorkspaceRow, fact: PayFact | undefined, isPayRead: boolean): string {
  return formatShillingsOrDash(fact || isPayRead ? takeHomeAmount(row, fact) : null);
}

/** The payment method. Until the payroll has loaded, a dash instead of "Needs confirmation". */
export function formatPayMethod(fact: PayFact | undefined, isPayRead: boolean): string {
  const method = fact?.method ?? UNKNOWN_PAY_METHOD;
  return isPayRead || method !== UNKNOWN_PAY_METHOD ? method : '—';
}

/** The first truck and the first group. `RowDetails` shows the others. */
export function allocationText({ directs: [plate], groups: [group] }: EmployeeWorkspaceRow): string {
  return [plate, group?.name].filter(Boolean).join(' · ') || 'Not allocated';
}

export function personalText({ ownerName, plate, amount }: OwnerPersonalLine): string {
  const sum = amount === null ? 'Amount not stored' : formatMoneyWhole(amount);
  return `${ownerName || 'Owner not stored'} · ${plate || 'No truck'} · ${sum}`;
}

export interface WorkforceStatus {
  readonly label: string;
  readonly tone: 'ready' | 'warn' | 'alert';
  readonly detail: string;
}

const UNREAD: WorkforceStatus = { label: '', tone: 'ready', detail: '' };

/**
 * The first problem that HR has to solve before this employee can be paid. Ignores missing payment details until the
 * payroll has loaded.
 */
export function statusOf(row: EmployeeWorkspaceRow, fact: PayFact | undefined, isPayRead = true): WorkforceStatus {
  if (row.allocationKind === 'none') {
    return row.ownerPersonal.length > 0
      ? { label: 'Personal expense', tone: 'ready', detail: '' }
      : { label: 'Missing allocation', tone: 'alert', detail: 'Choose a truck or group.' };
  }
  if (row.salaryState === 'missing') return { label: 'Salary missing', tone: 'alert', detail: '' };
  const hold = identityHold(fact);
  if (hold.held) return { label: hold.label, tone: 'warn', detail: `${hold.next}. ${hold.resolve}` };
  const mismatch = installmentMismatch(fact);
  if (mismatch) return { label: 'Does not match take-home', tone: 'alert', detail: mismatch };
  if (fact && lacksInstallments(row, fact)) return { label: 'Installments missing', tone: 'warn', detail: '' };
  if (fact && fact.method !== UNKNOWN_PAY_METHOD) return { label: 'Ready', tone: 'ready', detail: '' };
  return isPayRead ? { label: 'Payment details missing', tone: 'warn', detail: '' } : UNREAD;
}

function lacksInstallments({ salaryAmount }: EmployeeWorkspaceRow, fact: PayFact): boolean {
  const { fifteenth, monthEnd, monthly } = fact;
  if (monthly) return false;
  const isUnset = fifteenth === null && monthEnd === null;
  return isUnset || (!fifteenth && !monthEnd && (salaryAmount ?? 0) > 0);
}

export type WorkforceSortKey = 'name' | 'allocation' | 'salary' | 'fifteenth' | 'monthEnd' | 'method' | 'status';

export interface WorkforceSorting {
  readonly key: WorkforceSortKey;
  readonly isDescending: boolean;
}

/** Sorts unknown amounts before 0. */
const UNKNOWN = -1;

function sortValue(key: WorkforceSortKey, row: EmployeeWorkspaceRow, fact: PayFact | undefined): string | number {
  switch (key) {
    case 'name':
      return row.fullName;
    case 'allocation':
      return allocationText(row);
    case 'salary':
      return takeHomeAmount(row, fact) ?? UNKNOWN;
    case 'fifteenth':
      return fact?.fifteenth ?? UNKNOWN;
    case 'monthEnd':
      return fact?.monthEnd ?? fact?.monthly ?? UNKNOWN;
    case 'method':
      return fact?.method ?? '';
    case 'status':
      return statusOf(row, fact).label;
  }
}

const TEXTS = new Intl.Collator();

export function sortWorkforce(
  rows: readonly EmployeeWorkspaceRow[],
  { key, isDescending }: WorkforceSorting,
  payById: PayFacts,
): readonly EmployeeWorkspaceRow[] {
  const direction = isDescending ? -1 : 1;
  return rows
    .map((row) => ({ row, value: sortValue(key, row, payById.get(row.id)) }))
    .sort(({ value: a }, { value: b }) => {
      const order = typeof a === 'number' && typeof b === 'number' ? a - b : TEXTS.compare(String(a), String(b));
      return direction * order;
    })
    .map(({ row }) => row);
}

export interface WorkforcePage {
  readonly rows: readonly EmployeeWorkspaceRow[];
  /** Starts at 0. Never beyond the last page, even if the list has become shorter. */
  readonly page: number;
  readonly isLast: boolean;
  readonly range: string;
}

export function buildWorkforcePage(
  all: readonly EmployeeWorkspaceRow[],
  wanted: number,
  showsAll: boolean,
): WorkforcePage {
  const count = all.length;
  if (showsAll) return { rows: all, page: 0, isLast: true, range: count > 0 ? `1–${count} of ${count}` : '0' };
  const last = Math.max(0, Math.ceil(count / WORKFORCE_PAGE_SIZE) - 1);
  const page = Math.min(wanted, last);
  const rows = all.slice(page * WORKFORCE_PAGE_SIZE, (page + 1) * WORKFORCE_PAGE_SIZE);
  const range =
    count > 0 ? `${page * WORKFORCE_PAGE_SIZE + 1}–${page * WORKFORCE_PAGE_SIZE + rows.length} of ${count}` : '0';
  return { rows, page, isLast: page === last, range };
}

/** The page with this employee, or the first page if they aren't in the list. */
export function findEmployeePage(rows: readonly EmployeeWorkspaceRow[], employeeId: string): number {
  const at = rows.findIndex(({ id }) => id === employeeId);
  return Math.floor(Math.max(0, at) / WORKFORCE_PAGE_SIZE);
}

const INSTALLMENT_LABELS = {
  all: '',
  fifteenth: INSTALLMENT_NAMES['15th'].name,
  month_end: INSTALLMENT_NAMES['Month end'].name,
} as const;
const IDENTITY_LABELS = { all: '', review: 'Identity hold', linked: 'Linked to workbook' } as const;
const PLACE_LABELS: ReadonlyMap<string, string> = new Map([
  ['unallocated', 'Unallocated'],
  ['office', 'Company/office'],
  ['personal', 'Personal Expenses'],
]);

const said = (choice: string) => (choice === 'all' ? '' : choice);

/** Names of the active filters. `focus` is the title of the overview card that has filtered the list. */
export function activeWorkforceFilterLabels(filters: WorkforceFilters, focus: string): readonly string[] {
  return [
    focus,
    INSTALLMENT_LABELS[filters.installment],
    said(filters.method),
    PLACE_LABELS.get(filters.place) ?? said(filters.place.trim()),
    said(filters.owner),
    said(filters.allocation),
    IDENTITY_LABELS[filters.identity],
    filters.missingSalary ? 'Salary missing' : '',
  ].filter(Boolean);
}

/** The summary above the rows. */
export function formatWorkforceTotals(totals: WorkforceTotals, { place }: Pick<WorkforceFilters, 'place'>): string {
  const { companyCount, filteredCount, filteredPersonal } = totals;
  const salary = (amount: number | null) => (amount === null ? 'not stored' : formatMoneyWhole(amount));
  if (place !== 'personal') {
    return `Filtered ${filteredCount} of ${companyCount} · base salary ${salary(totals.filteredSalary)}. Company-wide ${salary(totals.companySalary)}.`;
  }
  const personal = filteredPersonal === null ? 'amount not stored' : formatMoneyWhole(filteredPersonal);
  const people = `${filteredCount} employee${filteredCount === 1 ? '' : 's'}`;
  return `Filtered ${people} · personal ${personal}. Company-wide ${companyCount} employees · salary ${salary(totals.companySalary)}. This personal total is only the stored owner component. The salary is not added again.`;
}

export interface PayableEmployees {
  readonly ids: readonly string[];
  readonly installment: InstallmentChoice;
}

/**
 * Chooses whom to pay now: the first employee with an open installment, and everybody else whose next installment is
 * the same one. Null if nobody can be paid.
 */
export function findPayableEmployees(
  rows: readonly EmployeeWorkspaceRow[],
  selected: ReadonlySet<string>,
  payById: PayFacts,
  dueDates: InstallmentDueDates,
): PayableEmployees | null {
  const open = rows.flatMap(({ id }) => {
    const fact = payById.get(id);
    const cell = selected.has(id)
      ? payrollCardInstallments(fact, dueDates).find(({ status }) => status === 'outstanding')
      : undefined;
    return cell && payrollCardAction(true, fact, cell).kind === 'pay' ? { id, installment: cell.kind } : [];
  });
  const [first] = open;
  if (!first) return null;
  const { installment } = first;
  return { ids: open.filter((each) => each.installment === installment).map(({ id }) => id), installment };
}
