import type { RecordKind } from '@/resource-list/contract/recordKind';

import { transferRows } from './transferRows';
import { readQaChoice, transferSlice } from './transferSlice';
import { transferSource } from './transferSource';

/** Money that one supplier hands over to another. */
export const balanceTransferKind: RecordKind = {
  id: 'balanceTransfers',
  fits: (flags) => flags.isBalanceTransferList,
  slice: transferSlice,
  start: readQaChoice,
  source: () => transferSource,
  rows: transferRows,
};
