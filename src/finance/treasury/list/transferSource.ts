import { fetchBalanceTransferList } from '@/core/server-calls/balanceTransferList';
import { isDisposableQaBalanceTransferRow } from '@/records/testRecords';
import type { ListSource } from '@/resource-list/contract/listSource';
import { viewSlice } from '@/resource-list/engine/viewSlice';

import { transferSlice } from './transferSlice';

export const transferSource: ListSource = {
  alwaysAsks: true,
  settleMs: 280,
  ready: (list) => list.read(transferSlice).isQaChoiceKnown,
  filters(list) {
    const { transferFirstSupplier, transferSecondSupplier, transferIncludeQa } = list.read(transferSlice);
    return {
      search: list.read(viewSlice).query.trim(),
      from: transferFirstSupplier.id.trim(),
      to: transferSecondSupplier.id.trim(),
      includeQa: transferIncludeQa ? '1' : '',
    };
  },
  async fetch({ token, filters, offset, forced }) {
    const { rows, paging } = await fetchBalanceTransferList(token, {
      q: filters.search,
      fromSupplierId: filters.from,
      toSupplierId: filters.to,
      includeQa: filters.includeQa === '1',
      forceRefresh: forced,
      offset,
    });
    return {
      rows,
      extent: paging && !paging.complete ? 'page' : 'whole',
      paging: paging && { matched: paging.matched, totals: paging.totals },
    };
  },
  prepare: (rows, { includeQa }) => (includeQa ? rows : rows.filter((row) => !isDisposableQaBalanceTransferRow(row))),
};
