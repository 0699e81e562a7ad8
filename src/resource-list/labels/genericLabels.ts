import { fieldText } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readIsoDay } from '@/core/time/readIsoDay';
import { readInvoiceCustomerName } from '@/records/invoices/invoiceParties';
import { formatStoredAmount } from '@/records/rowAmounts';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { Row } from '@/resource-list/contract/row';

import { createFactLineFormatter } from './endpointRules';

/** Fields to try if no rule gives a title. */
const TITLE = fieldList(
  'brand_name',
  'designation_name',
  'payment_name',
  'supplier_name',
  'customer_name',
  'registration_number',
  'plate_number',
  'trip_name',
  'trip_code',
  'route_name',
  'invoice_number',
  'name',
  'title',
  'supplier.supplier_name',
  'customer.customer_name',
  'truck.registration_number',
);
const SUBTITLE = fieldList(
  'customer_name',
  'customer.customer_name',
  'status',
  'trip_status',
  'current_stage',
  'phone_number',
  'created_at',
);

/** A title for any record. Never an id, and never empty. */
export function readPrimary(row: Row, primaryKey: string): string {
  const own = fieldText(row[primaryKey]);
  return own && !looksLikeUuid(own) ? own : firstFilledText(row, TITLE, looksLikeUuid) || 'Untitled';
}

export function readSecondary(row: Row, secondaryKey: string): string {
  const own = fieldText(row[secondaryKey]);
  if (!own || looksLikeUuid(own)) return firstFilledText(row, SUBTITLE);
  if (secondaryKey.endsWith('date')) return readIsoDay(own) || own;
  return secondaryKey.endsWith('_amount') ? formatStoredAmount(own) : own;
}

export const readMeta = createFactLineFormatter(
  ' | ',
  ['Customer: ', readInvoiceCustomerName],
  ['Supplier: ', ['supplier_name', 'supplier.supplier_name']],
  ['Truck: ', readTruckNumber],
);
