import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';

import type { PlanInstallmentLabel } from './installmentNames';
import { isPayMethod, type PayMethod } from './payMethods';

export interface PlanInstallment {
  /** Usually a `PlanInstallmentLabel`. */
  readonly label: string;
  readonly dueOn: string;
  /** Null until somebody has set the amount. */
  readonly amount: number | null;
  readonly paid: number;
  readonly remaining: number | null;
}

export interface PlanDeduction {
  readonly label: string;
  readonly amount: number | null;
}

/** One employee in a month's payroll plan, in shillings. Amounts that nobody has set are null. Texts may be empty. */
export interface PayrollPlanRow {
  readonly employeeId: string;
  readonly employeeCode: string;
  readonly employeeName: string;
  readonly jobTitle: string;
  readonly assignedTruck: string;
  /** The truck in the salary workbook. Another truck may bear the cost. */
  readonly workbookTruck: string;
  readonly allocationGroup: string;
  readonly allocationLabel: string;
  readonly configuredSalary: number | null;
  readonly salaryEffectiveOn: string;
  /** Take-home pay. */
  readonly monthlyNet: number | null;
  readonly allowances: number | null;
  readonly deductions: readonly PlanDeduction[];
  readonly installments: readonly PlanInstallment[];
  readonly paidTotal: number | null;
  readonly preferredMethod: PayMethod | null;
  /** "split" for two installments, "monthly" for one. */
  readonly schedule: string;
  /** How far this employee's month is: from "employee_only" and "salary_configured" to "paid". */
  readonly stage: string;
  /** Status of the calculated payroll line. If there is one, it counts before `stage`. */
  readonly lineStatus: string;
  /** True if there is a calculated payroll line. */
  readonly calculated: boolean;
  /** Problems and holds, as the server's sentences. */
  readonly flags: readonly string[];
  readonly fullyValidated: boolean;
  readonly unresolvedDeduction: boolean;
  readonly requiredInput: string;
}

export function readPayrollPlanRow(row: JsonRecord): PayrollPlanRow {
  const method = fieldText(row.preferredMethod);
  return {
    employeeId: fieldText(row.employeeId),
    employeeCode: fieldText(row.employeeCode),
    employeeName: fieldText(row.employeeName),
    jobTitle: fieldText(row.jobTitle),
    assignedTruck: fieldText(row.assignedTruck),
    workbookTruck: fieldText(row.workbookTruck),
    allocationGroup: fieldText(row.allocationGroup),
    allocationLabel: fieldText(row.allocationLabel),
    configuredSalary: amountOrNull(row.configuredSalary),
    salaryEffectiveOn: fieldText(row.salaryEffectiveOn),
    monthlyNet: amountOrNull(row.monthlyNet),
    allowances: amountOrNull(row.allowances),
    deductions: readRecords(row.deductions).map(({ label, amount }) => ({
      label: fieldText(label),
      amount: amountOrNull(amount),
    })),
    installments: readRecords(row.installments).map(({ label, dueOn, amount, paid, remaining }) => ({
      label: fieldText(label),
      dueOn: fieldText(dueOn),
      amount: amountOrNull(amount),
      paid: amountOrNull(paid) ?? 0,
      remaining: amountOrNull(remaining),
    })),
    paidTotal: amountOrNull(row.paidTotal),
    preferredMethod: isPayMethod(method) ? method : null,
    schedule: fieldText(row.schedule),
    stage: fieldText(row.stage),
    lineStatus: fieldText(row.lineStatus),
    calculated: row.calculated === true,
    flags: Array.isArray(row.flags) ? row.flags.map(fieldText).filter(Boolean) : [],
    fullyValidated: row.fullyValidated !== false,
    unresolvedDeduction: Boolean(row.unresolvedDeduction),
    requiredInput: fieldText(row.requiredInput),
  };
}

/** The query for a month's payroll plan. Changes to the plan send the same two values. */
export function payrollPlanQuery(month: string, secondInstallmentOn: string): string {
  return new URLSearchParams({ month, second_installment_on: secondInstallmentOn }).toString();
}

type WithInstallments = Pick<PayrollPlanRow, 'installments'>;

export function findInstallmentByLabel(
  row: WithInstallments,
  label: PlanInstallmentLabel,
): PlanInstallment | undefined {
  return row.installments.find((each) => each.label === label);
}

/** The second installment of a split salary, under any of the server's labels. */
export function findMonthEndInstallment(row: WithInstallments): PlanInstallment | undefined {
  return row.installments.find(({ label }) => /month end|second/i.test(label));
}

/** The group or truck that bears the cost of this salary. */
export function allocationHeadline(
  row: Pick<PayrollPlanRow, 'allocationGroup' | 'assignedTruck' | 'allocationLabel'>,
): string {
  return row.allocationGroup || row.assignedTruck || row.allocationLabel || 'Not allocated';
}
