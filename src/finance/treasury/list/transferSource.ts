import {
  type BalanceTransferFilters,
  fetchAllMatchingBalanceTransfers,
  fetchBalanceTransferList,
} from '@/core/server-calls/balanceTransferList';
import { rememberAuthorisedSupplierName, resolveAuthorisedSupplierNames } from '@/records/suppliers/supplierNameMemory';
import { isDisposableQaBalanceTransferRow } from '@/records/testRecords';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
} from '@/records/treasury/balanceTransfers';
import {
  collectBalanceTransferSupplierIds,
  stampBalanceTransferAuthorisedNames,
} from '@/records/treasury/transferSuppliers';
import type { ListFilters, ListRequest, ListSource } from '@/resource-list/contract/listSource';
import type { Row } from '@/resource-list/contract/row';
import { isDateFilterActive } from '@/resource-list/engine/dateFilter';
import { buildPagedListResponse } from '@/resource-list/engine/listRequests';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { transferSlice } from './transferSlice';

const SIDES = ['from', 'to'] as const;

function asked({ search, from, to, includeQa }: ListFilters): BalanceTransferFilters {
  return { q: search, fromSupplierId: from, toSupplierId: to, includeQa: includeQa === '1' };
}

async function fetchAll({ token, filters }: Pick<ListRequest, 'token' | 'filters'>) {
  return buildPagedListResponse(await fetchAllMatchingBalanceTransfers(token, asked(filters)));
}

export const transferSource: ListSource = {
  filterDelayMs: 280,
  ready: (list) => list.read(transferSlice).isQaChoiceKnown,
  filters(list) {
    const { transferFirstSupplier, transferSecondSupplier, transferIncludeQa } = list.read(transferSlice);
    return {
      search: list.read(viewStateSlice).query.trim(),
      from: transferFirstSupplier.id.trim(),
      to: transferSecondSupplier.id.trim(),
      includeQa: transferIncludeQa ? '1' : '',
      // The date filter works on the device, so it needs all transfers and not only the first page.
      whole: isDateFilterActive(list) ? '1' : '',
    };
  },
  async fetch({ token, filters, offset, needsFreshData }) {
    if (filters.whole && offset === 0) return fetchAll({ token, filters });
    const { rows, paging } = await fetchBalanceTransferList(token, {
      ...asked(filters),
      forceRefresh: needsFreshData,
      offset,
    });
    return {
      rows,
      extent: paging && !paging.complete ? 'page' : 'whole',
      paging: paging && { matched: paging.matched, totals: paging.totals },
    };
  },
  fetchAll,
  async complete(rows, token) {
    rememberNames(rows);
    const isNamed = (row: Row) => SIDES.every((side) => pickAuthorisedSupplierNameFromTransfer(row, side));
    const nameless = collectBalanceTransferSupplierIds(rows.filter((row) => !isNamed(row)));
    if (nameless.length === 0) return null;
    const names = await resolveAuthorisedSupplierNames(token, nameless);
    return (now) => now.map((row) => (isNamed(row) ? row : stampBalanceTransferAuthorisedNames(row, names)));
  },
  prepare: (rows, { includeQa }) => (includeQa ? rows : rows.filter((row) => !isDisposableQaBalanceTransferRow(row))),
};

/** Caches the suppliers' names, because other records contain only their ids. */
function rememberNames(rows: readonly Row[]): void {
  for (const row of rows) {
    for (const side of SIDES) {
      const name = pickAuthorisedSupplierNameFromTransfer(row, side);
      rememberAuthorisedSupplierName(readBalanceTransferSupplierId(row, side), name);
    }
  }
}
