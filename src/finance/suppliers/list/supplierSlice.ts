import type { ListSlice } from '@/resource-list/contract/openList';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

/** The supplier that the user works on; the list then shows it alone. */
export interface SupplierListState {
  readonly focusedSupplierId: string;
  readonly focusedSupplierName: string;
}

export const supplierSlice: ListSlice<SupplierListState> = {
  id: 'suppliers',
  first: () => ({ focusedSupplierId: '', focusedSupplierName: '' }),
};

/** The directory of all suppliers. */
export function isSuppliersListExact({ path }: EndpointFlags): boolean {
  return path === '/suppliers';
}
