import type { ListExport } from '@/resource-list/contract/listExport';
import type { Row } from '@/resource-list/contract/row';
import { lazyCode } from '@/ui/lazy/lazyCode';

const files = lazyCode(() => import('./invoiceExportFiles'));

export const invoiceExports: readonly ListExport[] = [
  { format: 'csv', label: 'CSV', buildContent: async (list) => (await files.load()).buildInvoiceCsv(list) },
  { format: 'pdf', label: 'PDF', buildContent: async (list) => (await files.load()).buildInvoiceListReport(list) },
  { format: 'xlsx', label: 'Excel', buildContent: async (list) => (await files.load()).buildInvoiceWorkbook(list) },
  { format: 'picture', buildContent: async (list) => (await files.load()).buildInvoiceListReport(list) },
];

export function buildOverdueExportOption(format: 'pdf' | 'xlsx', overdue: readonly Row[]): ListExport {
  return { format, buildContent: async (list) => (await files.load()).buildOverdueInvoicesReport(list, overdue) };
}
