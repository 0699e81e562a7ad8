/*
 * Turns the filtered employee list into plain rows for an exported report. One function writes the
 * table, joining each employee to a pay fact by id, and the other writes a two-column summary of
 * the filters and totals. Both take the same scope object and change nothing in it.
 */
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import type { PayFacts } from '@/records/payroll/payFacts';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

import { UNKNOWN_PAY_METHOD, type WorkforceFilters, type WorkforceTotals } from './workforceFilter';
import { activeWorkforceFilterLabels, allocationText, statusOf, takeHomeAmount } from './workforceRules';

/** The content of an exported list. */
export interface WorkspaceScope {
  readonly rows: readonly EmployeeWorkspaceRow[];
  readonly totals: WorkforceTotals;
  readonly filters: WorkforceFilters;
  /** Title of the overview card that has filtered the list. */
  readonly focus: string;
  readonly payById: PayFacts;
}

/**
 * These ten headings must stay in the same order as the ten cells built for each employee below,
 * because only the position links them.
 */
const HEADINGS = [
  'Employee number',
  'Name',
  'Position',
  'Truck / group',
  'Take-home (TZS)',
  '15th (TZS)',
  'Month-end / Monthly (TZS)',
  'Paid (TZS)',
  'Method',
  'Status',
];

/**
 * Zero is a real amount and gets an amount cell. Only null and undefined leave the cell empty.
 */
const cell = (amount: number | null | undefined): ReportCell =>
  amount === null || amount === undefined ? '' : amountCell(formatWhole(amount), amount);

export function buildWorkspaceScopeRows({ rows, payById }: WorkspaceScope): readonly ReportRow[] {
  const lines = rows.map((row) => {
    // An employee without a pay fact still gets a row, with empty pay amounts and the unknown
    // method. A month-end amount of 0 is kept, since only a missing one falls back to the monthly
    // amount.
    const fact = payById.get(row.id);
    return [
      row.employeeCode,
      row.fullName,
      row.jobTitle,
      allocationText(row),
      cell(takeHomeAmount(row, fact)),
      cell(fact?.fifteenth),
      cell(fact?.monthEnd ?? fact?.monthly),
      cell(fact?.paid),
      fact?.method ?? UNKNOWN_PAY_METHOD,
      statusOf(row, fact).label,
    ];
  });
  return [HEADINGS, ...lines];
}

/** Tells the reader of the file which filters were used. */
export function buildWorkspaceScopeSummary({ totals, filters, focus }: WorkspaceScope): readonly ReportRow[] {
  // Null means that no total is stored, which must not read as a salary of 0.
  const salary = (amount: number | null) => (amount === null ? 'not stored' : formatMoneyWhole(amount));
  return [
    ['Field', 'Value'],
    ['Filters', activeWorkforceFilterLabels(filters, focus).join(' · ') || 'None'],
    ['Employees', `${totals.filteredCount} of ${totals.companyCount}`],
    filters.place === 'personal'
      ? ['Personal expenses', salary(totals.filteredPersonal)]
      : ['Salaries', salary(totals.filteredSalary)],
    ['Company-wide salaries', salary(totals.companySalary)],
  ];
}
