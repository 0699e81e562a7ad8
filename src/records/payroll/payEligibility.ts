import { getBuildSetting } from '@/platform/buildConfig';

import { INSTALLMENT_NAMES, type InstallmentChoice } from './installmentNames';
import { IDENTITY_HOLD_MESSAGE, isApprovedStage, needsIdentityConfirmation } from './payFacts';
import type { PayMethod } from './payMethods';
import { moneyInt } from './payrollAmounts';
import { isPayrollDraftLine } from './payrollStatus';
import { findInstallmentByLabel, findMonthEndInstallment, type PayrollPlanRow, type PlanInstallment } from './planRow';

/** Code of the test employee in this deployment. Empty if there is none. */
export const QA_EMPLOYEE_CODE = getBuildSetting('qaPayrollEmployeeCode');

const NOTHING_LEFT = 'No positive outstanding amount.';

/** The part of an employee's salary that is paid with this installment. Undefined if there is none. */
export function installmentPart(row: PayrollPlanRow, choice: InstallmentChoice): PlanInstallment | undefined {
  return findInstallmentByLabel(row, INSTALLMENT_NAMES[choice].planLabel);
}

/** Test payroll. Lists may show it, but it is never paid. */
export function isTestPayroll({ flags, employeeCode }: PayrollPlanRow): boolean {
  return (
    flags.some((flag) => flag.includes('Disposable QA')) ||
    (QA_EMPLOYEE_CODE !== '' && employeeCode === QA_EMPLOYEE_CODE)
  );
}

/** Why this installment can't be paid to this employee now. Empty if it can. */
export function payExclusion(row: PayrollPlanRow, choice: InstallmentChoice): string {
  if (isTestPayroll(row)) return 'Test payroll. Excluded from genuine payable totals.';
  if (needsIdentityConfirmation(row.flags)) return IDENTITY_HOLD_MESSAGE;
  const amount = installmentPart(row, choice)?.amount ?? null;
  if (amount === null || row.flags.includes('Installment amounts missing')) return 'Installment amounts are missing.';
  if (!isSplitWhole(row)) return 'Installment total does not match monthly net.';
  if (!row.calculated) return 'Planned only. Prepare and approve before payment.';
  if (!isApprovedStage(row.stage)) return `Prepared as ${row.stage}. Approve payroll before payment.`;
  return moneyInt(installmentPart(row, choice)?.remaining) <= 0 ? NOTHING_LEFT : '';
}

/** If the two installments don't add up to the take-home pay, neither can be paid. */
function isSplitWhole(row: PayrollPlanRow): boolean {
  if (row.schedule !== 'split' || row.monthlyNet === null) return true;
  const total = (findInstallmentByLabel(row, '15th')?.amount ?? 0) + (findMonthEndInstallment(row)?.amount ?? 0);
  return total === moneyInt(row.monthlyNet);
}

/** "other": the employee doesn't get this installment. */
export type PayrollPayClass = 'planned' | 'calculated' | 'blocked' | 'other' | 'paid' | 'partial' | 'unpaid';

export function payClass(row: PayrollPlanRow, choice: InstallmentChoice): PayrollPayClass {
  const installment = installmentPart(row, choice);
  if (!installment) return 'other';
  const amount = moneyInt(installment.amount);
  const paid = moneyInt(installment.paid);
  const reason = payExclusion(row, choice);
  if (reason) {
    if (!row.calculated || ['salary_configured', 'employee_only'].includes(row.stage)) return 'planned';
    if (isPayrollDraftLine({ lineStatus: '', stage: row.stage }) || isPayrollDraftLine(row)) return 'calculated';
    return reason === NOTHING_LEFT && paid > 0 && paid >= amount ? 'paid' : 'blocked';
  }
  if (paid <= 0) return 'unpaid';
  return amount - paid <= 0 ? 'paid' : 'partial';
}

/** One employee's installment in a salary payment, in whole shillings. */
export interface PayrollPaymentRow {
  readonly employeeId: string;
  readonly employeeCode: string;
  readonly employeeName: string;
  /** The truck or group that bears the cost. */
  readonly allocationLabel?: string;
  readonly due: number;
  readonly paid: number;
  readonly remaining: number;
  readonly preferredMethod: PayMethod | null;
}

export function buildPayrollPaymentRow(row: PayrollPlanRow, choice: InstallmentChoice): PayrollPaymentRow | null {
  const installment = installmentPart(row, choice);
  if (!installment) return null;
  const { employeeId, employeeCode, employeeName, preferredMethod, assignedTruck } = row;
  return {
    employeeId,
    employeeCode,
    employeeName,
    preferredMethod,
    allocationLabel: assignedTruck || row.allocationLabel || row.allocationGroup || 'Not allocated',
    due: moneyInt(installment.amount),
    paid: moneyInt(installment.paid),
    remaining: moneyInt(installment.remaining ?? installment.amount),
  };
}

/** In the order of the selection. */
export function buildSelectedPaymentRows(
  rows: readonly PayrollPlanRow[],
  selectedIds: readonly string[],
  choice: InstallmentChoice,
): readonly PayrollPaymentRow[] {
  const byId = new Map(rows.map((row) => [row.employeeId, row]));
  return selectedIds.flatMap((id) => {
    const row = byId.get(id);
    return row ? (buildPayrollPaymentRow(row, choice) ?? []) : [];
  });
}

/** Like `buildSelectedPaymentRows`, without those that can't be paid. */
export function selectedPayRows(
  rows: readonly PayrollPlanRow[],
  selectedIds: readonly string[],
  choice: InstallmentChoice,
): readonly PayrollPaymentRow[] {
  const payable = rows.filter((row) => !payExclusion(row, choice));
  return buildSelectedPaymentRows(payable, selectedIds, choice);
}
