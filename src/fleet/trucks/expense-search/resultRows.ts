/*
 * Builds the display rows for one kind of expense, in drawing order. A plain list puts the lines
 * right under the heading, while a search puts a subtotal row above each supplier's lines. Long
 * results are shortened, and a last note then gives the drawn and the full number.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { groupTruckExpensesBySupplier } from '@/records/expenses/lists/expenseGroups';

import { countLines, type ExpenseKind, formatLineAmount } from './truckExpenseLine';

export type ResultRow =
  | { readonly type: 'heading' | 'group' | 'note'; readonly text: string }
  | {
      readonly type: 'line';
      readonly kind: ExpenseKind;
      readonly expense: JsonRecord;
      /** Position in its list or group, from 0. */
      readonly place: number;
    };

const MOST_LINES = 80;
const MOST_GROUPS = 20;
const TEXTS = {
  route: { heading: 'Route expenses', empty: 'No route expenses for this truck' },
  indirect: { heading: 'Indirect / monthly', empty: 'No indirect expenses for this truck' },
} as const;

/** The rows for one kind of expense. During a search, they are grouped by supplier. */
export function resultRows(
  expenses: readonly JsonRecord[],
  kind: ExpenseKind,
  isSearching: boolean,
): readonly ResultRow[] {
  const { heading, empty } = TEXTS[kind];
  const rows: ResultRow[] = [{ type: 'heading', text: `${heading} (${expenses.length})` }];
  // `place` restarts at 0 with each call, so it is no unique key across groups.
  const addLines = (lines: readonly JsonRecord[]) =>
    rows.push(
      ...lines.slice(0, MOST_LINES).map((expense, place): ResultRow => ({ type: 'line', kind, expense, place })),
    );
  if (expenses.length === 0) {
    rows.push({ type: 'note', text: `${empty}${isSearching ? ' matching search' : ''}.` });
  } else if (isSearching) {
    // Groups past the twentieth are left out whole, with their subtotals.
    for (const { label, count, rows: lines, totalTzs } of groupTruckExpensesBySupplier(expenses).slice(
      0,
      MOST_GROUPS,
    )) {
      rows.push({ type: 'group', text: `${label} · ${countLines(count)} · ${formatLineAmount(totalTzs)}` });
      addLines(lines);
    }
  } else addLines(expenses);

  // With 25 groups of 2 expenses, 40 of 50 lines are drawn, so the note appears although no single
  // group was cut.
  const drawn = rows.filter(({ type }) => type === 'line').length;
  if (drawn < expenses.length) {
    const cut = `Showing first ${drawn} of ${expenses.length}. Narrow your search to see more.`;
    rows.push({ type: 'note', text: cut });
  }
  return rows;
}
