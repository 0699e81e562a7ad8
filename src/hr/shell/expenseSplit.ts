/*
 * Checks how an expense is divided between trucks and builds the request body for it. Amounts stay
 * as typed text in ExpenseSplit and are parsed anew by both the check and the body. Both take
 * their trucks from countedTrucks, so they agree on which ones matter. The body builder doesn't
 * run the check itself, so a caller has to do that first.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatShillingsOrDash } from '@/core/money/moneyText';
import type { TypeaheadOption } from '@/ui/typeahead/types';

export const SPLIT_METHODS = [
  { id: 'direct', label: 'Direct truck' },
  { id: 'equal', label: 'equal' },
  { id: 'percent', label: 'percent' },
  { id: 'fixed', label: 'fixed' },
] as const;

/**
 * Derived from the list above, so a new entry widens this type. In checkExpenseSplit, a method
 * other than percent or fixed counts as fully allocated.
 */
export type SplitMethod = (typeof SPLIT_METHODS)[number]['id'];

export interface SplitTruck {
  readonly id: string;
  readonly label: string;
  /** As typed, in percent or shillings. */
  readonly share: string;
}

/** An expense from the books that is split between trucks. */
export interface ExpenseSplit {
  readonly method: SplitMethod;
  readonly total: string;
  /** In the order in which they were chosen. */
  readonly trucks: readonly SplitTruck[];
}

interface SplitCheck {
  readonly passes: boolean;
  readonly text: string;
}

/**
 * In percentage points. Three shares of 33.333 leave 0.001 and pass; three of 33.33 leave 0.01 and
 * fail.
 */
const PERCENT_SLACK = 0.001;

/** A direct cost counts only for the first truck. */
function countedTrucks({ method, trucks }: ExpenseSplit): readonly SplitTruck[] {
  // Relies on the order of choice. With no trucks the slice is empty, and the check fails as for
  // other methods.
  return method === 'direct' ? trucks.slice(0, 1) : trucks;
}

/** Checks whether the shares add up to the whole expense. Fails if a share can't be read. */
export function checkExpenseSplit(split: ExpenseSplit): SplitCheck {
  const total = parseAmountInput(split.total);
  const trucks = countedTrucks(split);
  // Written as a negation so that NaN is refused too; total <= 0 would let it through.
  if (trucks.length === 0 || !(total > 0)) {
    return { passes: false, text: `Employee cost ${formatShillingsOrDash(total)} · choose a truck` };
  }
  const shares = trucks.map(({ share }) => parseAmountInput(share));
  if (split.method === 'percent') {
    // Rounding to nine decimals removes the noise of binary fractions, which could otherwise push
    // a remainder over the slack. One NaN share makes the sum NaN, and since comparisons with NaN
    // are false, the check fails.
    const sum = Math.round(shares.reduce((all, share) => all + share, 0) * 1e9) / 1e9;
    const rest = Math.round((100 - sum) * 1e9) / 1e9;
    return {
      passes: Math.abs(rest) <= PERCENT_SLACK,
      text: Number.isNaN(sum) ? 'Enter each share in percent.' : `Total allocation ${sum}% · remaining ${rest}%`,
    };
  }
  // Fixed shares are rounded one by one to whole shillings: 60,000 and 39,999 of 100,000 leave 1
  // and fail. Equal and direct splits have nothing typed to add up, so they count as the total and
  // leave 0.
  const allocated = split.method === 'fixed' ? shares.reduce((all, share) => all + Math.round(share), 0) : total;
  const rest = Math.round(total) - Math.round(allocated);
  return {
    passes: rest === 0,
    text: `Employee cost ${formatShillingsOrDash(total)} · allocated ${formatShillingsOrDash(allocated)} · remaining ${formatShillingsOrDash(rest)}`,
  };
}

/**
 * A direct cost is sent as "fixed", with one part that holds 100 percent and the full total. Parts
 * of an equal split carry only the truck's id, because spreading false adds no fields.
 */
export function buildExpenseSplitBody(split: ExpenseSplit, expenseId: string, effectiveFrom: string): JsonRecord {
  const total = parseAmountInput(split.total);
  const { method } = split;
  return {
    label: 'Shared expense',
    total,
    method: method === 'direct' ? 'fixed' : method,
    effective_from: effectiveFrom,
    existing_expense_id: expenseId,
    parts: countedTrucks(split).map(({ id, share }) => ({
      truckId: id,
      ...(method === 'percent' && { percent: parseAmountInput(share) }),
      ...(method === 'fixed' && { amount: parseAmountInput(share) }),
      ...(method === 'direct' && { percent: 100, amount: total }),
    })),
  };
}

/** An expense as an option in the search. Null if it has no id. */
export function readExpenseOption(row: JsonRecord): TypeaheadOption | null {
  const id = fieldText(row.id);
  if (!id) return null;
  // The order here is the order in the subtitle. The supplier can appear twice, as it also stands
  // in for a missing reference in the label.
  const facts = [row.supplier, row.date, row.amount, row.type, row.trip].map(fieldText);
  return {
    id,
    label: fieldText(row.reference) || fieldText(row.supplier) || 'Expense',
    subtitle: joinFilled(facts, ' · '),
  };
}
