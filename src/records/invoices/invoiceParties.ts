import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { normalizeSingleEntityRecord } from '../replyRows';
import { readTruckNumber } from '../trucks/truckNumber';

/** Who and what an invoice is about. Each reader gives an empty text where the invoice doesn't say. */
const CUSTOMER = fieldList('customer_name', 'customerName');
const PARTY = fieldList('customer_name', 'customerName', 'name', 'company');
const ROUTE_CUSTOMER = fieldList(
  'route.customer.customer_name',
  'route.customer.customerName',
  'route.customer.name',
  'route.customer.company',
  'route.customer_name',
);
const REGISTRATION_NAME = fieldList(
  'invoice_person_name',
  'invoice_name',
  'registration_name',
  'invoice_company',
  'registration_names.name',
  'registration_names.company',
);
const ISSUER = fieldList('name', 'company');
const TRUCK = fieldList(
  'truck_reg_number',
  'truck_registration_number',
  'registration_number',
  'truck.registration_number',
  'truck.registrationNumber',
);
const FROM = fieldList('route_from');
const TO = fieldList('route_to');
const ROUTE_FROM = fieldList('route.initial_location', 'route.from_location');
const ROUTE_TO = fieldList('route.final_location', 'route.to_location');

export function readInvoiceCustomerName(invoice: JsonRecord): string {
  return (
    firstFilledText(invoice, CUSTOMER) ||
    // Some servers send the one customer as a list.
    firstFilledText(normalizeSingleEntityRecord(invoice.customer), PARTY) ||
    firstFilledText(invoice, ROUTE_CUSTOMER)
  );
}

/** The company in whose name the invoice was written. */
export function readInvoicePersonDisplayName(invoice: JsonRecord): string {
  return (
    firstFilledText(invoice, REGISTRATION_NAME) ||
    firstFilledText(normalizeSingleEntityRecord(invoice.invoice_person), ISSUER)
  );
}

export function readInvoiceTruckNumber(invoice: JsonRecord): string {
  return firstFilledText(invoice, TRUCK) || readTruckNumber(invoice);
}

/** Such as "Dar es Salaam → Lusaka". */
export function readInvoiceRouteFromTo(invoice: JsonRecord): string {
  return (
    fromTo(firstFilledText(invoice, FROM), firstFilledText(invoice, TO)) ||
    fromTo(firstFilledText(invoice, ROUTE_FROM), firstFilledText(invoice, ROUTE_TO))
  );
}

function fromTo(from: string, to: string): string {
  return from || to ? `${from || '—'} → ${to || '—'}` : '';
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
