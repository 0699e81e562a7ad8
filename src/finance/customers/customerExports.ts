import { buildCustomerListSheet } from '@/reports/customers/customerSheets';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import {
  buildExportInfoTable,
  createCsvExport,
  createReportExports,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';
import { generalPictureExport } from '@/resource-list/exports/generalExports';

const fileBase = (list: OpenList) => `customers-${listTitleForFileName(list)}`;

function customerContent(list: OpenList): ExportContent {
  const customers = list.rows('visible');
  return {
    title: `Customers — ${list.getSetup().props.title} (${customers.length})`,
    fileBase: fileBase(list),
    tables: [
      { ...buildExportInfoTable(list, ['Rows', customers.length]), sheet: null },
      { heading: 'Customers', sheet: 'Customers', rows: buildCustomerListSheet(customers) },
    ],
    options: { landscape: true },
  };
}

export const customerExports: readonly ListExport[] = [
  createCsvExport('CSV', fileBase, (list) => buildCustomerListSheet(list.rows('visible'))),
  ...createReportExports({ pdf: 'PDF', xlsx: 'Excel' }, customerContent),
  generalPictureExport,
];
