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

export function owed({ remaining }: Pick<PaidPerson, 'remaining'>): number {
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
