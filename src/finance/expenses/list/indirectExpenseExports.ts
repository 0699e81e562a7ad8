import { runInSlices } from '@/core/actions/runInSlices';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { buildExportInfoTable, createReportExports, formatListDateFilter } from '@/resource-list/exports/exportParts';
import { generalCsvExport, generalPictureExport } from '@/resource-list/exports/generalExports';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';
import { lazyCode } from '@/ui/lazy/lazyCode';

export const monthlySheets = lazyCode(() => import('@/reports/expenses/monthlyExpenseSheets'));

async function reportOf(list: OpenList): Promise<ExportContent> {
  const { buildIndirectExpenseListSheet } = await monthlySheets.load();
  const { title, endpoint, primaryKey = 'name' } = list.getSetup().props;
  const rows = list.rows('visible');
  const dates = formatListDateFilter(list);
  const titleOf = (expense: (typeof rows)[number]) => endpointAwarePrimary(expense, endpoint, primaryKey);
  const facts = [...(dates ? [['List date filter', dates]] : []), ['Rows', rows.length]];
  return {
    title: `Indirect expenses — ${title} (${rows.length})`,
    fileBase: `indirect-expenses-${title}`,
    tables: [
      { ...buildExportInfoTable(list, ...facts), sheet: 'Report info' },
      {
        heading: 'Indirect / monthly expenses',
        sheet: 'Indirect expenses',
        rows: await runInSlices(buildIndirectExpenseListSheet(rows, titleOf)),
      },
    ],
    options: { landscape: true },
  };
}

export const indirectExpenseExports: readonly ListExport[] = [
  generalCsvExport,
  ...createReportExports({ pdf: 'Export PDF', xlsx: 'Export Excel' }, reportOf),
  generalPictureExport,
];
