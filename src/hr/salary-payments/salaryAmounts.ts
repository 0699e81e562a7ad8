import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { moneyInt, sumWholeShillings } from '@/records/payroll/payrollAmounts';

/** An employee with the balance still to be paid, in whole shillings. */
export interface UnpaidEmployee {
  readonly employeeId: string;
  readonly employeeName: string;
  readonly remaining: number;
}

/** The text in each amount field, by employee id. */
export type TypedSalaryAmounts = Readonly<Record<string, string>>;

export function getUnpaidSalary({ remaining }: Pick<UnpaidEmployee, 'remaining'>): number {
  return Math.max(0, moneyInt(remaining));
}

export function formatUnpaidSalary(person: Pick<UnpaidEmployee, 'remaining'>): string {
  return formatWhole(getUnpaidSalary(person));
}

/** The text in the amount field. Before the user types, it is the full balance. */
export function typedText(person: UnpaidEmployee, typed: TypedSalaryAmounts): string {
  return typed[person.employeeId] ?? formatUnpaidSalary(person);
}

/** The amount to pay, in whole shillings. 0 if the text isn't a number. */
export function parseSalaryAmount(person: UnpaidEmployee, typed: TypedSalaryAmounts): number {
  return Math.max(0, Math.round(parseAmountInput(typedText(person, typed))) || 0);
}

/** What is wrong with a typed amount. Empty if it is fine. Paying only part of the balance is allowed. */
export function salaryRecordingIssue(text: string, remaining: number): string {
  const amount = parseAmountInput(text);
  if (!(amount > 0)) return 'Enter the amount to record.';
  return Math.round(amount) > getUnpaidSalary({ remaining }) ? overpayment(remaining) : '';
}

function overpayment(remaining: number): string {
  return `Overpayment. Remaining: ${formatMoneyWhole(getUnpaidSalary({ remaining }))}.`;
}

export interface Overpayment {
  readonly employeeId: string;
  readonly employeeName: string;
  readonly reason: string;
}

export interface SalaryBatchTotals {
  readonly outstanding: number;
  readonly recording: number;
  /** Amounts above the balance. The batch can't be sent until they are corrected. */
  readonly overpayments: readonly Overpayment[];
}

export function salaryBatchTotals(people: readonly UnpaidEmployee[], typed: TypedSalaryAmounts): SalaryBatchTotals {
  return {
    outstanding: sumWholeShillings(people, getUnpaidSalary),
    recording: sumWholeShillings(people, (person) => parseSalaryAmount(person, typed)),
    overpayments: people
      .filter((person) => parseSalaryAmount(person, typed) > getUnpaidSalary(person))
      .map((person) => ({
        employeeId: person.employeeId,
        employeeName: person.employeeName,
        reason: overpayment(person.remaining),
      })),
  };
}
