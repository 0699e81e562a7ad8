import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, fieldTexts, joinFilled } from '@/core/json/recordFields';
import {
  readExpenseRowPayee,
  readExpenseRowPostedBy,
  readExpenseRowTruck,
  readExpenseRowTypeName,
} from '@/records/expenses/expenseNames';
import { readExpenseAccountLabel, readExpenseSupplierName } from '@/records/expenses/expensePayment';

const DESCRIPTIONS = fieldList(
  'expense_type_name',
  'expense_type',
  'expense_name',
  'expenseName',
  'description',
  'narration',
  'narrative',
  'expense_description',
);
const STATE_AND_DATES = fieldList('status', 'expense_date', 'date', 'created_at');

type ExpenseTest = (expense: JsonRecord) => boolean;

export function normalizePlateToken(text: string): string {
  return text.toUpperCase().replace(/[\s_-]+/g, '');
}

export function expenseSearchHaystack(expense: JsonRecord): string {
  return joinFilled(
    [
      readExpenseRowTypeName(expense),
      ...fieldTexts(expense, DESCRIPTIONS),
      readExpenseSupplierName(expense),
      readExpenseAccountLabel(expense),
      readExpenseRowPayee(expense),
      readExpenseRowPostedBy(expense),
      readExpenseRowTruck(expense),
      ...fieldTexts(expense, STATE_AND_DATES),
    ],
    ' ',
  ).toLowerCase();
}

const searchedTexts = memoizeByObject((expense: JsonRecord) => {
  const truck = readExpenseRowTruck(expense);
  return {
    haystack: expenseSearchHaystack(expense),
    truck: truck.toLowerCase(),
    plate: normalizePlateToken(truck),
  };
});

function searchTest(query: string): ExpenseTest {
  const text = query.trim().toLowerCase();
  const plate = normalizePlateToken(text);
  return (expense) => {
    const texts = searchedTexts(expense);
    return texts.haystack.includes(text) || (plate.length >= 2 && texts.plate.includes(plate));
  };
}

function plateTest(plateQuery: string): ExpenseTest {
  const text = plateQuery.trim().toLowerCase();
  if (!text) return () => true;
  const plate = normalizePlateToken(text);
  return (expense) => {
    const texts = searchedTexts(expense);
    return texts.truck !== '' && (texts.plate.includes(plate) || texts.truck.includes(text));
  };
}

export function expenseMatchesSearchQuery(expense: JsonRecord, query: string): boolean {
  return searchTest(query)(expense);
}

export function expenseMatchesTruckPlateQuery(expense: JsonRecord, plateQuery: string): boolean {
  return plateTest(plateQuery)(expense);
}

/** The expenses that match both texts. If both are empty, this returns the same list. */
export function filterExpensesForSearch<Expense extends JsonRecord>(
  expenses: readonly Expense[],
  query: string,
  plateQuery = '',
): readonly Expense[] {
  if (!query.trim() && !plateQuery.trim()) return expenses;
  const [matchesText, matchesPlate] = [searchTest(query), plateTest(plateQuery)];
  return expenses.filter((expense) => matchesText(expense) && matchesPlate(expense));
}
