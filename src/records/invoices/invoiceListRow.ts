/*
 * Copies the facts of an invoice row into fixed fields, so that later code needn't know where each
 * one was stored. The fact readers look up each value, and only values that were found are written
 * to the copy. A separate step takes customer names from a report, matching rows by id and then by
 * invoice number. Rows passed in are not changed.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';

import { createInvoiceFactReader } from './invoice';
import { readInvoiceCustomerName } from './invoiceParties';

const readPlate = createInvoiceFactReader('truck');
const readTruckRegistration = createInvoiceFactReader('truckRegistrationName');
const readName = createInvoiceFactReader('registrationName');
const readFrom = createInvoiceFactReader('from');
const readTo = createInvoiceFactReader('to');
/**
 * Used on both invoices and report rows, so that their keys can be compared.
 */
const readKey = createInvoiceFactReader('id', 'id', 'uuid');

/** Names of the companies that issue invoices, by id. */
export type RegistrationNameLookup = ReadonlyMap<string, string>;

/**
 * The invoice with each fact in the same field, wherever the server has put it. The same row always returns the same
 * object.
 */
export const normalizeInvoiceListRow = memoizeByObject((row: JsonRecord) => normalizeInvoiceListRowForExport(row));

/**
 * Without names, a company known only by its id isn't looked up; the memoized variant above works
 * that way.
 */
export function normalizeInvoiceListRowForExport(row: JsonRecord, names?: RegistrationNameLookup): JsonRecord {
  const plate = readPlate(row);
  const name = readName(withKnownPerson(row, names));
  const invoice: Record<string, unknown> = { ...row };
  const add = (field: string, text: string) => {
    // An empty result must not overwrite what the row already has.
    if (text !== '') invoice[field] = text;
  };
  add('customer_name', readInvoiceCustomerName(row));
  add('registration_number', plate);
  // A plate already present under either spelling is kept, while registration_number above takes
  // the plate that was read.
  if (!fieldText(row.truck_reg_number) && !fieldText(row.truckRegNumber)) add('truck_reg_number', plate);
  if (!fieldText(row.truck_registration_number)) add('truck_registration_number', plate);
  add('truck_registration_name', readTruckRegistration(row));
  add('invoice_name', name);
  add('invoice_person_name', name);
  add('route_from', readFrom(row));
  add('route_to', readTo(row));
  return invoice;
}

/** Many rows contain only the company's id. */
function withKnownPerson(row: JsonRecord, names: RegistrationNameLookup | undefined): JsonRecord {
  const id = names ? fieldText(row.invoice_person) : '';
  const name = looksLikeUuid(id) && names?.get(id);
  // The id is replaced by a record with a name in a copy, a shape from which readName can take the
  // name. The caller's row keeps the id.
  return name ? { ...row, invoice_person: { name } } : row;
}

export function isCustomerNameMissing(invoice: JsonRecord): boolean {
  return readInvoiceCustomerName(invoice) === '';
}

/** Adds customer names that only the invoice report has. */
export function mergeAdminInvoiceCustomerFromReport(
  invoices: readonly JsonRecord[],
  report: readonly JsonRecord[],
): readonly JsonRecord[] {
  const byKey = new Map<string, string>();
  const byNumber = new Map<string, string>();
  for (const row of report) {
    const name = fieldText(row.customer_name);
    if (!name) continue;
    // If several report rows share a key, the last one with a name wins.
    byKey.set(readKey(row), name);
    byNumber.set(fieldText(row.invoice_number), name);
  }
  // Rows without an id or number are all stored under the empty key. Left in, it would give one
  // customer's name to every invoice that lacks the same field.
  byKey.delete('');
  byNumber.delete('');
  return invoices.map((invoice) => {
    const name = byKey.get(readKey(invoice)) ?? byNumber.get(fieldText(invoice.invoice_number));
    // The report's name also replaces a different name in the row. Invoices that need no change
    // are returned as the same object.
    return name && name !== invoice.customer_name ? { ...invoice, customer_name: name } : invoice;
  });
}
