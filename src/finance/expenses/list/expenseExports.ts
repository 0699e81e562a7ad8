import { runInSlices } from '@/core/actions/runInSlices';
import { payFilterSlice, selectedSupplierName } from '@/finance/suppliers/payments/payFilter';
import { isReportAmount, type ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { loadAllMatchingRows, type MatchingRows } from '@/resource-list/engine/matchingRows';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import {
  buildExportInfoTable,
  createMatchingExportBuilder,
  formatExportScope,
  formatListDateFilter,
  formatQuotedCsv,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { expenseSlice, isRouteExpensesListExact } from './expenseSlice';
import { expenseTypeOptions } from './expenseTypeOptions';

export const expenseSheets = lazyCode(() => import('@/reports/expenses/routeExpenseSheets'));

interface ExportedExpenses extends MatchingRows {
  /** How the rows were chosen, in words. */
  readonly scope: string;
}

function payFilterLines(list: OpenList): readonly ReportRow[] {
  const filter = list.read(payFilterSlice);
  const supplier = selectedSupplierName(filter);
  return [
    ...(supplier ? [['Supplier', supplier]] : []),
    ...(filter.from ? [['From (expense date)', filter.from]] : []),
    ...(filter.to ? [['To (expense date)', filter.to]] : []),
  ];
}

/** All expenses that match the filters, including those that aren't loaded yet. */
async function resolveExpenseExportRows(list: OpenList): Promise<ExportedExpenses> {
  const found = await loadAllMatchingRows(list);
  const isPaged = isRouteExpensesListExact(list.getSetup().flags);
  return { ...found, scope: isPaged ? formatExportScope(found) : 'this page' };
}

function expenseExportFilterLines(list: OpenList, { rows, matched, scope }: ExportedExpenses) {
  const { expensePayStatus, expenseIncludeQa } = list.read(expenseSlice);
  return buildExportInfoTable(
    list,
    ['Search', list.read(viewStateSlice).query.trim() || '(none)'],
    ['Pay status', expensePayStatus],
    ['List date filter', formatListDateFilter(list)],
    ...payFilterLines(list),
    ['Test records', expenseIncludeQa ? 'included' : 'hidden (same as the list)'],
    ['Scope', scope],
    ['Rows in this file', rows.length],
    ['Matching in this filter', matched],
  );
}

async function sheetOf(list: OpenList, { rows }: ExportedExpenses): Promise<readonly ReportRow[]> {
  const { buildRouteExpenseListSheet } = await expenseSheets.load();
  return runInSlices(buildRouteExpenseListSheet(rows, expenseTypeOptions(list)));
}

async function reportOf(
  list: OpenList,
  exported: ExportedExpenses,
  count = `${exported.rows.length}`,
): Promise<ExportContent> {
  const { title } = list.getSetup().props;
  return {
    title: `Route expenses — ${title} (${count})`,
    fileBase: `route-expenses-${title}`,
    tables: [
      { ...expenseExportFilterLines(list, exported), sheet: 'Report info' },
      { heading: 'Expenses', rows: await sheetOf(list, exported) },
    ],
    options: { landscape: true },
  };
}

/** Other programs read the CSV file, so amounts are written as plain digits. */
const plainAmounts = (row: ReportRow) => row.map((cell) => (isReportAmount(cell) ? cell.amount : cell));

async function csvOf(list: OpenList, exported: ExportedExpenses) {
  const [, ...head] = expenseExportFilterLines(list, exported).rows;
  const table = await sheetOf(list, exported);
  return {
    title: `expenses-${listTitleForFileName(list)}`,
    csv: formatQuotedCsv([...head, ...table.map(plainAmounts)]),
  };
}

const exportOf = createMatchingExportBuilder(resolveExpenseExportRows);

export const expenseExports: readonly ListExport[] = [
  exportOf('CSV', { format: 'csv', label: 'Export CSV (matching filter)' }, csvOf),
  exportOf('PDF', { format: 'pdf', label: 'Export PDF (matching filter)' }, reportOf),
  exportOf('Excel file', { format: 'xlsx', label: 'Excel (matching filter)' }, reportOf),
  {
    format: 'picture',
    buildContent(list) {
      const rows = list.rows('visible');
      const matched = list.read(loadStateSlice).paging?.matched ?? rows.length;
      const shown = { rows, matched, receivedCount: rows.length, truncated: false, scope: 'this page only (picture)' };
      return reportOf(list, shown, `${rows.length} this page`);
    },
  },
];
