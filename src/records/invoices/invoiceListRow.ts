import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { oncePer } from '@/core/json/oncePer';
import { fieldList, firstFilledText, firstPresentText } from '@/core/json/recordFields';

import { normalizeSingleEntityRecord } from '../replyRows';
import { readInvoiceCustomerName } from './invoiceParties';

const PLATE = fieldList(
  'registration_number',
  'registrationNumber',
  'truck_reg_number',
  'truckRegNumber',
  'truck.registration_number',
  'truck.registrationNumber',
);
const LISTED_PLATE = fieldList('truck_reg_number', 'truckRegNumber');
const TRUCK_REGISTRATION = fieldList('truck_registration_name', 'truck.registration_name', 'truck.registrationName');
const INVOICE_NAME = fieldList(
  'invoice_name',
  'invoiceName',
  'invoice_person_name',
  'invoice_company',
  'registration_names.name',
  'registration_names.company',
  'invoice_person.name',
  'invoice_person.company',
);
const FROM = fieldList('route_from', 'routeFrom', 'route.initial_location', 'route.from_location');
const TO = fieldList('route_to', 'routeTo', 'route.final_location', 'route.to_location');
const KEY = fieldList('id', 'uuid');
const SHOWN_CUSTOMER = fieldList('customer_name', 'customerName');

/** Registration names by their id. */
export type RegistrationNameLookup = ReadonlyMap<string, string>;

/**
 * An invoice with its facts under one name each, wherever the server has put them. Made once for each row:
 * the same row always gives the same invoice.
 */
export const normalizeInvoiceListRow = oncePer((row: JsonRecord) => normalizeInvoiceListRowForExport(row));

export function normalizeInvoiceListRowForExport(row: JsonRecord, names?: RegistrationNameLookup): JsonRecord {
  // Some servers send the one person as a list.
  const source = { ...row, invoice_person: normalizeSingleEntityRecord(row.invoice_person) };
  const plate = firstFilledText(source, PLATE);
  const person = fieldText(row.invoice_person);
  const invoiceName = firstFilledText(source, INVOICE_NAME) || (looksLikeUuid(person) && names?.get(person)) || '';
  const invoice: Record<string, unknown> = { ...row };
  const add = (name: string, text: string) => {
    if (text !== '') invoice[name] = text;
  };
  add('customer_name', readInvoiceCustomerName(row));
  add('registration_number', plate);
  if (!firstFilledText(row, LISTED_PLATE)) add('truck_reg_number', plate);
  if (!fieldText(row.truck_registration_number)) add('truck_registration_number', plate);
  add('truck_registration_name', firstFilledText(source, TRUCK_REGISTRATION));
  add('invoice_name', invoiceName);
  add('invoice_person_name', invoiceName);
  add('route_from', firstFilledText(source, FROM));
  add('route_to', firstFilledText(source, TO));
  return invoice;
}

export function lacksCustomerName(invoice: JsonRecord): boolean {
  return firstPresentText(invoice, SHOWN_CUSTOMER) === '';
}

/** Gives invoices the customer names that only the invoice report knows. */
export function mergeAdminInvoiceCustomerFromReport(
  invoices: readonly JsonRecord[],
  report: readonly JsonRecord[],
): readonly JsonRecord[] {
  const byKey = new Map<string, string>();
  const byNumber = new Map<string, string>();
  for (const row of report) {
    const name = fieldText(row.customer_name);
    if (!name) continue;
    byKey.set(firstPresentText(row, KEY), name);
    byNumber.set(fieldText(row.invoice_number), name);
  }
  byKey.delete('');
  byNumber.delete('');
  return invoices.map((invoice) => {
    const name = byKey.get(firstPresentText(invoice, KEY)) ?? byNumber.get(fieldText(invoice.invoice_number));
    return name && name !== invoice.customer_name ? { ...invoice, customer_name: name } : invoice;
  });
}
