/*
 * Reads the plates of trucks and trailers, and trailer ids, from records of many shapes. Each list
 * names the places to look, and the first one with text wins, so the order within a list is part
 * of the result. Empty text means that nothing was found.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, prefixFields } from '@/core/json/recordFields';

import { normalizeSingleEntityRecord } from '../replyRows';
import { trackingSummaryPaths } from '../tracking/trackingSummary';

const PLATE_OF_TRUCK = ['registration_number', 'plate_number', 'truck_number'];

/**
 * Fields of the record itself come before the tracking summary and nested records. A plate at
 * route.trip.truck is used only if no earlier place has one.
 */
const TRUCK = fieldList(
  'truck_reg_number',
  'truck_registration_number',
  'truck_registration_name',
  'registration_number',
  'registration_name',
  'plate_number',
  'truck_number',
  'truck_no',
  'truck_name',
  ...trackingSummaryPaths('truck_no', 'truck_number', 'registration_number'),
  ...prefixFields('truck', PLATE_OF_TRUCK),
  ...prefixFields('trip.truck', PLATE_OF_TRUCK),
  ...prefixFields('route', ['truck_registration_number', 'truck_reg_number', 'registration_number']),
  ...prefixFields('route.trip.truck', PLATE_OF_TRUCK),
);

const TRAILER = fieldList(
  'trailer_registration_number',
  'trailer_number',
  'trailer_plate_number',
  'assigned_trailer',
  ...prefixFields('trailer', ['registration_number', 'plate_number', 'trailer_number']),
  ...prefixFields('assigned_trailer', ['registration_number', 'plate_number']),
);
const TRAILER_ID = fieldList('trailer_id', 'trailerId', 'trailer.id');
/**
 * These names are for a trailer's own record. On a truck, registration_number is the truck's
 * plate, so they can't join TRAILER.
 */
const LISTED_TRAILER = fieldList('registration_number', 'plate_number', 'trailer_number');

/** The truck's plate in any record that has one: a trip, a route, an invoice or an expense. */
export function readTruckNumber(row: JsonRecord): string {
  return firstFilledText(row, TRUCK);
}

/** The plate of the trailer that a truck pulls. */
export function readTrailerNumber(truck: JsonRecord): string {
  // With trailer null and trailers [{ plate_number: 'T 6' }], the second part gives "T 6".
  return (
    firstFilledText(truck, TRAILER) || firstFilledText(normalizeSingleEntityRecord(truck.trailers), LISTED_TRAILER)
  );
}

export function readTruckTrailerId(truck: JsonRecord): string {
  // Empty without an id. The list patches then tell trailers apart by plate.
  return firstFilledText(truck, TRAILER_ID);
}
