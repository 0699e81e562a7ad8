import { fetchPersonalFinanceListPaged } from '@/core/server-calls/pagedLists';
import type { ListSource } from '@/resource-list/contract/listSource';
import { listExportRange } from '@/resource-list/engine/dateFilter';
import { endpointFlags } from '@/resource-list/engine/endpointFlags';
import { viewSlice } from '@/resource-list/engine/viewSlice';

import { personalSlice } from './personalSlice';

/** Each owner's whole history stays on the server: it searches and filters it, and gives it page by page. */
export const personalSource: ListSource = {
  filters(list) {
    const { query, listDateFilter } = list.read(viewSlice);
    const days = listExportRange(listDateFilter);
    const ownerId = list.read(personalSlice).personalOwnerFilterId.trim();
    return { search: query.trim(), ownerId, from: days?.fromYmd ?? '', to: days?.toYmd ?? '' };
  },
  async fetch({ token, path, filters, offset }) {
    const { rows, complete, paging } = await fetchPersonalFinanceListPaged(token, {
      kind: endpointFlags(path).personalKind,
      search: filters.search,
      ownerId: filters.ownerId,
      from: filters.from,
      to: filters.to,
      priority: offset === 0,
      maxPages: 1,
      offset,
    });
    return {
      rows,
      extent: complete ? 'whole' : 'page',
      paging: paging && { matched: paging.matched, totals: paging.totals },
    };
  },
};
