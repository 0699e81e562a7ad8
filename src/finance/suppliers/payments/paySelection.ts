import { memoizeByObject } from '@/core/json/memoizeByObject';
import { memoizeLast } from '@/core/json/memoizeLast';
import { isRouteExpenseSupplierPayable, routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { isMonthlyExpenseSupplierPayable } from '@/records/expenses/monthly/monthlyExpenses';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

import { type SupplierLedger, supplierLedgerSlice } from '../ledger/supplierLedger';

function usesSupplierPayTools({ isExpenseLikeEndpoint, isSuppliersEndpoint }: EndpointFlags): boolean {
  return isExpenseLikeEndpoint || isSuppliersEndpoint;
}

export interface PaySelection {
  /** Ids in the order of selection. Filters don't change the selection. */
  readonly supplierPaySelection: ReadonlySet<string>;
  /** Selected expenses that may not be loaded in the list. */
  readonly found: readonly Row[];
  /** Says how many expenses in the chosen dates were selected, and how many can't be paid together. */
  readonly skipNote: string;
  /** Expenses whose last payment is unconfirmed and couldn't be checked yet. */
  readonly unread: readonly SupplierPayRow[];
}

/** A selected expense. Its unpaid amount is always paid in full. */
export interface SupplierPayRow {
  readonly id: string;
  readonly expense: Row;
  readonly unpaid: number;
}

const NOTHING: PaySelection = { supplierPaySelection: new Set(), found: [], skipNote: '', unread: [] };

export const paySelectionSlice: ListSlice<PaySelection> = {
  id: 'supplierPaySelection',
  createInitialState: () => NOTHING,
  follow: (_state, now, before) =>
    now.flags === before.flags && now.session.userKey === before.session.userKey ? {} : NOTHING,
};

export type PayableExpenseCheck = (expense: Row) => boolean;

export function createPayableExpenseCheck(list: OpenList): PayableExpenseCheck {
  const { isIndirectExpensesEndpoint } = list.getSetup().flags;
  return isIndirectExpensesEndpoint ? isMonthlyExpenseSupplierPayable : isRouteExpenseSupplierPayable;
}

export function isExpenseSelectedToPay(list: OpenList, expense: Row): boolean {
  return list.read(paySelectionSlice).supplierPaySelection.has(readExpenseId(expense));
}

export const toggleExpenseToPay: RowAction = (list, expense) => {
  const id = readExpenseId(expense);
  if (!id) return;
  list.write(paySelectionSlice, ({ supplierPaySelection }) => {
    const others = [...supplierPaySelection].filter((other) => other !== id);
    return { supplierPaySelection: new Set(supplierPaySelection.has(id) ? others : [...others, id]) };
  });
};

export function clearPaySelection(list: OpenList): void {
  list.write(paySelectionSlice, { supplierPaySelection: new Set(), found: [], skipNote: '' });
}

export function selectExpensesToPay(list: OpenList, expenses: readonly Row[], how: 'add' | 'replace'): void {
  const ids = expenses.map(readExpenseId).filter(Boolean);
  list.write(paySelectionSlice, ({ supplierPaySelection }) => ({
    supplierPaySelection: new Set(how === 'add' ? [...supplierPaySelection, ...ids] : ids),
    skipNote: '',
    ...(how === 'replace' && { found: expenses }),
  }));
}

export function unselectPaidExpenses(list: OpenList, ids: ReadonlySet<string>): void {
  list.write(paySelectionSlice, ({ supplierPaySelection }) => ({
    supplierPaySelection: new Set([...supplierPaySelection].filter((id) => !ids.has(id))),
  }));
}

/** All selected expenses that can still be paid. The list's own rows come first, because they are the newest. */
export function selectedPayRows(list: OpenList): readonly SupplierPayRow[] {
  const { flags } = list.getSetup();
  const { supplierPaySelection, found } = list.read(paySelectionSlice);
  if (!usesSupplierPayTools(flags) || supplierPaySelection.size === 0) return NO_ROWS;
  // A list of suppliers has no expenses.
  const loaded = flags.isExpenseLikeEndpoint ? list.rows('loaded') : NO_ROWS;
  const { ledgers } = list.read(supplierLedgerSlice);
  return payRowsOf(supplierPaySelection, createPayableExpenseCheck(list), loaded, ledgers, found);
}

const NO_ROWS: readonly never[] = [];

/** Cached for each expense. Otherwise, two open lists with selected expenses would redraw each other forever. */
const toPayRow = memoizeByObject(
  (expense: Row): SupplierPayRow => ({
    id: readExpenseId(expense),
    expense,
    unpaid: routeExpenseUnpaidBalanceTzs(expense),
  }),
);

const payRowsOf = memoizeLast(
  (
    selection: ReadonlySet<string>,
    isPayable: PayableExpenseCheck,
    loaded: readonly Row[],
    ledgers: Readonly<Record<string, SupplierLedger>>,
    found: readonly Row[],
  ): readonly SupplierPayRow[] => {
    const known = new Map<string, Row>();
    for (const rows of [loaded, ...Object.values(ledgers).map(({ rows: owed }) => owed), found]) {
      if (known.size === selection.size) break;
      for (const row of rows) {
        const id = readExpenseId(row);
        if (selection.has(id) && !known.has(id)) known.set(id, row);
      }
    }
    return [...selection].flatMap((id) => {
      const expense = known.get(id);
      return expense && isPayable(expense) ? [toPayRow(expense)] : [];
    });
  },
);

export function sumUnpaidExpenses(rows: readonly SupplierPayRow[]): number {
  return rows.reduce((sum, { unpaid }) => sum + unpaid, 0);
}
