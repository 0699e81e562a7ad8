import type { JsonRecord } from '@/core/json/jsonRecord';

import { invoiceFact } from './invoice';

/** Who and what an invoice is about. Each reader gives an empty text where the invoice doesn't say. */
export const readInvoiceCustomerName = invoiceFact('customer');

export const readInvoiceCustomerId = invoiceFact('customerId');

/** The company in whose name the invoice was written. */
export const readInvoicePersonDisplayName = invoiceFact(
  'registrationName',
  'invoice_person_name',
  'invoice_name',
  'registration_name',
);

export const readInvoiceNumber = invoiceFact('number');
export const readInvoiceDate = invoiceFact('date');
const readId = invoiceFact('id');

export function readInvoiceNumberOrId(invoice: JsonRecord): string {
  return readInvoiceNumber(invoice) || readId(invoice);
}

export const readInvoiceTruckNumber = invoiceFact('truck', 'truck_reg_number', 'truck_registration_number');

const readFrom = invoiceFact('from');
const readTo = invoiceFact('to');

/** Such as "Dar es Salaam → Lusaka". */
export function readInvoiceRouteFromTo(invoice: JsonRecord): string {
  const [from, to] = [readFrom(invoice), readTo(invoice)];
  return from || to ? `${from || '—'} → ${to || '—'}` : '';
}

/** Who is asked for the money: where nobody names the customer, the company that is billed. */
export function readInvoiceParty(invoice: JsonRecord): string {
  return readInvoiceCustomerName(invoice) || readInvoicePersonDisplayName(invoice);
}

/** Lists leave out facts that the invoice's own record has. */
export function invoiceListRowNeedsDetailEnrichment(invoice: JsonRecord): boolean {
  return [readInvoiceCustomerName, readInvoicePersonDisplayName, readInvoiceTruckNumber, readInvoiceRouteFromTo].some(
    (read) => !read(invoice),
  );
}

/** Stands for a customer whom invoices name without an id. */
export function invoiceSyntheticCustomerKeyFromDisplayName(name: string): string {
  return `custname:${name.trim().toLowerCase().replace(/\s+/g, ' ').slice(0, 200)}`;
}
