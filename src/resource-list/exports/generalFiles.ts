import { runInSlices } from '@/core/actions/runInSlices';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { previewColumns } from '@/records/previewColumns';
import { buildPrintedRecordTable } from '@/reports/writers/buildPrintedRecordTable';
import { exportListDateCell } from '@/reports/writers/recordSheet';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent, ExportTable } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import type { MatchingRows } from '@/resource-list/engine/matchingRows';
import { findRecordAmountReaders, formatRowAmount } from '@/resource-list/labels/recordAmountReaders';
import { endpointAwareMeta } from '@/resource-list/labels/rowMeta';
import { endpointAwareSecondary } from '@/resource-list/labels/rowSubtitle';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

import { buildExportInfoTable, formatListDateFilter, formatQuotedCsv, listTitleForFileName } from './exportParts';

const COLUMNS = ['Primary', 'Secondary', 'Meta', 'Date', 'Status', 'Amount'];
/** The same columns, named for people. */
const SHORT_COLUMNS = ['Name', 'Details', 'More', 'Date', 'Status', 'Amount'];
const LEDGER_COLUMNS = ['Registration name', 'Expense type (category)', 'Details', 'Date', 'Status', 'Amount'];
const STATUS = fieldList('status', 'trip_status');

type AmountWriter = (money: DualAmount) => ReportCell;

const asMoney: AmountWriter = (money) => amountCell(formatRowAmount(money), money.tzs || money.usd);
/** Other programs read CSV files, so shilling amounts are plain digits. */
const asDigits: AmountWriter = ({ tzs, usd }) =>
  usd === 0 ? tzs : joinFilled([tzs !== 0 && `${tzs}`, `USD ${usd}`], ' · ');

/** Fills six columns that fit any record. */
function* tableRows(
  list: OpenList,
  rows: readonly Row[],
  writeAmount: AmountWriter,
): Generator<void, readonly ReportRow[]> {
  const { endpoint, primaryKey = 'name', secondaryKey = '', financialExportLedgerResolver } = list.getSetup().props;
  const { readAmount } = findRecordAmountReaders(list);
  const table: ReportRow[] = [];
  for (const row of rows) {
    const money = readAmount(row);
    table.push([
      endpointAwarePrimary(row, endpoint, primaryKey),
      endpointAwareSecondary(row, endpoint, secondaryKey),
      endpointAwareMeta(row, endpoint, financialExportLedgerResolver),
      exportListDateCell(row),
      firstFilledText(row, STATUS),
      money && writeAmount(money),
    ]);
    yield;
  }
  return table;
}

function columns(list: OpenList): readonly string[] {
  return list.getSetup().flags.isFinancialExpenseExport ? LEDGER_COLUMNS : COLUMNS;
}

/** The records with their own fields as columns, for PDFs and workbooks. */
export async function buildGeneralExportContent(list: OpenList, { rows }: MatchingRows): Promise<ExportContent> {
  const columns = previewColumns(rows);
  const isLedger = list.getSetup().flags.isFinancialExpenseExport;
  if (isLedger || columns.length === 0) return buildShortExportContent(list, rows);
  return contentOf(list, rows, await runInSlices(buildPrintedRecordTable(rows, columns)));
}

/** The records in six columns, which fit into a picture. */
export async function buildShortExportContent(list: OpenList, rows: readonly Row[]): Promise<ExportContent> {
  const { isFinancialExpenseExport: isLedger } = list.getSetup().flags;
  const table = await runInSlices(tableRows(list, rows, asMoney));
  return contentOf(list, rows, [isLedger ? LEDGER_COLUMNS : SHORT_COLUMNS, ...table]);
}

function contentOf(list: OpenList, rows: readonly Row[], table: ExportTable['rows']): ExportContent {
  const dates = formatListDateFilter(list);
  return {
    title: `${list.getSetup().props.title} (${rows.length})`,
    fileBase: `${listTitleForFileName(list)}-list`,
    tables: [
      buildExportInfoTable(list, ...(dates ? [['List date filter', dates]] : []), ['Rows', rows.length]),
      { heading: list.getSetup().props.title, sheet: 'Rows', rows: table },
    ],
  };
}

/** The records in six columns, as CSV. */
export async function buildGeneralCsvContent(list: OpenList, { rows }: MatchingRows) {
  const dates = formatListDateFilter(list);
  const head = dates ? `${formatQuotedCsv([['Date range (list filter)', dates]])}\n\n` : '';
  const table = await runInSlices(tableRows(list, rows, asDigits));
  const text = [columns(list).join(','), ...(table.length > 0 ? [formatQuotedCsv(table)] : [])].join('\n');
  return { title: `${list.getSetup().props.title} Export`, csv: head + text };
}
