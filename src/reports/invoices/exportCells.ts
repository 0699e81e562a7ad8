/*
 * Reads single export cells from invoice records and supplies what the report builders share:
 * money cells, VAT, grouping and sheet titles. The group key functions replace an empty name with
 * a text in brackets, so that each invoice lands in a named group. `groupInvoices` takes such a
 * key function, and the names of its groups can then go through `allocateUniqueExcelSheetTitle`.
 * Nothing is kept between calls; the set of used titles belongs to the caller.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { compareTexts } from '@/core/text/compareTexts';
import { createInvoiceFactReader } from '@/records/invoices/invoice';
import { cell } from '@/records/invoices/invoiceCells';
import { calculateShillingVat } from '@/records/invoices/invoiceMoney';
import {
  readInvoiceCustomerName,
  readInvoiceDate,
  readInvoicePersonDisplayName,
} from '@/records/invoices/invoiceParties';
import { formatExportDateCell } from '@/reports/writers/exportDates';
import { amountCell, type ReportCell } from '@/reports/writers/reportModel';
import { reserveSheetName } from '@/reports/writers/sheetNames';

/** The functions in this file expect invoices as `normalizeInvoiceListRow` returns them. */

const ROUTE_NAME = fieldList(
  'route_name',
  'routeName',
  'route.route_name',
  'route.routeName',
  'route.name',
  'route.route_number',
  'route.routeNumber',
);

export const customerNameCell = readInvoiceCustomerName;

export const truckPlate = createInvoiceFactReader('truck');

export function truckRegistrationName(invoice: JsonRecord): string {
  return cell(invoice, 'truck_registration_name');
}

export function routeFrom(invoice: JsonRecord): string {
  return cell(invoice, 'route_from');
}

export function routeTo(invoice: JsonRecord): string {
  return cell(invoice, 'route_to');
}

export function routeName(invoice: JsonRecord): string {
  return firstFilledText(invoice, ROUTE_NAME);
}

/** The registration name under which the invoice was issued. */
export function invoiceNameColumn(invoice: JsonRecord): string {
  return cell(invoice, 'invoice_name');
}

export function invoiceExportDate(invoice: JsonRecord): string {
  return formatExportDateCell(readInvoiceDate(invoice));
}

export function customerGroupKey(invoice: JsonRecord): string {
  return customerNameCell(invoice) || '(No customer)';
}

export function registrationNameGroupKey(invoice: JsonRecord): string {
  // An empty name counts as missing because of `||`, so the person's name is used before the text
  // in brackets.
  return truckRegistrationName(invoice) || readInvoicePersonDisplayName(invoice) || '(No registration name)';
}

/** Such as "TZS 1,250". Empty if the amount is unknown. */
export function exportMoneyCell(amount: number | null, currency: 'TZS' | 'USD' = 'TZS'): ReportCell {
  // Only null leaves the cell empty: 0 still shows as "TZS 0". The cell carries the rounded text
  // together with the number itself.
  return amount === null ? '' : amountCell(formatMoneyWhole(amount, currency), amount);
}

/** For exported files only. No invoice stores this VAT. */
export function computeInvoiceExportVatTzs(base: number): { readonly vat: number; readonly total: number } {
  // The VAT is a whole number of shillings: a base of 503 gives 91, from 90.54, and a total of
  // 594.
  const vat = calculateShillingVat(base);
  return { vat, total: base + vat };
}

export interface InvoiceGroup {
  readonly name: string;
  readonly invoices: readonly JsonRecord[];
}

/** Groups invoices by `nameOf`, and sorts the groups by name. */
export function groupInvoices(
  invoices: readonly JsonRecord[],
  nameOf: (invoice: JsonRecord) => string,
): readonly InvoiceGroup[] {
  // Keys are compared exactly, so names that differ in case or spacing form separate groups.
  // Within a group, the invoices keep their given order.
  const groups = new Map<string, JsonRecord[]>();
  for (const invoice of invoices) {
    const name = nameOf(invoice);
    const group = groups.get(name);
    if (group) group.push(invoice);
    else groups.set(name, [invoice]);
  }
  return [...groups]
    .map(([name, members]) => ({ name, invoices: members }))
    .sort((a, b) => compareTexts(a.name, b.name));
}

/** Makes the title of a new sheet unique: a second "Acme" becomes "Acme~2". */
export function allocateUniqueExcelSheetTitle(title: string, taken: Set<string>): string {
  // Pass the same set for all sheets of one workbook, because a title is only compared with those
  // already in it.
  return reserveSheetName(title, taken, (copy) => `~${copy}`);
}
