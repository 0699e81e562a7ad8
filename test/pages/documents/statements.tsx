/*
 * Prints or saves statements and lists for customers, suppliers, expenses and sales. For the first
 * three, one function loads the records and returns sections, which go either to print for a PDF
 * or to saveWorkbook for a workbook. Sales have a separate builder for each format, but both start
 * from the invoices that soldInvoices selects.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import { fieldText } from '@/core/json/jsonRecord';
import { buildCustomerStatementPdfSections } from '@/reports/customers/customerStatement';
import { buildRouteExpenseListSheet } from '@/reports/expenses/routeExpenseSheets';
import { buildRegistrationInvoicesSheetsByCustomer } from '@/reports/invoices/salesStatement';
import { buildRegistrationInvoicesPdfSections } from '@/reports/invoices/salesStatementPdf';
import { buildSupplierListSheet } from '@/reports/suppliers/supplierListSheet';
import { buildSupplierStatementSections } from '@/reports/suppliers/supplierStatement';
import { loadSupplierStatementExportData } from '@/reports/suppliers/supplierStatementData';
import type { ReportSection } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

import { DocumentButtons, type ReviewRecords } from '../kit/DocumentButtons';

async function customerSections(records: ReviewRecords): Promise<readonly ReportSection[]> {
  const customer = await records.first('/customers');
  // The address contains the customer's id, so the customer has to be read first.
  const invoices = await records.list(`/invoices/customers/${customer.id}`);
  const days = { fromYmd: null, toYmd: null };
  return buildCustomerStatementPdfSections(customer, fieldText(customer.customer_name), invoices, days);
}

async function supplierSections(records: ReviewRecords): Promise<readonly ReportSection[]> {
  const suppliers = await records.list('/suppliers');
  // The statement covers just the first supplier, while the list in the first section covers all
  // that were loaded.
  const data = await loadSupplierStatementExportData(await records.token(), fieldText(suppliers[0]?.id));
  // Just the name comes from the record. The contact fields are left empty, so the statement gets
  // none of the supplier's contact details through this profile.
  const profile = { name: fieldText(suppliers[0]?.supplier_name), phone: '', email: '', location: '', status: '' };
  return [
    { heading: 'Suppliers', rows: buildSupplierListSheet(suppliers) },
    ...buildSupplierStatementSections(profile, data, null),
  ];
}

async function expenseSections(records: ReviewRecords): Promise<readonly ReportSection[]> {
  // The builder's result isn't the finished rows: it has to go through runInSlices and be awaited
  // before it can be put into a section.
  const rows = await runInSlices(buildRouteExpenseListSheet(await records.list('/expenses')));
  return [{ heading: 'Route expenses', rows }];
}

async function soldInvoices(records: ReviewRecords) {
  const invoices = await records.list('/invoices');
  // The first invoice decides which name is kept: with the names A, B and A, the first and third
  // invoices stay.
  const registrationLabel = fieldText(invoices[0]?.invoice_name);
  return { registrationLabel, items: invoices.filter(({ invoice_name }) => invoice_name === registrationLabel) };
}

async function print(title: string, sections: readonly ReportSection[]): Promise<void> {
  await shareReportPdf(title, sections, title, { landscape: true });
}

async function saveWorkbook(sections: readonly ReportSection[]): Promise<void> {
  // Each section becomes one sheet, named after its heading. Just the heading and the rows are
  // passed on, so anything else in a section doesn't reach the workbook.
  const sheets = sections.map(({ heading, rows }) => ({ name: heading, rows }));
  await shareReportXlsx(sheets, 'statement');
}

export default function Statements() {
  return (
    <DocumentButtons
      documents={{
        'Customer statement': async (records) => print('Customer statement', await customerSections(records)),
        'Customer workbook': async (records) => saveWorkbook(await customerSections(records)),
        'Supplier statement': async (records) => print('Supplier statement', await supplierSections(records)),
        'Supplier workbook': async (records) => saveWorkbook(await supplierSections(records)),
        'Expense list': async (records) => print('Route expenses', await expenseSections(records)),
        'Expense workbook': async (records) => saveWorkbook(await expenseSections(records)),
        'Sales statement': async (records) => {
          const { items } = await soldInvoices(records);
          await print('Sales', await runInSlices(buildRegistrationInvoicesPdfSections(items, '', [])));
        },
        'Sales workbook': async (records) => {
          // The spread supplies registrationLabel and items, so renaming either of them in
          // soldInvoices also changes what the workbook builder receives.
          const statement = {
            ...(await soldInvoices(records)),
            dateFrom: '',
            dateTo: '',
            includeVatOnTzsInvoices: true,
          };
          // This builder's result goes straight to shareReportXlsx as sheets. It doesn't pass
          // through saveWorkbook, which expects sections and would look for their headings.
          await shareReportXlsx(await runInSlices(buildRegistrationInvoicesSheetsByCustomer(statement)), 'sales');
        },
      }}
    />
  );
}
