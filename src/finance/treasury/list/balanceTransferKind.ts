import type { RecordKind } from '@/resource-list/contract/recordKind';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { generalCsv } from '@/resource-list/exports/generalExports';
import { readBankFlowId } from './bankFlowId';
import { transferRows } from './transferRows';
import { readQaChoice } from './transferSlice';
import { transferSource } from './transferSource';

/** Money that one supplier hands over to another. */
export const balanceTransferKind: RecordKind = {
  id: 'balanceTransfers',
  fits: (flags) => flags.isBalanceTransferList,
  rowId: readBankFlowId,
  start: readQaChoice,
  source: () => transferSource,
  rows: transferRows,
  exports: [generalCsv],
  searchPlaceholder: null,
  summary: null,
  loadMoreLabel(list) {
    const shown = list.rows('visible').length;
    return `Load more matching transfers (${shown} of ${list.read(loadSlice).paging?.matched ?? shown})`;
  },
  card: { header: () => ({ detailsLabel: 'Record' }) },
};
