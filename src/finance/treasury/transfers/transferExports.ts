import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { fetchAllMatchingBalanceTransfers } from '@/core/server-calls/balanceTransferList';
import { balanceTransferExportOutcome } from '@/core/server-calls/transferExportRules';
import { formatDisplayDateOnly } from '@/records/rowDates';
import { balanceTransferRowTimeMs, pickAuthorisedSupplierNameFromTransfer } from '@/records/treasury/balanceTransfers';
import type { ReportRow } from '@/reports/writers/reportModel';
import type { ListExport, ListExportResult } from '@/resource-list/contract/listExport';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { transferSlice } from '../list/transferSlice';

export interface TransferExportPeriod {
  readonly from: string;
  readonly to: string;
}

/** The period of the export. It doesn't filter the list. */
export const transferExportSlice: ListSlice<TransferExportPeriod> = {
  id: 'transferExport',
  createInitialState: () => ({ from: '', to: '' }),
  follow: (_state, now, before) => (now.flags === before.flags ? {} : { from: '', to: '' }),
};

const DAY = fieldList('date', 'transfer_date', 'created_at');
const ID = fieldList('id', 'uuid');

export function buildBalanceTransferListExportTable(transfers: readonly JsonRecord[]): readonly ReportRow[] {
  return [
    ['Date', 'From supplier', 'To supplier', 'Amount (TZS)', 'Description', 'Transfer id'],
    ...transfers.map((transfer) => [
      formatDisplayDateOnly(firstFilledText(transfer, DAY)),
      pickAuthorisedSupplierNameFromTransfer(transfer, 'from') || '—',
      pickAuthorisedSupplierNameFromTransfer(transfer, 'to') || '—',
      fieldText(transfer.amount),
      fieldText(transfer.description),
      firstPresentText(transfer, ID),
    ]),
  ];
}

/**
 * Exports all matching transfers, not only those on screen. Refuses if the server's count shows that some are missing.
 */
async function matchingTransfers(list: OpenList): Promise<ListExportResult> {
  const { token } = list.getSetup().session;
  const [from, to] = [list.read(transferExportSlice).from.trim(), list.read(transferExportSlice).to.trim()];
  if (from && to && from > to) return { title: 'Date range', refusal: 'From date cannot be after To date.' };
  if (!token) return { title: 'Sign in required', refusal: 'Sign in again to export matching transfers.' };
  const { transferFirstSupplier: first, transferSecondSupplier: second, transferIncludeQa } = list.read(transferSlice);
  const { rows, matched, truncated } = await fetchAllMatchingBalanceTransfers(token, {
    q: list.read(viewStateSlice).query.trim(),
    fromSupplierId: first.id.trim(),
    toSupplierId: second.id.trim(),
    fromDate: from,
    toDate: to,
    includeQa: transferIncludeQa,
  });
  const uniqueIds = new Set(rows.map(({ id }) => fieldText(id)).filter(Boolean)).size;
  const verdict = balanceTransferExportOutcome({ fetched: rows.length, matched, truncated, uniqueIds });
  if (!verdict.ok) return { title: 'Export incomplete', refusal: verdict.message };
  if (rows.length === 0) {
    const refusal =
      first.id && second.id
        ? 'No transfers for this corridor and date range. Try Refresh balances, pull the list to refresh, clear export dates, or widen the range.'
        : 'No balance transfers match the current filters and optional date range. Adjust filters or dates, then try again.';
    return { title: 'Nothing to export', refusal };
  }
  const scope = joinFilled(
    [first.id && `First: ${first.label || first.id}`, second.id && `Second: ${second.label || second.id}`],
    ' · ',
  );
  const days =
    from || to ? `Date filter (inclusive): ${from || '…'} → ${to || '…'}` : 'Date filter: all matching transfers';
  const newestFirst = [...rows].sort((a, b) => balanceTransferRowTimeMs(b) - balanceTransferRowTimeMs(a));
  return {
    title: `Balance transfers — ${rows.length} matching row(s)`,
    fileBase: `balance-transfers-list-${Date.now()}`,
    tables: [
      {
        heading: 'Export context',
        sheet: 'Context',
        rows: [
          ['Scope', scope || 'No supplier toolbar filter'],
          ['Dates', days],
          ['Totals', `Loaded ${rows.length} of ${matched} matching transfers`],
        ],
      },
      { heading: 'Transfers', rows: buildBalanceTransferListExportTable(newestFirst) },
    ],
    options: { landscape: true, compactUuids: true },
  };
}

const FAILURE = 'Could not load all matching transfers.';

export const matchingTransfersPdfExport: ListExport = {
  format: 'pdf',
  buildContent: matchingTransfers,
  failure: FAILURE,
};
export const matchingTransfersExcelExport: ListExport = {
  format: 'xlsx',
  buildContent: matchingTransfers,
  failure: FAILURE,
};
