import type { JsonRecord } from '@/core/json/jsonRecord';
import { sharePrintableHtml } from '@/reports/writers/printableHtml';

import { buildProfessionalInvoiceHtml, INVOICE_PAGE_LAYOUT } from './invoicePdfHtml';
import { buildProfessionalInvoiceModel, type InvoicePdfOptions, professionalInvoiceFileBase } from './invoicePdfModel';

/** Shares the PDF of one invoice. Resolves when the share sheet has closed. */
export async function shareProfessionalInvoicePdf(invoiceRow: JsonRecord, options: InvoicePdfOptions): Promise<void> {
  const model = buildProfessionalInvoiceModel(invoiceRow, options);
  const fileBase = professionalInvoiceFileBase(model);
  await sharePrintableHtml({ html: buildProfessionalInvoiceHtml(model), layout: INVOICE_PAGE_LAYOUT }, fileBase, {
    reportTitle: fileBase,
  });
}
