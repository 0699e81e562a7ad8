import { buildDynamicObjectRowsSheet } from '@/reports/writers/recordSheet';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import {
  buildExportInfoTable,
  createCsvExport,
  createReportExports,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';
import { generalPictureExport } from '@/resource-list/exports/generalExports';

/** Exports every figure that the server sends for each registration name. */
function profitLossContent(list: OpenList): ExportContent {
  const rows = list.rows('visible');
  return {
    title: `${list.getSetup().props.title} (${rows.length})`,
    fileBase: `${listTitleForFileName(list)}-pl-list`,
    tables: [
      buildExportInfoTable(list, ['Rows', rows.length]),
      { heading: 'P/L detail', sheet: 'Rows', rows: buildDynamicObjectRowsSheet(rows) },
    ],
    options: { landscape: true },
  };
}

export const registrationSalesExports: readonly ListExport[] = [
  createCsvExport(
    'CSV',
    (list) => `${listTitleForFileName(list)}-pl-list`,
    (list) => buildDynamicObjectRowsSheet(list.rows('visible')),
  ),
  ...createReportExports({ pdf: 'PDF', xlsx: 'Excel' }, profitLossContent),
  generalPictureExport,
];
