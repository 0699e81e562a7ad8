import { fetchAuthedResource } from '@/core/http/authedCalls';
import { PAGE_TIMEOUT_MS } from '@/core/server-calls/pagedLists';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { rowsOfReply } from '@/resource-list/engine/listRequests';

import { financialExportRows, reportExportRows } from './financialExportRows';

const source: ListSource = {
  // Long, and asked for one name after another: it lets other requests go first.
  fetch: async ({ token, path }) => ({
    rows: rowsOfReply(path, await fetchAuthedResource(path, token, { timeoutMs: PAGE_TIMEOUT_MS })),
    extent: 'whole',
  }),
};

/** Expenses by registration name, for the ledger. */
export const financialExportKind: RecordKind = {
  id: 'financialExport',
  fits: (flags) => flags.isFinancialExpenseExport,
  start: reportExportRows,
  source: () => source,
  rows: financialExportRows,
  loadingHint: () =>
    'Large exports load one registration at a time — all expense lines appear when each batch finishes. You can open another tab or use Back; rows will appear here when ready.',
};
