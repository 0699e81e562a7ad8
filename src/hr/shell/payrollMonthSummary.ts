import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { moneyInt } from '@/records/payroll/payrollAmounts';

export interface InstallmentPayment {
  readonly paidOn: string;
  readonly amount: number;
  readonly method: string;
  readonly fundingSourceName: string;
  readonly reference: string;
}

export interface InstallmentEmployee {
  readonly employeeId: string;
  readonly employeeName: string;
  /** In whole shillings, like `paid` and `remaining`. */
  readonly due: number;
  readonly paid: number;
  readonly remaining: number;
  readonly preferredMethod: string;
  readonly recipientDetail: string;
  readonly fundingSources: readonly string[];
  readonly payments: readonly InstallmentPayment[];
}

export interface PayrollInstallment {
  /** "15th", "Month end" or "Monthly". */
  readonly label: string;
  readonly due: number;
  readonly paid: number;
  readonly remaining: number;
  readonly employees: readonly InstallmentEmployee[];
}

export interface PayrollMonthSummary {
  /** Empty until the month has been calculated. */
  readonly periodId: string;
  readonly periodStatus: string;
  readonly label: string;
  /** Number of employees whose pay is calculated. */
  readonly lines: number;
  readonly installments: readonly PayrollInstallment[];
}

function shillings(value: unknown): number {
  return moneyInt(amountOrNull(value));
}

export function readPayrollMonthSummary(reply: unknown): PayrollMonthSummary {
  const row: JsonRecord = isJsonRecord(reply) ? reply : {};
  return {
    periodId: fieldText(row.periodId),
    periodStatus: fieldText(row.periodStatus),
    label: fieldText(row.label),
    lines: Array.isArray(row.employees) ? row.employees.length : shillings(row.calculated),
    installments: readRecords(row.installments).map((installment) => ({
      label: fieldText(installment.label),
      ...duePaidAndRemaining(installment),
      employees: readRecords(installment.employees).map(readInstallmentEmployee),
    })),
  };
}

function duePaidAndRemaining(row: JsonRecord) {
  return { due: shillings(row.due), paid: shillings(row.paid), remaining: shillings(row.remaining) };
}

function readInstallmentEmployee(row: JsonRecord): InstallmentEmployee {
  return {
    employeeId: fieldText(row.employeeId),
    employeeName: fieldText(row.employeeName),
    ...duePaidAndRemaining(row),
    preferredMethod: fieldText(row.preferredMethod),
    recipientDetail: fieldText(row.recipientDetail),
    fundingSources: Array.isArray(row.fundingSources) ? row.fundingSources.map(fieldText).filter(Boolean) : [],
    payments: readRecords(row.payments).map((payment) => ({
      paidOn: fieldText(payment.paidOn),
      amount: shillings(payment.amount),
      method: fieldText(payment.method),
      fundingSourceName: fieldText(payment.fundingSourceName),
      reference: fieldText(payment.reference),
    })),
  };
}
