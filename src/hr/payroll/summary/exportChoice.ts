import { countWithNoun } from '@/core/text/countWithNoun';
import { formatNameList } from '@/core/text/formatNameList';
import { INSTALLMENT_CHOICES, INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { installmentPart, isTestPayroll } from '@/records/payroll/payEligibility';
import type { PayrollPlanRow } from '@/records/payroll/planRow';

export type PayrollExportView = 'full' | 'fifteenth' | 'second' | 'monthly';
export type PayrollExportScope = 'one' | 'selected' | 'visible';

export const PAYROLL_EXPORT_VIEWS: readonly { readonly value: PayrollExportView; readonly label: string }[] = [
  { value: 'full', label: 'Full monthly payroll' },
  ...INSTALLMENT_CHOICES.map((choice) => ({
    value: INSTALLMENT_NAMES[choice].exportView,
    label: INSTALLMENT_NAMES[choice].title,
  })),
];

export const PAYROLL_EXPORT_SCOPES: readonly { readonly value: PayrollExportScope; readonly label: string }[] = [
  { value: 'one', label: 'One employee' },
  { value: 'selected', label: 'Selected employees' },
  { value: 'visible', label: 'Current search and filters' },
];

export function exportViewTitle(view: PayrollExportView): string {
  return PAYROLL_EXPORT_VIEWS.find(({ value }) => value === view)?.label ?? '';
}

function rowMatchesExport(row: PayrollPlanRow, view: PayrollExportView): boolean {
  const choice = INSTALLMENT_CHOICES.find((each) => INSTALLMENT_NAMES[each].exportView === view);
  return choice === undefined || installmentPart(row, choice) !== undefined;
}

interface ExportAsked {
  readonly exportView: PayrollExportView;
  readonly exportScope: PayrollExportScope;
  readonly employeeId: string;
  readonly selected: ReadonlySet<string>;
  /** Name of the payroll month, such as "March 2027". */
  readonly month: string;
}

/** The employees in the exported file with a description, or the reason why nothing can be exported. */
export type PayrollExportSelection =
  | { readonly refusal: string; readonly rows?: undefined }
  | { readonly refusal?: undefined; readonly rows: readonly PayrollPlanRow[]; readonly note: string };

interface ScopeRows {
  readonly rows: readonly PayrollPlanRow[];
  readonly description: string;
}

/** Chooses the employees to export, always from those that the list shows. */
export function exportChoice(visible: readonly PayrollPlanRow[], asked: ExportAsked): PayrollExportSelection {
  const scope = scopeRows(visible, asked);
  if (typeof scope === 'string') return { refusal: scope };
  const title = exportViewTitle(asked.exportView);
  const isOnView = (row: PayrollPlanRow) => rowMatchesExport(row, asked.exportView);
  const rows = scope.rows.filter((row) => isOnView(row) && (asked.exportScope === 'one' || !isTestPayroll(row)));
  if (rows.length === 0) {
    return { refusal: `No employees in this scope are on the ${title}. Nothing will be downloaded.` };
  }
  const leftOut = scope.rows.filter((row) => !isOnView(row)).map(({ employeeCode }) => employeeCode);
  return {
    rows,
    note: `Scope: current calculated ${asked.month} obligations. Superseded archived amounts are not included. This ${title} file includes ${scope.description}.${
      leftOut.length > 0 ? ` Left out because they use a different schedule: ${formatNameList(leftOut)}.` : ''
    }`,
  };
}

function scopeRows(visible: readonly PayrollPlanRow[], asked: ExportAsked): ScopeRows | string {
  if (asked.exportScope === 'one') {
    const row = visible.find(({ employeeId }) => employeeId === asked.employeeId);
    if (!row) return 'Choose one employee in the current list. Nothing else will be exported.';
    return { rows: [row], description: `one employee, ${row.employeeCode} ${row.employeeName}` };
  }
  if (asked.exportScope === 'selected') {
    const rows = visible.filter(({ employeeId }) => asked.selected.has(employeeId));
    if (rows.length === 0) return 'Select employees in the current list. The export will not switch to everyone.';
    return { rows, description: `${countWithNoun(rows.length, 'selected employee')} in the current list` };
  }
  return {
    rows: visible,
    description: `all ${visible.length} employees matching the current search and filters`,
  };
}
