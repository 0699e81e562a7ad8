import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { guessSupplierFromName } from '@/records/documents/supplierGuess';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
} from '@/records/treasury/balanceTransfers';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { readReferenceList } from '@/resource-list/engine/referenceLists';

import { supplierPickOptions } from '../movements/pickOptions';

const partiesOf = memoizeByObject((transfers: readonly Row[]): readonly ListChoice[] => {
  const parties = new Map<string, ListChoice>();
  for (const transfer of transfers) {
    for (const side of ['from', 'to'] as const) {
      const id = readBalanceTransferSupplierId(transfer, side);
      const label = pickAuthorisedSupplierNameFromTransfer(transfer, side);
      if (id && label) parties.set(id, { id, label });
    }
  }
  return [...parties.values()];
});

const directoryOf = memoizeByObject((suppliers: Parameters<typeof supplierPickOptions>[0]): readonly ListChoice[] =>
  supplierPickOptions(suppliers).map(({ id, label }) => ({ id: String(id), label })),
);

/** Finds the supplier that a name on a slip belongs to. Suppliers with earlier transfers are preferred. */
export function findSupplierOnSlip(list: OpenList, name: string): ListChoice | undefined {
  return (
    guessSupplierFromName(name, partiesOf(list.rows('loaded'))) ??
    guessSupplierFromName(name, directoryOf(readReferenceList(list, 'suppliers').rows))
  );
}
