import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const TRUCK_ID = fieldList(
  'truck_id',
  'truckId',
  'truck.id',
  'trip.truck_id',
  'route.trip.truck.id',
  'route.trip.truck_id',
);
const PLATE = fieldList(
  'truck_registration_number',
  'registration_number',
  'truck.registration_number',
  'route.truck_registration_number',
);
const INVOICE_DAY = fieldList('invoice_date', 'date', 'created_at');

export function readTruckIdFromRow(row: JsonRecord): string {
  return firstFilledText(row, TRUCK_ID);
}

export function readTruckPlateFromRow(row: JsonRecord): string {
  return firstFilledText(row, PLATE);
}

/** Dashes count here: the history writes plates as the papers do. */
export function normalizeTruckPlateKey(plate: unknown): string {
  return fieldText(plate).toUpperCase().replace(/\s+/g, '');
}

export function readInvoiceDateYmd(row: JsonRecord): string {
  return firstFilledText(row, INVOICE_DAY).slice(0, 10);
}
