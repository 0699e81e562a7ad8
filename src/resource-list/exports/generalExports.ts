import { runInSlices } from '@/core/actions/runInSlices';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readAmount } from '@/records/rowAmounts';
import { exportListDateCell } from '@/reports/writers/recordSheet';
import type { ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { endpointAwareMeta } from '@/resource-list/labels/rowMeta';
import { endpointAwareSecondary } from '@/resource-list/labels/rowSubtitle';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

import { csvLines, dateFilterInWords, exportHead, reportExports, titleInFileName } from './exportParts';

const COLUMNS = ['Primary', 'Secondary', 'Meta', 'Date', 'Status', 'Amount'];
const LEDGER_COLUMNS = ['Registration name', 'Expense type (category)', 'Details', 'Date', 'Status', 'Amount'];
const STATUS = fieldList('status', 'trip_status');

/** What any record has to say, in six columns. */
function* tableRows(list: OpenList): Generator<void, readonly ReportRow[]> {
  const { endpoint, primaryKey = 'name', secondaryKey = '', financialExportLedgerResolver } = list.opening().props;
  const table: ReportRow[] = [];
  for (const row of list.rows('visible')) {
    table.push([
      endpointAwarePrimary(row, endpoint, primaryKey),
      endpointAwareSecondary(row, endpoint, secondaryKey),
      endpointAwareMeta(row, endpoint, financialExportLedgerResolver),
      exportListDateCell(row),
      firstFilledText(row, STATUS),
      readAmount(row),
    ]);
    yield;
  }
  return table;
}

function columns(list: OpenList): readonly string[] {
  return list.opening().flags.isFinancialExpenseExport ? LEDGER_COLUMNS : COLUMNS;
}

async function generalContent(list: OpenList): Promise<ExportContent> {
  const rows = await runInSlices(tableRows(list));
  const dates = dateFilterInWords(list);
  return {
    title: `${list.opening().props.title} (${rows.length})`,
    fileBase: `${titleInFileName(list)}-list`,
    tables: [
      exportHead(list, ...(dates ? [['List date filter', dates]] : []), ['Rows', rows.length]),
      { heading: 'Rows', rows: [columns(list), ...rows] },
    ],
  };
}

export const generalCsv: ListExport = {
  format: 'csv',
  label: 'Export CSV',
  async content(list) {
    const dates = dateFilterInWords(list);
    const head = dates ? `${csvLines([['Date range (list filter)', dates]])}\n\n` : '';
    const rows = await runInSlices(tableRows(list));
    const text = [columns(list).join(','), ...(rows.length > 0 ? [csvLines(rows)] : [])].join('\n');
    return { title: `${list.opening().props.title} Export`, csv: head + text };
  },
};

export const generalPicture: ListExport = { format: 'picture', content: generalContent };

/** For every list whose kind has no exports of its own. */
export const generalExports: readonly ListExport[] = [
  generalCsv,
  ...reportExports({ pdf: 'Export PDF', xlsx: 'Excel' }, generalContent),
  generalPicture,
];
