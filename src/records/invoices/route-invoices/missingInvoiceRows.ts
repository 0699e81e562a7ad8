import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, fieldTexts, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { compareIgnoringCase } from '@/core/text/compareTexts';

import { readRegistrationPersonId } from '@/records/invoices/invoicePersons';
import { readTripsRouteId } from './routeInvoiceIndex';

/** A route without an invoice, as a list shows it. */
export interface MissingInvoiceDisplayRow {
  readonly routeId: string;
  readonly routeName: string;
  readonly tripName: string;
  readonly truckNumber: string;
  readonly customerName: string;
  readonly startDate: string;
  readonly route: JsonRecord;
}

export interface CustomerFilterOption {
  readonly id: string;
  readonly label: string;
  readonly subtitle?: string;
}

export const ALL_CUSTOMERS_FILTER_ID = '__all__';
/** Begins the id of a customer that routes name without an id. */
const BY_NAME = 'name:';

const TRUCK = fieldList(
  'truck_registration_number',
  'registration_number',
  'truck.registration_number',
  'trip.truck.registration_number',
);
const TRIP = fieldList('trip_number', 'trip_name');
const START = fieldList('start_date', 'date', 'created_at');
const ROUTE_NAME = fieldList('route_name', 'trip_route_name', 'route_code', 'name');
const ROUTE_TYPE = fieldList('route_type', 'trip_type');
const CUSTOMER_ID = fieldList('customer_id', 'customer.id');
const CUSTOMER_NAME = fieldList('customer_name', 'customer.customer_name');
const LISTED_NAME = fieldList('customer_name', 'name');
const CONTACT = fieldList('phone_number', 'email');

export function truckLabelFromRouteRow(route: JsonRecord): string {
  return firstPresentText(route, TRUCK) || '-';
}

/** Such as "Trip - 1041". Without a number, it's "Trip - T 123 ABC (2026-03-05)". */
export function tripLabelFromRouteRow(route: JsonRecord): string {
  const name = firstPresentText(route, TRIP);
  if (name && !looksLikeUuid(name)) return name.startsWith('Trip') ? name : `Trip - ${name}`;
  const day = firstPresentText(route, START).slice(0, 10);
  const plate = truckLabelFromRouteRow(route);
  if (plate === '-') return day ? `Trip - ${day}` : 'Trip';
  return day ? `Trip - ${plate} (${day})` : `Trip - ${plate}`;
}

export function routeDisplayNameFromRow(route: JsonRecord): string {
  const name = firstPresentText(route, ROUTE_NAME);
  if (name) return name;
  const plate = truckLabelFromRouteRow(route);
  if (plate !== '-') return `Route - ${plate}`;
  const type = firstPresentText(route, ROUTE_TYPE);
  return type ? `Route (${type})` : 'Route';
}

export function missingGoReturnInvoiceDisplayRows(routes: readonly JsonRecord[]): readonly MissingInvoiceDisplayRow[] {
  return routes
    .map((route) => ({
      routeId: readTripsRouteId(route),
      routeName: routeDisplayNameFromRow(route),
      tripName: tripLabelFromRouteRow(route),
      truckNumber: truckLabelFromRouteRow(route),
      customerName: firstPresentText(route, CUSTOMER_NAME) || '-',
      startDate: firstPresentText(route, START) || '-',
      route,
    }))
    .filter(({ routeId }) => routeId);
}

export function readRouteCustomerIdForFilter(route: JsonRecord): string {
  return firstPresentText(route, CUSTOMER_ID);
}

export function readRouteCustomerNameForFilter(route: JsonRecord): string {
  return firstPresentText(route, CUSTOMER_NAME).replace(/^-$/, '');
}

/** The company's customers, and those that only routes name. */
export function buildMissingInvoiceCustomerFilterOptions(
  routes: readonly JsonRecord[],
  customers: readonly JsonRecord[],
  allId = ALL_CUSTOMERS_FILTER_ID,
): readonly CustomerFilterOption[] {
  const options = new Map<string, CustomerFilterOption>();
  for (const customer of customers) {
    const [id, label] = [readRegistrationPersonId(customer), firstPresentText(customer, LISTED_NAME)];
    const subtitle = joinFilled(fieldTexts(customer, CONTACT), ' · ');
    if (id && label) options.set(id, subtitle ? { id, label, subtitle } : { id, label });
  }
  for (const route of routes) {
    const label = readRouteCustomerNameForFilter(route);
    const id = readRouteCustomerIdForFilter(route) || BY_NAME + label.toLowerCase();
    if (label && !options.has(id)) options.set(id, { id, label });
  }
  const sorted = [...options.values()].sort((a, b) => compareIgnoringCase(a.label, b.label));
  return [{ id: allId, label: 'All customers' }, ...sorted];
}

/** `customerNamesById` is in lower case. It finds routes that name their customer without an id. */
export function filterMissingInvoiceDisplayRowsByCustomer(
  rows: readonly MissingInvoiceDisplayRow[],
  selectedId: string,
  allId: string,
  customerNamesById: ReadonlyMap<string, string>,
): readonly MissingInvoiceDisplayRow[] {
  if (!selectedId || selectedId === allId) return rows;
  const name = selectedId.startsWith(BY_NAME) ? selectedId.slice(BY_NAME.length) : customerNamesById.get(selectedId);
  return rows.filter(
    ({ route }) =>
      readRouteCustomerIdForFilter(route) === selectedId ||
      (Boolean(name) && readRouteCustomerNameForFilter(route).toLowerCase() === name),
  );
}
