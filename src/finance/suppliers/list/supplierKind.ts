import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { explainedSummary } from '@/resource-list/frame/ListSummary';

import { followSupplierRollups } from './followSupplierRollups';
import { SupplierBills } from './SupplierBills';
import { SupplierSearchHits } from './SupplierSearchHits';
import { supplierCard } from './supplierCard';
import { restoreSupplierFocus } from './supplierFocus';
import { supplierRows } from './supplierRows';
import { leaveSupplierOnOtherSearch } from './supplierSearch';

export const supplierKind: RecordKind = {
  id: 'suppliers',
  fits: (flags) => flags.isSuppliersEndpoint,
  start(list) {
    if (!list.opening().flags.isSuppliersListExact) return () => {};
    const stops = [followSupplierRollups(list), leaveSupplierOnOtherSearch(list)];
    return () => {
      for (const stop of stops) stop();
    };
  },
  onFocus(list) {
    if (list.opening().flags.isSuppliersListExact) void restoreSupplierFocus(list);
  },
  rowId: readSupplierId,
  rows: supplierRows,
  header: { belowSearch: SupplierSearchHits },
  summary: explainedSummary(
    'Deposited funds are not an expense overpayment. Outstanding is unpaid bills. Amount to deposit is unpaid minus available funds.',
  ),
  card: { ...supplierCard, workspace: SupplierBills },
};
