/*
 * Prints the first invoice of the wanted type in four variants, which differ in currency, in VAT
 * and in the fields that are laid over the stored record.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { exportInvoicePdf } from '@/finance/invoices/pdf/exportInvoicePdf';
import { DocumentButtons, type ReviewRecords } from '../kit/DocumentButtons';

async function print(records: ReviewRecords, type: 'tzs' | 'usd', extra?: JsonRecord, includeVat18 = false) {
  const invoices = await records.list('/invoices');
  const invoice = invoices.find(({ invoice_type }) => invoice_type === type) ?? {};
  // The order of the spreads matters, because extra has to win: with description: null, the
  // printed invoice has no description even if the record has one.
  await exportInvoicePdf(await records.token(), { ...invoice, ...extra }, { invoiceId: '', includeVat18 });
}

export default function Invoices() {
  return (
    <DocumentButtons
      documents={{
        'Shilling invoice': (records) => print(records, 'tzs', { customer_tin: '123-456-789' }),
        'Shilling invoice with VAT': (records) => print(records, 'tzs', { description: null }, true),
        'Dollar invoice': (records) => print(records, 'usd'),
        'Dollar invoice with VAT': (records) => print(records, 'usd', { trailer_reg_number: 'T 200 ABC' }, true),
      }}
    />
  );
}
