import type { ListSlice } from '@/resource-list/contract/openList';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

/** If the user has chosen a supplier, the list shows only this one. */
export interface SupplierListState {
  readonly focusedSupplierId: string;
  readonly focusedSupplierName: string;
}

export const supplierSlice: ListSlice<SupplierListState> = {
  id: 'suppliers',
  createInitialState: () => ({ focusedSupplierId: '', focusedSupplierName: '' }),
};

/** False for related lists, such as the suppliers' balances. */
export function isSuppliersListExact({ path }: EndpointFlags): boolean {
  return path === '/suppliers';
}
