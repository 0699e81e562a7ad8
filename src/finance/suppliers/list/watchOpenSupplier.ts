import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { isRowOpen } from '@/resource-list/engine/rowDetails';

const NOBODY: ListChoice = { id: '', label: '' };

let open: { readonly userKey: string; readonly supplier: ListChoice } | null = null;

/** The supplier whose details are open, even behind another screen. Empty if several are open. */
export function getOpenSupplier(userKey: string): ListChoice {
  return open?.userKey === userKey ? open.supplier : NOBODY;
}

export function watchOpenSupplier(list: OpenList): () => void {
  const follow = () => {
    const [supplier, ...others] = list.rows('visible').filter((row) => isRowOpen(list, readSupplierId(row)));
    const isOne = supplier !== undefined && others.length === 0;
    open = {
      userKey: list.getSetup().session.userKey,
      supplier: isOne ? { id: readSupplierId(supplier), label: pickAuthorisedSupplierName(supplier) } : NOBODY,
    };
  };
  follow();
  const stop = list.subscribe(follow);
  return () => {
    stop();
    open = null;
  };
}
