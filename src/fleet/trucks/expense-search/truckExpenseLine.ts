/*
 * Reads and formats the parts of an expense that the screen and its exports share: amount, type,
 * route and line count. The kind selects the rule for the amount and the name of an unnamed
 * expense, so callers must pass the kind of the list a record came from.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatWhole } from '@/core/money/moneyText';
import { readExpenseRowTotalTzs } from '@/records/expenses/expense';
import { readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import { monthlyIndirectAmount } from '@/records/expenses/monthly/monthlyExpenses';

/** Route expenses belong to a route of a trip, indirect ones to a month. */
export type TruckExpenseKind = 'route' | 'indirect';

const FROM = fieldList('route_from', 'initial_location');
const TO = fieldList('route_to', 'final_location');
const TRIP = fieldList('trip_number', 'tripNumber');
const NAME = fieldList('expense_name', 'expenseName', 'name');

/**
 * An indirect expense counts with its monthly amount, rounded per line. Two amounts of 100.4
 * therefore add up to 200, not 201.
 */
function lineAmount(expense: JsonRecord, kind: TruckExpenseKind): number {
  return kind === 'route' ? readExpenseRowTotalTzs(expense) : Math.round(monthlyIndirectAmount(expense));
}

export function sumExpenseLines(expenses: readonly JsonRecord[], kind: TruckExpenseKind): number {
  return expenses.reduce((sum, expense) => sum + lineAmount(expense, kind), 0);
}

/** For example "1,250 TZS". */
export function formatWholeTzs(amount: number): string {
  return `${formatWhole(amount)} TZS`;
}

/**
 * Never returns an empty text, so titles and file names can rely on it.
 */
export function readExpenseLineType(expense: JsonRecord, kind: TruckExpenseKind): string {
  const unnamed = kind === 'route' ? 'Route expense' : 'Indirect expense';
  return readExpenseRowTypeName(expense) || firstFilledText(expense, NAME) || unnamed;
}

export interface ExpenseLineRoute {
  readonly from: string;
  readonly to: string;
  readonly trip: string;
}

export function readExpenseLineRoute(expense: JsonRecord): ExpenseLineRoute {
  return {
    from: firstFilledText(expense, FROM),
    to: firstFilledText(expense, TO),
    trip: firstFilledText(expense, TRIP),
  };
}

/** For example "Dar → Kigali · Trip 12". */
export function formatExpenseLineRoute({ from, to, trip }: ExpenseLineRoute): string {
  // One missing end becomes a dash, as in "— → Kigali". With both ends missing, only the trip is
  // left, if there is one.
  return joinFilled([(from || to) && `${from || '—'} → ${to || '—'}`, trip && `Trip ${trip}`], ' · ');
}

export function formatLineCount(count: number): string {
  return `${count} ${count === 1 ? 'line' : 'lines'}`;
}
