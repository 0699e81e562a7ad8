import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { moneyInt } from '@/records/payroll/payrollAmounts';

import type { SalaryBatchResult } from './recordSalaries';
import { getUnpaidSalary, type TypedSalaryAmounts, type UnpaidEmployee } from './salaryAmounts';
import { isBlockedItem, isPaidItem, type SalaryBatch } from './salaryBatch';

/** The amounts to pay now, as typed in a form. */
export interface SalaryAmountsDraft {
  /** Typed amounts only. Everyone else is paid their full balance. */
  readonly amounts: TypedSalaryAmounts;
  /** What the user last saw as each employee's balance. If less is left now, a colleague has paid some of it. */
  readonly known: Readonly<Record<string, number>>;
}

export const EMPTY_SALARY_AMOUNTS: SalaryAmountsDraft = { amounts: {}, known: {} };

/**
 * Updates the amounts for a new selection or new balances. A typed amount stays unless the balance has dropped below
 * it.
 */
export function updateTypedAmounts(
  { amounts, known }: SalaryAmountsDraft,
  before: readonly UnpaidEmployee[],
  now: readonly UnpaidEmployee[],
): SalaryAmountsDraft {
  const owedBefore = new Map(before.map((person) => [person.employeeId, getUnpaidSalary(person)]));
  const people = now.map((person) => {
    const left = getUnpaidSalary(person);
    const was = owedBefore.get(person.employeeId) ?? left;
    const knew = known[person.employeeId] ?? was;
    return { id: person.employeeId, left, isNews: left !== was, knows: left !== was && left > knew ? left : knew };
  });
  const kept = people.flatMap(({ id, left, isNews }) => {
    const text = amounts[id];
    // Text that isn't a number stays, and its field shows the error.
    return text === undefined || (isNews && parseAmountInput(text) > left) ? [] : [[id, text] as const];
  });
  return { amounts: Object.fromEntries(kept), known: Object.fromEntries(people.map(({ id, knows }) => [id, knows])) };
}

/**
 * Updates the amounts after the user's own batch. Paid employees start with their new balance, unless the user has
 * typed something since.
 */
export function resetPaidAmounts(
  { amounts, known }: SalaryAmountsDraft,
  { end, sent, place }: { readonly end: SalaryBatchResult; readonly sent: JsonRecord; readonly place: Place },
): SalaryAmountsDraft {
  const paid = isOfPlace(sent, place) ? paidParts(end, sent) : [];
  const parts = new Map(paid.map(({ id, amount }) => [id, amount]));
  const isLeft = ([id, text]: readonly [string, string]) => Math.round(parseAmountInput(text)) !== parts.get(id);
  return {
    amounts: Object.fromEntries(Object.entries(amounts).filter(isLeft)),
    known: { ...known, ...Object.fromEntries(paid.map(({ id, left }) => [id, left])) },
  };
}

type Place = Pick<SalaryBatch, 'period_start' | 'installment'>;

/** The user may have switched to another month or installment since the batch was sent. */
function isOfPlace(sent: JsonRecord, { period_start, installment }: Place): boolean {
  return fieldText(sent.period_start) === period_start && sent.installment === installment;
}

interface PaidPart {
  readonly id: string;
  readonly amount: number;
  readonly left: number;
}

/** The employees whom a batch has paid, each with the balance left afterwards. */
function paidParts(end: SalaryBatchResult, sent: JsonRecord): readonly PaidPart[] {
  const items = end.status === 'recorded' ? end.answer.items : [];
  const unpaid = new Set(
    items.filter((item) => isBlockedItem(item) || isPaidItem(item)).map((item) => item.employeeId),
  );
  return readRecords(sent.amounts)
    .map((part) => {
      const amount = moneyInt(amountOrNull(part.amount));
      const left = moneyInt(amountOrNull(part.expected_remaining)) - amount;
      return { id: fieldText(part.employee_id), amount, left };
    })
    .filter(({ id }) => !unpaid.has(id));
}

export const PAID_BY_COLLEAGUE_MESSAGE = 'Paid by a colleague in the meantime';

/** Employees whom a colleague has paid in the meantime, each with the new amount if it had to change. */
export function formatColleaguePayments(
  people: readonly UnpaidEmployee[],
  { amounts, known }: SalaryAmountsDraft,
): readonly string[] {
  return people
    .filter((person) => getUnpaidSalary(person) < (known[person.employeeId] ?? 0))
    .map((person) => {
      const left = getUnpaidSalary(person);
      if (left === 0) return `${person.employeeName}, nothing is left`;
      const isTyped = amounts[person.employeeId] !== undefined;
      return isTyped ? person.employeeName : `${person.employeeName}, now ${formatMoneyWhole(left)}`;
    });
}
