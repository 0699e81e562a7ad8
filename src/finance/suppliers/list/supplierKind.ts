import type { RecordKind } from '@/resource-list/contract/recordKind';

import { followSupplierRollups } from './followSupplierRollups';
import { supplierRows } from './supplierRows';
import { supplierSlice } from './supplierSlice';

export const supplierKind: RecordKind = {
  id: 'suppliers',
  fits: (flags) => flags.isSuppliersEndpoint,
  slice: supplierSlice,
  start: (list) => (list.opening().flags.isSuppliersListExact ? followSupplierRollups(list) : () => {}),
  rows: supplierRows,
};
