/*
 * Finds display names in trucks, trips, routes, invoices and expenses: owners, drivers, customers,
 * corridors and the users who posted a record. A reader starts with fields that hold a ready name
 * and, where there are other sources, falls back on name parts or a nested record. Where a record
 * holds just the id of a user, the name comes from the map in the context, which
 * `buildUserDisplayNameMap` makes from a list of users.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import {
  type FieldList,
  fieldList,
  fieldTexts,
  firstFilledText,
  joinFilled,
  prefixFields,
} from '@/core/json/recordFields';
import { personName } from '@/records/expenses/personal/personName';
import { readInvoiceParty } from '@/records/invoices/invoiceParties';

import { type TruckExportContext, UNKNOWN_VALUE } from './reportTable';
import { routeIdFromRow } from './rowReaders';

/** The functions in this file read names from records. They never return a UUID in place of a name. */
const OWNER = fieldList('owner_display_name', 'ownerDisplayName');
const OWNER_PARTS = fieldList('owner_first_name', 'owner_middle_name', 'owner_last_name');
const TRAILER = fieldList(
  'trailer_registration_number',
  'trailerRegistrationNumber',
  'trailer_number',
  'trailer_no',
  ...prefixFields('trailer', ['registration_number', 'registrationNumber', 'trailer_number', 'name']),
);
const BRAND = fieldList(
  'brand_name',
  'brandName',
  'truck_description',
  ...prefixFields('brand', ['brand_name', 'name', 'description']),
);
const DRIVER = fieldList(
  'driver',
  'driver_name',
  'driverName',
  ...prefixFields('driver', ['name', 'full_name', 'driver_name', 'display_name']),
);
const DRIVER_PARTS = fieldList('driver_first_name', 'driver_last_name');

const CORRIDOR = fieldList(
  ...prefixFields('route', ['route_name', 'routeName', 'corridor_name', 'route_title', 'title']),
);
const ROUTE_START = fieldList(
  ...prefixFields('route', [
    'from_location',
    'from',
    'route_from',
    'initial_location',
    'initialLocation',
    'start_location',
  ]),
);
const ROUTE_END = fieldList(
  ...prefixFields('route', ['to_location', 'to', 'route_to', 'final_location', 'finalLocation', 'end_location']),
);
const OWN_START = fieldList('route_from', 'routeFrom', 'initial_location');
const OWN_END = fieldList('route_to', 'routeTo', 'final_location');
export const UNNAMED_CORRIDOR_LABEL = 'Hakuna jina la corridor (data ya njia si kamili)';

const EXPENSE_POSTER = fieldList(
  'added_by_name',
  'posted_by_name',
  'created_by_name',
  'user_name',
  'added_by_display_name',
);
const EXPENSE_POSTER_ID = fieldList('added_by', 'updated_by', 'posted_by', 'created_by');
const INVOICE_POSTER = fieldList('added_by_name', 'posted_by_name', 'issued_by_name', 'created_by_name');
const INVOICE_POSTER_ID = fieldList('added_by', 'posted_by', 'created_by', 'issued_by');
const USER_ID = fieldList('id', 'user_id', 'userId');

/** Some records hold a user as a name, others as a whole user record. */
export function userRecordDisplay(user: unknown): string {
  return typeof user === 'string' ? user.trim() : personName(user);
}

/**
 * An empty text instead of a UUID lets the `||` chains go on to the next source.
 */
function nameUnlessId(name: string): string {
  return looksLikeUuid(name) ? '' : name;
}

/**
 * `owner` may be a plain text or a whole record, so it comes last and goes through both helpers.
 */
export function readOwnerDisplayName(truck: JsonRecord): string {
  return (
    firstFilledText(truck, OWNER, looksLikeUuid) ||
    joinFilled(fieldTexts(truck, OWNER_PARTS), ' ') ||
    nameUnlessId(userRecordDisplay(truck.owner))
  );
}

export function readTrailerDisplay(truck: JsonRecord): string {
  return firstFilledText(truck, TRAILER);
}

export function readBrandDisplay(truck: JsonRecord): string {
  return firstFilledText(truck, BRAND);
}

/** `row` is a trip or a route. */
export function tripDriverName(row: JsonRecord): string {
  return firstFilledText(row, DRIVER, looksLikeUuid) || joinFilled(fieldTexts(row, DRIVER_PARTS), ' ');
}

export const invoiceCustomerName = readInvoiceParty;

/** Such as "Dar es Salaam → Lusaka". Empty if the row names no places. */
export function readCorridorName(row: JsonRecord): string {
  // A route's own name wins. If the route names only one end, that is enough to stop there: the
  // row's own places aren't used to fill in the other end.
  return firstFilledText(row, CORRIDOR) || fromTo(row, ROUTE_START, ROUTE_END) || fromTo(row, OWN_START, OWN_END);
}

/** The corridor, or a text that says why it is missing. */
export function routeCorridorLabel(row: JsonRecord): string {
  return readCorridorName(row) || (routeIdFromRow(row) ? UNNAMED_CORRIDOR_LABEL : UNKNOWN_VALUE);
}

function fromTo(row: JsonRecord, start: FieldList, end: FieldList): string {
  // One known end is shown with a question mark for the other, such as "? → Lusaka".
  const [from, to] = [firstFilledText(row, start), firstFilledText(row, end)];
  return from || to ? `${from || '?'} → ${to || '?'}` : '';
}

export function expensePostedByName(row: JsonRecord, { userNameById }: TruckExportContext): string {
  const name = firstFilledText(row, EXPENSE_POSTER, looksLikeUuid) || nameUnlessId(userRecordDisplay(row.added_by));
  const id = firstFilledText(row, EXPENSE_POSTER_ID);
  // The name found for the id goes before the id itself, which is shown only if it isn't a UUID,
  // since such a field may also hold a readable text.
  return name || userNameById?.get(id) || nameUnlessId(id) || UNKNOWN_VALUE;
}

/**
 * Unlike `expensePostedByName`, gives an empty text if no name is found, so that the caller picks
 * the label, and doesn't show the raw id.
 */
export function invoicePostedByName(invoice: JsonRecord, { userNameById }: TruckExportContext): string {
  const name = firstFilledText(invoice, INVOICE_POSTER, looksLikeUuid);
  return name || (userNameById?.get(firstFilledText(invoice, INVOICE_POSTER_ID)) ?? '');
}

/** User names by id, for `TruckExportContext`. */
export function buildUserDisplayNameMap(users: readonly JsonRecord[]): ReadonlyMap<string, string> {
  // `as const` keeps each pair a tuple, which the `Map` constructor needs.
  const names = users.map((user) => [firstFilledText(user, USER_ID), nameUnlessId(userRecordDisplay(user))] as const);
  // Users without an id or a name are dropped before the map is built, so a nameless duplicate
  // can't replace a name. Of two named users with the same id, the last one wins.
  return new Map(names.filter(([id, name]) => id && name));
}
