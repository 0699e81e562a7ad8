import { runInSlices } from '@/core/actions/runInSlices';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { exportListDateCell } from '@/reports/writers/recordSheet';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import type { MatchingRows } from '@/resource-list/engine/matchingRows';
import { endpointAwareMeta } from '@/resource-list/labels/rowMeta';
import { type RowMoney, rowMoney, rowMoneyText } from '@/resource-list/labels/rowMoney';
import { endpointAwareSecondary } from '@/resource-list/labels/rowSubtitle';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

import { csvLines, dateFilterInWords, exportHead, titleInFileName } from './exportParts';

const COLUMNS = ['Primary', 'Secondary', 'Meta', 'Date', 'Status', 'Amount'];
const LEDGER_COLUMNS = ['Registration name', 'Expense type (category)', 'Details', 'Date', 'Status', 'Amount'];
const STATUS = fieldList('status', 'trip_status');

type AmountWriter = (money: RowMoney) => ReportCell;

const asMoney: AmountWriter = (money) => amountCell(rowMoneyText(money), money.tzs || money.usd);
/** Other programs read these: shillings are plain digits. */
const asDigits: AmountWriter = ({ tzs, usd }) => (tzs === 0 && usd !== 0 ? `USD ${usd}` : tzs);

/** What any record has to say, in six columns. */
function* tableRows(
  list: OpenList,
  rows: readonly Row[],
  writeAmount: AmountWriter,
): Generator<void, readonly ReportRow[]> {
  const { endpoint, primaryKey = 'name', secondaryKey = '', financialExportLedgerResolver } = list.opening().props;
  const table: ReportRow[] = [];
  for (const row of rows) {
    const money = rowMoney(row);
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
  return list.opening().flags.isFinancialExpenseExport ? LEDGER_COLUMNS : COLUMNS;
}

/** The table with what it is about, for documents and workbooks. */
export async function generalContent(list: OpenList, { rows }: Pick<MatchingRows, 'rows'>): Promise<ExportContent> {
  const table = await runInSlices(tableRows(list, rows, asMoney));
  const dates = dateFilterInWords(list);
  return {
    title: `${list.opening().props.title} (${rows.length})`,
    fileBase: `${titleInFileName(list)}-list`,
    tables: [
      exportHead(list, ...(dates ? [['List date filter', dates]] : []), ['Rows', rows.length]),
      { heading: 'Rows', rows: [columns(list), ...table] },
    ],
  };
}

/** The same as text for other programs. */
export async function generalText(list: OpenList, { rows }: MatchingRows) {
  const dates = dateFilterInWords(list);
  const head = dates ? `${csvLines([['Date range (list filter)', dates]])}\n\n` : '';
  const table = await runInSlices(tableRows(list, rows, asDigits));
  const text = [columns(list).join(','), ...(table.length > 0 ? [csvLines(table)] : [])].join('\n');
  return { title: `${list.opening().props.title} Export`, csv: head + text };
}
