import { buildCustomerListSheet } from '@/reports/customers/customerSheets';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { csvExport, exportInfoTable, reportExports, titleInFileName } from '@/resource-list/exports/exportParts';
import { generalPicture } from '@/resource-list/exports/generalExports';

const fileBase = (list: OpenList) => `customers-${titleInFileName(list)}`;

function customerContent(list: OpenList): ExportContent {
  const customers = list.rows('visible');
  return {
    title: `Customers — ${list.opening().props.title} (${customers.length})`,
    fileBase: fileBase(list),
    tables: [
      { ...exportInfoTable(list, ['Rows', customers.length]), sheet: null },
      { heading: 'Customers', sheet: 'Customers', rows: buildCustomerListSheet(customers) },
    ],
    options: { landscape: true },
  };
}

export const customerExports: readonly ListExport[] = [
  csvExport('CSV', fileBase, (list) => buildCustomerListSheet(list.rows('visible'))),
  ...reportExports({ pdf: 'PDF', xlsx: 'Excel' }, customerContent),
  generalPicture,
];
