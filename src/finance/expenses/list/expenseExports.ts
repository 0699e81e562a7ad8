import { runInSlices } from '@/core/actions/runInSlices';
import { formatWhole } from '@/core/money/moneyText';
import { fetchExpensesMatchingForExport, type MatchingExportRows } from '@/core/server-calls/matchingRows';
import { formatLocalYmd } from '@/core/time/deviceDay';
import { isReportAmount, type ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { dateTest } from '@/resource-list/engine/dateFilter';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { viewSlice } from '@/resource-list/engine/viewSlice';
import {
  csvLines,
  dateFilterInWords,
  exportHead,
  matchingExports,
  titleInFileName,
} from '@/resource-list/exports/exportParts';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { expenseSlice } from './expenseSlice';
import { expenseSource } from './expenseSource';
import { expenseTypeOptions } from './expenseTypeOptions';

export const expenseSheets = lazyCode(() => import('@/reports/expenses/routeExpenseSheets'));

interface ExportedExpenses extends MatchingExportRows {
  /** How the rows were chosen, in words. */
  readonly scope: string;
}

/** Every expense that matches the filters, also those that the list hasn't loaded yet. */
async function resolveExpenseExportRows(list: OpenList): Promise<ExportedExpenses> {
  const { flags, session } = list.opening();
  if (!session.token || !flags.isRouteExpensesListExact) return shownExpenses(list, 'this page');
  const filters = expenseSource.filters?.(list) ?? {};
  const { rows, matched, truncated } = await fetchExpensesMatchingForExport(session.token, {
    search: filters.search,
    payStatus: filters.payStatus,
    includeQa: filters.includeQa === '1',
  });
  const isOfDates = dateTest(flags, list.read(viewSlice).listDateFilter, formatLocalYmd(new Date()));
  const listed = expenseSource.prepare?.(rows, filters) ?? rows;
  return {
    // The server doesn't filter by dates, and a file must not hold other days than the list.
    rows: isOfDates ? listed.filter(isOfDates) : listed,
    matched,
    truncated,
    scope: truncated
      ? `matching filter (stopped at ${formatWhole(rows.length)} of ${formatWhole(matched)})`
      : `all matching (${formatWhole(matched)})`,
  };
}

function shownExpenses(list: OpenList, scope: string): ExportedExpenses {
  const rows = list.rows('visible');
  return { rows, matched: list.read(loadSlice).paging?.matched ?? rows.length, truncated: false, scope };
}

function expenseExportFilterLines(list: OpenList, { rows, matched, scope }: ExportedExpenses) {
  const { expensePayStatus, expenseIncludeQa } = list.read(expenseSlice);
  return exportHead(
    list,
    ['Search', list.read(viewSlice).query.trim() || '(none)'],
    ['Pay status', expensePayStatus],
    ['List date filter', dateFilterInWords(list)],
    ['QA / simulation', expenseIncludeQa ? 'included' : 'hidden (same as the list)'],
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
  const { title } = list.opening().props;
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

/** Other programs read these lines: amounts are plain digits. */
const plainAmounts = (row: ReportRow) => row.map((cell) => (isReportAmount(cell) ? cell.amount : cell));

async function csvOf(list: OpenList, exported: ExportedExpenses) {
  const [, ...head] = expenseExportFilterLines(list, exported).rows;
  const table = await sheetOf(list, exported);
  return { title: `expenses-${titleInFileName(list)}`, csv: csvLines([...head, ...table.map(plainAmounts)]) };
}

const exportOf = matchingExports(resolveExpenseExportRows);

export const expenseExports: readonly ListExport[] = [
  exportOf('CSV', { format: 'csv', label: 'Export CSV (matching filter)' }, csvOf),
  exportOf('PDF', { format: 'pdf', label: 'Export PDF (matching filter)' }, reportOf),
  exportOf('Excel file', { format: 'xlsx', label: 'Excel (matching filter)' }, reportOf),
  {
    format: 'picture',
    content(list) {
      const shown = shownExpenses(list, 'this page only (picture)');
      return reportOf(list, shown, `${shown.rows.length} this page`);
    },
  },
];
