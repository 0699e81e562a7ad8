import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { moneyInt, sumOf } from '@/records/payroll/payrollAmounts';

/** Somebody with what is still to be paid, in whole shillings. */
export interface PaidPerson {
  readonly employeeId: string;
  readonly employeeName: string;
  readonly remaining: number;
}

/** By employee, as they stand in their fields. */
export type TypedAmounts = Readonly<Record<string, string>>;

function owed({ remaining }: Pick<PaidPerson, 'remaining'>): number {
  return Math.max(0, moneyInt(remaining));
}

export function fullAmount(person: Pick<PaidPerson, 'remaining'>): string {
  return formatWhole(owed(person));
}

/** Whoever has typed nothing is paid all of it; an emptied field is 0. */
export function typedText(person: PaidPerson, typed: TypedAmounts): string {
  return typed[person.employeeId] ?? fullAmount(person);
}

/** In whole shillings; 0 for what can't be read. */
export function typedShillings(person: PaidPerson, typed: TypedAmounts): number {
  return Math.max(0, Math.round(parseAmountInput(typedText(person, typed))) || 0);
}

/** Amounts for just these people: a typed one stays while it can still be paid. */
export function prefillSalaryAmounts(people: readonly PaidPerson[], typed: TypedAmounts, reset = false): TypedAmounts {
  return Object.fromEntries(
    people.map((person) => {
      const text = typed[person.employeeId] ?? '';
      const amount = parseAmountInput(text);
      const stays = !reset && amount > 0 && amount <= owed(person);
      return [person.employeeId, stays ? text : fullAmount(person)];
    }),
  );
}

/** What is wrong with an amount; empty when nothing is. A part of what is owed is fine. */
export function salaryRecordingIssue(text: string, remaining: number): string {
  const amount = parseAmountInput(text);
  if (!(amount > 0)) return 'Enter the amount to record.';
  return Math.round(amount) > owed({ remaining }) ? overpayment(remaining) : '';
}

function overpayment(remaining: number): string {
  return `Overpayment. Remaining: ${formatMoneyWhole(owed({ remaining }))}.`;
}

export interface Overpayment {
  readonly employeeId: string;
  readonly employeeName: string;
  readonly reason: string;
}

export interface BatchTotals {
  readonly outstanding: number;
  readonly recording: number;
  /** Counted in full: they stop the batch. */
  readonly overpayments: readonly Overpayment[];
}

export function salaryBatchTotals(people: readonly PaidPerson[], typed: TypedAmounts): BatchTotals {
  return {
    outstanding: sumOf(people, owed),
    recording: sumOf(people, (person) => typedShillings(person, typed)),
    overpayments: people
      .filter((person) => typedShillings(person, typed) > owed(person))
      .map((person) => ({
        employeeId: person.employeeId,
        employeeName: person.employeeName,
        reason: overpayment(person.remaining),
      })),
  };
}

interface Installment<Person> {
  readonly label: string;
  readonly employees: readonly Person[];
}

/** Who of an installment is paid. Somebody whom the user has chosen stays, also without a balance. */
export function selectedInstallmentEmployees<Person extends PaidPerson>(
  installments: readonly Installment<Person>[],
  installment: string,
  chosen: 'all' | readonly string[],
): readonly Person[] {
  const people = installments.find(({ label }) => label === installment)?.employees ?? [];
  if (chosen === 'all') return people.filter(({ remaining }) => remaining > 0);
  const byId = new Map(people.map((person) => [person.employeeId, person]));
  return chosen.flatMap((id) => byId.get(id) ?? []);
}
