import type { JsonRecord } from '@/core/json/jsonRecord';

import { createInvoiceFactReader } from './invoice';

/** These functions read one fact of an invoice. If it's missing, they return an empty text. */
export const readInvoiceCustomerName = createInvoiceFactReader('customer');

export const readInvoiceCustomerId = createInvoiceFactReader('customerId');

/** The company that issued the invoice. */
export const readInvoicePersonDisplayName = createInvoiceFactReader(
  'registrationName',
  'invoice_person_name',
  'invoice_name',
  'registration_name',
);

export const readInvoiceNumber = createInvoiceFactReader('number');
export const readInvoiceDate = createInvoiceFactReader('date');
const readId = createInvoiceFactReader('id');

export function readInvoiceNumberOrId(invoice: JsonRecord): string {
  return readInvoiceNumber(invoice) || readId(invoice);
}

export const readInvoiceTruckNumber = createInvoiceFactReader('truck', 'truck_reg_number', 'truck_registration_number');

const readFrom = createInvoiceFactReader('from');
const readTo = createInvoiceFactReader('to');

/** For example "Dar es Salaam → Lusaka". */
export function readInvoiceRouteFromTo(invoice: JsonRecord): string {
  const [from, to] = [readFrom(invoice), readTo(invoice)];
  return from || to ? `${from || '—'} → ${to || '—'}` : '';
}

/** The customer, or the company on the invoice if it names no customer. */
export function readInvoiceParty(invoice: JsonRecord): string {
  return readInvoiceCustomerName(invoice) || readInvoicePersonDisplayName(invoice);
}

/** True if a list row lacks facts that the full invoice has. */
export function invoiceListRowNeedsDetailEnrichment(invoice: JsonRecord): boolean {
  return [readInvoiceCustomerName, readInvoicePersonDisplayName, readInvoiceTruckNumber, readInvoiceRouteFromTo].some(
    (read) => !read(invoice),
  );
}

/** Key for a customer that invoices name without an id. */
export function invoiceSyntheticCustomerKeyFromDisplayName(name: string): string {
  return `custname:${name.trim().toLowerCase().replace(/\s+/g, ' ').slice(0, 200)}`;
}
