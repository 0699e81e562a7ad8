import { type ExpenseImportRow, type ExpenseImportSession, isOfAccount } from '@/assistant/imports/importTypes';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** Tills are filled after the fact: only what is far beyond their money looks like a misread amount. */
const FAR_BEYOND = 2;

/** "Qty 180 × TZS 150,000" out of a till that holds 1,540,000 gets no yes without a word. */
export function beyondBalance(
  { payers = [] }: Pick<ExpenseImportSession, 'payers'>,
  ready: readonly ExpenseImportRow[],
): readonly string[] {
  return payers.flatMap(({ id, label, balance }) => {
    const paid = ready.flatMap(({ paidBy, file }) =>
      isOfAccount(paidBy) && !paidBy.isOwed && paidBy.id === id ? (paidBy.part ?? file.total) : [],
    );
    const sum = paid.reduce((total, amount) => total + amount, 0);
    return balance !== undefined && sum > Math.max(balance, 0) * FAR_BEYOND && sum > 0
      ? `⚠ Angalia: salio la ${label} ni ${formatMoneyWhole(balance)} tu.`
      : [];
  });
}
