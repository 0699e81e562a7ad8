/*
 * Remembers the tab and filters of each supplier's panel in the open list. Reading an unknown
 * supplier gives the defaults without storing them; the first change creates the entry.
 */
import type { ExpensePaymentFilter } from '@/records/expenses/expenseAmounts';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

export type SupplierTab = 'all' | 'extra' | 'orders' | 'plans';

/** `from` and `to` are YYYY-MM-DD or empty. */
export interface SupplierPanelState {
  readonly tab: SupplierTab;
  readonly search: string;
  /**
   * The plate field stores this in capitals.
   */
  readonly plate: string;
  readonly payStatus: ExpensePaymentFilter;
  readonly from: string;
  readonly to: string;
}

const FIRST: SupplierPanelState = { tab: 'all', search: '', plate: '', payStatus: 'all', from: '', to: '' };

const supplierPanelSlice: ListSlice<{ readonly panels: Readonly<Record<string, SupplierPanelState>> }> = {
  id: 'supplierPanels',
  createInitialState: () => ({ panels: {} }),
  // Drops all panels when the user changes, so that nobody starts with another user's filters.
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { panels: {} }),
};

export function getSupplierPanel(list: OpenList, supplierId: string): SupplierPanelState {
  return list.read(supplierPanelSlice).panels[supplierId] ?? FIRST;
}

export function changeSupplierPanel(list: OpenList, supplierId: string, change: Partial<SupplierPanelState>): void {
  // Fields that aren't in `change` keep their value. A first change of `{ search: 'fuel' }` also
  // stores the defaults for the other fields.
  list.write(supplierPanelSlice, ({ panels }) => ({
    panels: { ...panels, [supplierId]: { ...(panels[supplierId] ?? FIRST), ...change } },
  }));
}
