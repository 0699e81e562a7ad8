/*
 * Flattens one kind of expense into the rows of a single list: a heading, then lines, or supplier
 * groups with their lines during a search. Caps limit how many lines are drawn, and a closing note
 * tells how many that is. The heading and group texts count all expenses, including those the caps
 * leave out.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { groupTruckExpensesBySupplier } from '@/records/expenses/lists/expenseGroups';

import { formatLineCount, formatWholeTzs, type TruckExpenseKind } from './truckExpenseLine';

export type ExpenseSearchRow =
  | { readonly type: 'heading' | 'group' | 'note'; readonly text: string }
  | {
      readonly type: 'line';
      readonly kind: TruckExpenseKind;
      readonly expense: JsonRecord;
      /** Position in its list or group, from 0. */
      readonly place: number;
    };

/**
 * The cap applies to each call of `addLines`, so to each supplier group during a search: at most
 * 20 × 80 = 1,600 lines.
 */
const MOST_LINES = 80;
const MOST_GROUPS = 20;
const TEXTS = {
  route: { heading: 'Route expenses', empty: 'No route expenses for this truck' },
  indirect: { heading: 'Indirect / monthly', empty: 'No indirect expenses for this truck' },
} as const;

/** The rows for one kind of expense. During a search, they are grouped by supplier. */
export function buildExpenseSearchRows(
  expenses: readonly JsonRecord[],
  kind: TruckExpenseKind,
  isSearching: boolean,
): readonly ExpenseSearchRow[] {
  const { heading, empty } = TEXTS[kind];
  const rows: ExpenseSearchRow[] = [{ type: 'heading', text: `${heading} (${expenses.length})` }];
  const addLines = (lines: readonly JsonRecord[]) =>
    rows.push(
      ...lines.slice(0, MOST_LINES).map((expense, place): ExpenseSearchRow => ({ type: 'line', kind, expense, place })),
    );
  if (expenses.length === 0) {
    rows.push({ type: 'note', text: `${empty}${isSearching ? ' matching search' : ''}.` });
  } else if (isSearching) {
    for (const { label, count, rows: lines, totalTzs } of groupTruckExpensesBySupplier(expenses).slice(
      0,
      MOST_GROUPS,
    )) {
      rows.push({ type: 'group', text: `${label} · ${formatLineCount(count)} · ${formatWholeTzs(totalTzs)}` });
      addLines(lines);
    }
  } else addLines(expenses);

  // Counting the finished rows covers both caps at once. Without a search, 95 expenses give 80
  // lines and "Showing first 80 of 95".
  const drawn = rows.filter(({ type }) => type === 'line').length;
  if (drawn < expenses.length) {
    const cut = `Showing first ${drawn} of ${expenses.length}. Narrow your search to see more.`;
    rows.push({ type: 'note', text: cut });
  }
  return rows;
}
