import { isReady } from '@/core/actions/loaded';
import { reportPeriodPresentation } from '@/records/owners/ownerReportDates';
import { buildCustomerFullDetailRows, readCustomerName } from '@/reports/customers/customerSheets';
import {
  buildCustomerInvoiceStatementRows,
  buildCustomerStatementPdfSections,
  filterInvoicesByDateRange,
} from '@/reports/customers/customerStatement';
import { reportPeriodKey } from '@/reports/reportPeriod';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { withTotals } from '@/reports/writers/tableTotals';
import type { ListExport, ListExportResult } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { listExportRange, REVERSED_RANGE_MESSAGE } from '@/resource-list/engine/dateFilter';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { runExport } from '@/resource-list/exports/runExport';

import { readCustomerId } from '../customerForm';
import { loadCustomerInvoices } from './customerInvoices';

/** Exports a customer's invoices and payments within the list's date filter. */
export async function exportCustomerStatement(list: OpenList, customer: Row, format: 'pdf' | 'xlsx'): Promise<void> {
  const wanted: ListExport = { format, buildContent: (open) => statementOf(open, customer, format) };
  await runExport(list, wanted);
}

async function statementOf(list: OpenList, customer: Row, format: 'pdf' | 'xlsx'): Promise<ListExportResult> {
  const id = readCustomerId(customer);
  if (!list.getSetup().session.token) return { title: 'Export', refusal: 'Not signed in.' };
  if (!id) return { title: 'Export', refusal: 'Customer id missing.' };
  const invoices = await loadCustomerInvoices(list, id);
  // Without the invoices, the file would say that this customer owes nothing.
  if (!isReady(invoices)) {
    const message = invoices.message ?? 'Unable to load invoices for this customer.';
    return { title: 'Export failed', refusal: message };
  }
  const range = listExportRange(list.read(viewStateSlice).listDateFilter);
  if (!range) return { title: 'Date range', refusal: REVERSED_RANGE_MESSAGE };
  const name = readCustomerName(customer) || id;
  const [from, to] = [range.fromYmd ?? '', range.toYmd ?? ''];
  const fileBase = `customer-statement-${name.replace(/\s+/g, '_')}-${reportPeriodKey(from, to)}`;
  if (format === 'xlsx') {
    const { rows } = withTotals(buildCustomerInvoiceStatementRows(filterInvoicesByDateRange(invoices.value, range)));
    const profile = { name: 'Profile', rows: buildCustomerFullDetailRows(customer) };
    return { fileBase, sheets: [profile, { name: 'Invoices', rows }] };
  }
  return {
    title: `Customer statement — ${name}: ${reportPeriodPresentation(from, to, formatExportGeneratedDate()).value}`,
    fileBase,
    tables: buildCustomerStatementPdfSections(customer, name, invoices.value, range),
    options: { landscape: true },
  };
}
