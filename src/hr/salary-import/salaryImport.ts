import { fieldText, isJsonRecord, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { groupThousands } from '@/core/money/moneyText';
import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import type { TypeaheadOption } from '@/ui/typeahead/types';

/** A row of a salary workbook, with the employee that the server has matched. */
export interface SalaryImportRow {
  readonly rowNumber: number;
  readonly status: string;
  readonly name: string;
  /** Empty if no employee is matched. */
  readonly employeeId: string;
  /** The lines below the name on the row's card. `issues` says what is wrong with the row. */
  readonly lines: readonly string[];
  readonly issues: readonly string[];
  /** Empty if the row uses the date of the whole import. */
  readonly effectiveOn: string;
  readonly schedule: string;
  readonly candidates: readonly TypeaheadOption[];
}

export interface SalaryImportSummary {
  readonly facts: readonly (readonly [label: string, text: string])[];
  readonly salaryChanges: number;
  /** How many rows still need a decision. Null if the server doesn't say, and then nothing can be applied. */
  readonly unresolved: number | null;
}

/** The user's decisions. Only decisions that the server has checked can be approved. */
export type ImportDecisions = {
  readonly effective_on: string;
  readonly excluded_rows: readonly number[];
  readonly resolutions: readonly { readonly row_number: number; readonly employee_id: string }[];
};

/** Shows the exact amount from the workbook, without rounding. A missing amount is a dash, not 0. */
export function formatWorkbookAmount(value: unknown): string {
  const amount = amountOrNull(value);
  if (amount === null) return '—';
  const [whole = '', cents] = String(amount).split('.');
  return `TZS ${groupThousands(whole)}${cents ? `.${cents}` : ''}`;
}

export function readNonEmptyTexts(list: unknown): readonly string[] {
  return Array.isArray(list) ? list.map(fieldText).filter(Boolean) : [];
}

export function readImportRow(row: JsonRecord): SalaryImportRow {
  const text = (name: string) => fieldText(row[name]);
  const money = (name: string) => formatWorkbookAmount(row[name]);
  const beside = (words: string) => words && ` · system ${words}`;
  const expected = text('formula') === 'undetermined' ? 'Needs review' : money('expectedNet');
  return {
    rowNumber: Number(row.rowNumber),
    status: text('status'),
    name: `${text('excelName') || 'Unnamed row'} · row ${text('rowNumber')}`,
    employeeId: text('employeeId'),
    effectiveOn: text('effectiveOn'),
    schedule: text('paymentSchedule'),
    lines: [
      `Matched employee: ${text('employeeName') || '—'}`,
      `Employee number: ${text('employeeCode') || '—'}`,
      `Truck: ${text('truck') || '—'}${beside(readNonEmptyTexts(row.systemTrucks).join(', '))}`,
      `Position: ${text('position') || '—'}${beside(text('systemPosition'))}`,
      `Current salary: ${money('currentSalary')}`,
      `Excel salary: ${money('excelSalary')} · difference ${money('difference')}`,
      `NSSF: ${money('nssf')} · Advance: ${money('advance')} · Loan deduction: ${money('loanDeduct')} · preview only, not written on apply`,
      `Excel final: ${money('excelFinal')} · Expected: ${expected}`,
    ],
    issues: readNonEmptyTexts(row.issues),
    candidates: readRecords(row.candidates).map(({ id, label }) => ({ id: fieldText(id), label: fieldText(label) })),
  };
}

const READY = ['MATCHED', 'SALARY DIFFERENT'];
const DOUBTFUL = ['DUPLICATE MATCH', 'EMPLOYEE NOT FOUND'];

export function isReadyRow({ status }: SalaryImportRow): boolean {
  return READY.includes(status);
}

/** Whether the user has to choose the employee. */
export function needsEmployee({ employeeId, status }: SalaryImportRow): boolean {
  return employeeId === '' || DOUBTFUL.includes(status);
}

const COUNTS = [
  ['Total rows', 'totalRows'],
  ['Matched', 'matched'],
  ['Needs review', 'needsReview'],
  ['Unmatched', 'unmatched'],
  ['Salary changes', 'salaryChanges'],
] as const;
const SUMS = [
  ['Total gross salary', 'totalGross'],
  ['Total NSSF', 'totalNssf'],
  ['Total advances', 'totalAdvances'],
  ['Total loan deductions', 'totalLoanDeductions'],
  ['Expected net payroll', 'expectedNet'],
] as const;

export function readImportSummary(value: unknown): SalaryImportSummary | null {
  if (!isJsonRecord(value)) return null;
  return {
    facts: [
      ...COUNTS.map(([label, name]) => [label, fieldText(value[name]) || '—'] as const),
      ...SUMS.map(([label, name]) => [label, formatWorkbookAmount(value[name])] as const),
    ],
    salaryChanges: amountOrNull(value.salaryChanges) ?? 0,
    unresolved: amountOrNull(value.unresolved),
  };
}

/** The summary after all changes were applied. */
export function markSalaryChangesApplied({ facts }: SalaryImportSummary): SalaryImportSummary {
  return {
    facts: facts.map(([label, text]) => [label, label === 'Salary changes' ? '0' : text]),
    salaryChanges: 0,
    unresolved: 0,
  };
}

const EMPLOYEE_NAME = fieldList('full_name');

export function readEmployeeOption(row: JsonRecord): TypeaheadOption {
  return {
    id: fieldText(row.id),
    label: firstFilledText(row, EMPLOYEE_NAME) || 'Employee',
    subtitle: fieldText(row.employee_code),
  };
}

/** Formats a time from the server. A text that isn't a time is returned unchanged. */
export function formatServerTime(value: unknown): string {
  const text = fieldText(value);
  const at = parseTime(text);
  return Number.isNaN(at) ? text : formatShortDateTime(at);
}

export function salaryImportApprovedMessage(reply: unknown, filename: string, uploadedAt: string): string {
  const answer = isJsonRecord(reply) ? reply : {};
  if (isYesValue(answer.idempotent)) return 'This approval was already applied. No salaries were written again.';
  const parts = [
    filename,
    `uploaded ${formatServerTime(answer.uploaded_at) || uploadedAt}`,
    `approved ${formatServerTime(answer.approved_at)}`,
  ];
  return `Approved ${amountOrNull(answer.applied) ?? 0} salary change(s). ${joinFilled(parts, ' · ')}.`;
}
