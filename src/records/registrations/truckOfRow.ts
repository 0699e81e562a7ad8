import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { createInvoiceFactReader } from '../invoices/invoice';
import { readInvoiceDate } from '../invoices/invoiceParties';

const TRUCK_ID = fieldList(
  'truck_id',
  'truckId',
  'truck.id',
  'trip.truck_id',
  'route.trip.truck.id',
  'route.trip.truck_id',
);

export function readTruckIdFromRow(row: JsonRecord): string {
  return firstFilledText(row, TRUCK_ID);
}

/** Expenses have the plate in the same fields as invoices. */
export const readTruckPlateFromRow = createInvoiceFactReader('truck', 'truck_registration_number');

/** Keeps dashes, because the history writes plates as the documents do. */
export function normalizeTruckPlateKey(plate: unknown): string {
  return fieldText(plate).toUpperCase().replace(/\s+/g, '');
}

export function readInvoiceDateYmd(row: JsonRecord): string {
  return readInvoiceDate(row).slice(0, 10);
}
