import type { RecordKind } from '@/resource-list/contract/recordKind';
import { explainedSummary } from '@/resource-list/frame/ListSummary';

import { followSupplierRollups } from './followSupplierRollups';
import { SupplierSearchHits } from './SupplierSearchHits';
import { supplierCard } from './supplierCard';
import { restoreSupplierFocus } from './supplierFocus';
import { supplierRows } from './supplierRows';
import { leaveSupplierOnOtherSearch } from './supplierSearch';
import { supplierSlice } from './supplierSlice';

export const supplierKind: RecordKind = {
  id: 'suppliers',
  fits: (flags) => flags.isSuppliersEndpoint,
  slice: supplierSlice,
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
  rows: supplierRows,
  header: { belowSearch: SupplierSearchHits },
  summary: explainedSummary(
    'Deposited funds are not an expense overpayment. Outstanding is unpaid bills. Amount to deposit is unpaid minus available funds.',
  ),
  card: supplierCard,
};
