import { fieldText, isJsonRecord, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import type { PayrollMonthSummary } from '@/hr/shell/payrollMonthSummary';
import { moneyInt } from '@/records/payroll/payrollAmounts';

/** A payment in the books with the reference of a batch. */
export interface StoredPayment {
  readonly employeeName: string;
  readonly amount: number;
  readonly fundingSourceName: string;
}

export function readStoredPayments(reply: unknown): readonly StoredPayment[] {
  if (!isJsonRecord(reply) || !isYesValue(reply.stored)) return [];
  return readRecords(reply.payments).map((payment) => ({
    employeeName: fieldText(payment.employeeName),
    amount: moneyInt(amountOrNull(payment.amount)),
    fundingSourceName: fieldText(payment.fundingSourceName),
  }));
}

/** Payments of an installment that were recorded without a reference. */
export function paymentsWithoutReference(
  { installments }: PayrollMonthSummary,
  installment: unknown,
): readonly StoredPayment[] {
  const people = installments.find(({ label }) => label === installment)?.employees ?? [];
  return people.flatMap(({ employeeName, payments }) =>
    payments.filter(({ reference }) => !reference).map((payment) => ({ ...payment, employeeName })),
  );
}

/** What the books show about a batch. */
export type SalaryBatchStatus =
  | { readonly status: 'stored'; readonly payments: readonly StoredPayment[] }
  /** Everybody's balance is the same as before the batch. */
  | { readonly status: 'untouched' }
  /** Some balances have changed, but not because of this batch. */
  | { readonly status: 'changed' };

/**
 * Finds out whether an unconfirmed batch was recorded. Its reference proves little, because two equal halves of a
 * salary can share one. So each employee also needs a payment of the sent amount and a balance lowered by it.
 */
export function determineSalaryBatchStatus(
  sent: JsonRecord,
  stored: readonly StoredPayment[],
  { installments }: PayrollMonthSummary,
): SalaryBatchStatus {
  const people = installments.find(({ label }) => label === sent.installment)?.employees ?? [];
  const byId = new Map(people.map((person) => [person.employeeId, person]));
  const amounts = readRecords(sent.amounts).map((entry) => ({
    person: byId.get(fieldText(entry.employee_id)),
    amount: moneyInt(amountOrNull(entry.amount)),
    before: moneyInt(amountOrNull(entry.expected_remaining)),
  }));
  if (amounts.every(({ person, before }) => person?.remaining === before)) return { status: 'untouched' };

  const left = [...stored];
  const payments = amounts.flatMap(({ person, amount, before }) => {
    if (!person || person.remaining > before - amount) return [];
    const own = left.findIndex((payment) => payment.amount === amount && isSameName(payment, person.employeeName));
    const place = own < 0 ? left.findIndex((payment) => payment.amount === amount && !payment.employeeName) : own;
    return place < 0 ? [] : left.splice(place, 1);
  });
  return payments.length === amounts.length ? { status: 'stored', payments } : { status: 'changed' };
}

function isSameName({ employeeName }: StoredPayment, name: string): boolean {
  return employeeName.trim().toLowerCase() === name.trim().toLowerCase();
}
