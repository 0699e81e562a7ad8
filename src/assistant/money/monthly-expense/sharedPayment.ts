/*
 * Splits one amount over the selected trucks and pairs each share with that truck's own expense
 * record. A record is found by cost name and truck id, then has to have an id, a supplier and
 * enough unpaid balance. The first check that fails returns its refusal and drops the payments
 * gathered so far, so the caller gets the list or one reason. Nothing is sent or saved here.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readExpenseSupplierId } from '@/records/expenses/expensePayment';
import { readMonthlyExpensePaid } from '@/records/expenses/monthly/monthlyExpenses';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { type MonthlyExpenseDraft, readSelectedSplitTrucks, type TruckPayment } from './monthlyDraft';
import { readMonthlyExpenseName } from './monthlySearch';

export type SharedPayment =
  | { readonly payments: readonly TruckPayment[] }
  /** One truck can't be paid for, so nothing is sent. */
  | { readonly refusal: string; readonly plate: string };

/** Prepares a payment for each truck. All are checked before the first one is sent. */
export function buildRegistrationSplitPayRequests(
  draft: MonthlyExpenseDraft,
  expenses: readonly JsonRecord[],
): SharedPayment {
  const { amount = 0, expenseName = '' } = draft;
  const trucks = readSelectedSplitTrucks(draft);
  const shares = splitAmountAcrossCount(amount, trucks.length);
  const payments: TruckPayment[] = [];
  for (const [at, { id: truckId, plate }] of trucks.entries()) {
    const share = shares[at] ?? 0;
    // Shares pair with trucks by position. A truck whose share is 0 is skipped before its checks,
    // so a missing cost there refuses nothing, and an amount of 0 gives an empty list.
    if (share === 0) continue;
    const expense = costOf(truckId, expenseName, expenses);
    const refuse = (refusal: string) => ({ refusal, plate });
    if (!expense) return refuse(`Sikupata monthly expense "${expenseName}" kwa lori ${plate}.`);
    const expenseId = readExpenseId(expense);
    if (!expenseId) return refuse(`Expense haijulikani kwa lori ${plate}.`);
    if (!readExpenseSupplierId(expense)) {
      return refuse(`Gharama "${expenseName}" (${plate}) haina supplier — weka supplier kwanza.`);
    }
    const unpaid = routeExpenseUnpaidBalanceTzs(expense);
    // A share equal to the balance passes: with 100,000 unpaid, 100,000 goes through and 100,001
    // is refused.
    if (share > unpaid) {
      return refuse(`Malipo ${formatMoneyWhole(share)} yanazidi salio la ${plate} (${formatMoneyWhole(unpaid)}).`);
    }
    payments.push({ truckId, plate, expenseId, amount: share, paidBefore: readMonthlyExpensePaid(expense) });
  }
  return { payments };
}

/** If several costs have this name, prefers an unpaid one. Last year's may be paid already. */
function costOf(truckId: string, expenseName: string, expenses: readonly JsonRecord[]): JsonRecord | undefined {
  const wanted = normalizeAssistantText(expenseName);
  const named = expenses.filter((expense) => {
    const name = normalizeAssistantText(readMonthlyExpenseName(expense));
    // Either name may contain the other, so "gps" finds "gps tracking" and the reverse. Blank
    // names are ruled out first, because every string includes the empty one.
    const isAlike = name !== '' && (name.includes(wanted) || wanted.includes(name));
    return isAlike && fieldText(expense.truck_id).toLowerCase() === truckId.toLowerCase();
  });
  // A paid cost is still returned when no other is left, so the caller can refuse over its balance
  // instead of saying there is no such cost.
  return named.find((expense) => routeExpenseUnpaidBalanceTzs(expense) > 0) ?? named[0];
}
