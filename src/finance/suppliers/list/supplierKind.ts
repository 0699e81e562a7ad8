import type { RecordKind } from '@/resource-list/contract/recordKind';
import { followSupplierRollups } from './followSupplierRollups';
import { SupplierSearchHits } from './SupplierSearchHits';
import { SupplierSummary } from './SupplierSummary';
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
  summary: SupplierSummary,
  card: supplierCard,
};
