import { fetchPersonalFinanceMatchingForExport } from '@/core/server-calls/matchingExpenses';
import { fetchPersonalFinanceListPaged, type PersonalFinanceFilters } from '@/core/server-calls/pagedLists';
import type { ListSource } from '@/resource-list/contract/listSource';
import { listExportRange } from '@/resource-list/engine/dateFilter';
import { readEndpointFlags } from '@/resource-list/engine/endpointFlags';
import { buildPagedListResponse } from '@/resource-list/engine/listRequests';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { isPersonalRevenues } from './personalLists';
import { personalSlice } from './personalSlice';

function kindOf(path: string): PersonalFinanceFilters['kind'] {
  return isPersonalRevenues(readEndpointFlags(path)) ? 'revenues' : 'expenses';
}

/** An owner's history can be long, so the server searches and filters it and sends it in pages. */
export const personalSource: ListSource = {
  filters(list) {
    const { query, listDateFilter } = list.read(viewStateSlice);
    const days = listExportRange(listDateFilter);
    const ownerId = list.read(personalSlice).personalOwnerFilterId.trim();
    return { search: query.trim(), ownerId, from: days?.fromYmd ?? '', to: days?.toYmd ?? '' };
  },
  async fetch({ token, path, filters, offset }) {
    const { rows, complete, paging } = await fetchPersonalFinanceListPaged(token, {
      ...filters,
      kind: kindOf(path),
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
  fetchAll: async ({ token, path, filters }) =>
    buildPagedListResponse(await fetchPersonalFinanceMatchingForExport(token, { ...filters, kind: kindOf(path) })),
};
