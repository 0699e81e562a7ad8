import { readExpenseSupplierId } from '@/records/expenses/expensePayment';
import { expenseRowInDateRange } from '@/records/expenses/lists/expenseDates';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { clearPaySelection } from './paySelection';

interface PayFilter {
  /** Empty while the user is only typing a name. */
  readonly supplierId: string;
  readonly supplierText: string;
  /** YYYY-MM-DD or empty. */
  readonly from: string;
  readonly to: string;
}

const NO_FILTER: PayFilter = { supplierId: '', supplierText: '', from: '', to: '' };

export const payFilterSlice: ListSlice<PayFilter> = {
  id: 'supplierPayFilter',
  createInitialState: () => NO_FILTER,
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : NO_FILTER),
};

/** Empty while the user is only typing a name, which doesn't filter yet. */
export function selectedSupplierName({ supplierId, supplierText }: PayFilter): string {
  return supplierId && supplierText.trim();
}

/** Another supplier clears the selection, so that nobody else's bills are paid by accident. */
export function changeSupplierFilter(list: OpenList, supplierId: string, supplierText: string): void {
  const { supplierId: before } = list.read(payFilterSlice);
  list.write(payFilterSlice, { supplierId, supplierText });
  if (supplierId !== before) clearPaySelection(list);
}

export function isSupplierExpenseFilterActive(list: OpenList): boolean {
  const { supplierId, from, to } = list.read(payFilterSlice);
  return [supplierId, from, to].some((text) => text.trim() !== '');
}

function ofPayFilter(expenses: readonly Row[], { supplierId, from, to }: PayFilter): readonly Row[] {
  const wanted = supplierId.trim().toLowerCase();
  if (!wanted && !from && !to) return expenses;
  return expenses.filter(
    (expense) =>
      (!wanted || readExpenseSupplierId(expense).toLowerCase() === wanted) && expenseRowInDateRange(expense, from, to),
  );
}

export const payFilterRows: RowPipeline<PayFilter> = {
  getInputs: (list) => list.read(payFilterSlice),
  filter: ofPayFilter,
};
