import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readExpenseSupplierId } from '@/records/expenses/expensePayment';
import { monthlyPaidAmount } from '@/records/expenses/monthly/monthlyExpenses';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { splitOf } from './costShares';
import type { MonthlyExpenseDraft, TruckPayment } from './monthlyDraft';
import { expenseNameOf } from './monthlySearch';

export type SharedPayment =
  | { readonly payments: readonly TruckPayment[] }
  /** Nothing goes out while some of the trucks can't be paid: why the first can't, and which they are. */
  | { readonly refusal: string; readonly plates: readonly string[] };

/** One payment for each truck that takes part, all checked before the first goes out. */
export function buildRegistrationSplitPayRequests(
  draft: MonthlyExpenseDraft,
  expenses: readonly JsonRecord[],
): SharedPayment {
  const { amount = 0, expenseName = '' } = draft;
  const trucks = splitOf(draft);
  const shares = splitAmountAcrossCount(amount, trucks.length);
  const payments: TruckPayment[] = [];
  const refused: { readonly refusal: string; readonly plate: string }[] = [];
  for (const [at, { id: truckId, plate }] of trucks.entries()) {
    const share = shares[at] ?? 0;
    if (share === 0) continue;
    const expense = costOf(truckId, expenseName, expenses);
    const refusal = refusalOf(expense, { plate, expenseName, share });
    if (refusal) refused.push({ refusal, plate });
    else if (expense) {
      const paidBefore = monthlyPaidAmount(expense);
      const [supplierId, supplier] = [readExpenseSupplierId(expense), fieldText(expense.supplier_name)];
      payments.push({
        truckId,
        plate,
        expenseId: readExpenseId(expense),
        amount: share,
        paidBefore,
        supplierId,
        supplier,
      });
    }
  }
  const [first] = refused;
  return first ? { refusal: first.refusal, plates: refused.map(({ plate }) => plate) } : { payments };
}

function refusalOf(
  expense: JsonRecord | undefined,
  { plate, expenseName, share }: { readonly plate: string; readonly expenseName: string; readonly share: number },
): string | null {
  if (!expense) return `Sikupata monthly expense "${expenseName}" kwa lori ${plate}.`;
  if (!readExpenseId(expense)) return `Expense haijulikani kwa lori ${plate}.`;
  if (!readExpenseSupplierId(expense)) {
    return `Gharama "${expenseName}" (${plate}) haina supplier — weka supplier kwanza.`;
  }
  const unpaid = routeExpenseUnpaidBalanceTzs(expense);
  return share > unpaid
    ? `Malipo ${formatMoneyWhole(share)} yanazidi salio la ${plate} (${formatMoneyWhole(unpaid)}).`
    : null;
}

/** Of several with this name, one that is still owed: that of last year is paid. */
function costOf(truckId: string, expenseName: string, expenses: readonly JsonRecord[]): JsonRecord | undefined {
  const wanted = normalizeAssistantText(expenseName);
  const named = expenses.filter((expense) => {
    const name = normalizeAssistantText(expenseNameOf(expense));
    const isAlike = name !== '' && (name.includes(wanted) || wanted.includes(name));
    return isAlike && fieldText(expense.truck_id).toLowerCase() === truckId.toLowerCase();
  });
  return named.find((expense) => routeExpenseUnpaidBalanceTzs(expense) > 0) ?? named[0];
}
