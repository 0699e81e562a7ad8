import { buildMultiSupplierExpensesListSheet } from '@/reports/suppliers/expenseTables';
import { buildSupplierListSheet } from '@/reports/suppliers/supplierListSheet';
import { fetchSupplierExpensesForModuleExport } from '@/reports/suppliers/supplierStatementData';
import type { ExportContent, ListExport, ListExportResult } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { listExportRange } from '@/resource-list/engine/dateFilter';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import {
  buildExportInfoTable,
  formatListDateFilter,
  formatQuotedCsv,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';
import { generalPictureExport } from '@/resource-list/exports/generalExports';

/** Includes the suppliers' expenses in the dates chosen for the list. */
async function tablesOf(list: OpenList) {
  const suppliers = list.rows('visible');
  const filter = list.read(viewStateSlice).listDateFilter;
  const { token } = list.getSetup().session;
  const entries = token ? await fetchSupplierExpensesForModuleExport(token, suppliers, listExportRange(filter)) : [];
  return {
    days: formatListDateFilter(list),
    suppliers: buildSupplierListSheet(suppliers),
    expenses: buildMultiSupplierExpensesListSheet(entries),
    count: entries.length,
  };
}

async function csvContent(list: OpenList): Promise<ListExportResult> {
  const { days, suppliers, expenses } = await tablesOf(list);
  const csv = [
    formatQuotedCsv([['Export date filter', days]]),
    '',
    '=== Suppliers ===',
    formatQuotedCsv(suppliers),
    '',
    '=== Expenses ===',
    formatQuotedCsv(expenses),
  ].join('\n');
  return { title: `suppliers-${listTitleForFileName(list)}`, csv };
}

async function reportContent(list: OpenList): Promise<ExportContent> {
  const { days, suppliers, expenses, count } = await tablesOf(list);
  const listed = suppliers.length - 1;
  return {
    title: `Suppliers — ${list.getSetup().props.title} (${listed})`,
    fileBase: `suppliers-${listTitleForFileName(list)}`,
    tables: [
      buildExportInfoTable(
        list,
        ['Export date filter', days],
        ['Suppliers in export', listed],
        ['Expense rows in export', count],
      ),
      { heading: 'Suppliers (balances)', sheet: 'Suppliers', rows: suppliers },
      { heading: 'Supplier expenses', sheet: 'Expenses', rows: expenses },
    ],
    options: { landscape: true },
  };
}

export const supplierExports: readonly ListExport[] = [
  { format: 'csv', label: 'CSV', buildContent: csvContent },
  { format: 'pdf', label: 'PDF', buildContent: reportContent },
  { format: 'xlsx', label: 'Excel', buildContent: reportContent },
  generalPictureExport,
];
