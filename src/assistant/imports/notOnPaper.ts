import { formatMoneyWhole } from '@/core/money/moneyText';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { factsOf } from './expenseComparison';
import type { BookedExpense, ExpenseImportSession } from './importTypes';
import { isSameTruck, plateOfLine } from './routeResolution';

/** What the books have of a supplier in the days of a statement, and it leaves out; a line that isn't read may be any of it. */
export function notOnPaper(
  { rows, supplierLabel = '', booksAreWhole }: ExpenseImportSession,
  expenses: readonly BookedExpense[],
): readonly string[] {
  const days = rows.map(({ file }) => file.expenseDate).toSorted();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  const known = new Set(rows.flatMap(({ matchedExpenseId, maybeBooked }) => [matchedExpenseId, maybeBooked]));
  const own = normalizeAssistantText(supplierLabel);
  // Some write one for each truck.
  const [plate, another] = new Set(rows.flatMap(({ file }) => plateOfLine(file) || []));
  // Its line may have another amount, unless that is a cost of its own.
  const isNamed = ({ day, truck }: BookedExpense) =>
    rows.some(
      ({ file, matchedExpenseId, status }) =>
        !matchedExpenseId &&
        status !== 'not_posted' &&
        file.expenseDate === day &&
        isSameTruck(plateOfLine(file), truck),
    );
  const missing = expenses.filter(
    (expense) =>
      !expense.isMonthly &&
      normalizeAssistantText(expense.supplierName) === own &&
      expense.day >= first &&
      expense.day <= last &&
      (!plate || another !== undefined || isSameTruck(plate, expense.truck)) &&
      !known.has(expense.id) &&
      !known.has(factsOf(expense)) &&
      !isNamed(expense),
  );
  const isRead = rows.every(({ file }) => file.doubt !== 'no day' && !file.unread);
  return booksAreWhole && isRead
    ? missing.map(({ day, truck, typeName, total }) => [day, truck, typeName, formatMoneyWhole(total)].join(' · '))
    : [];
}
