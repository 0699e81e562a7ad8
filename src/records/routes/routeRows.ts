import { type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';

/** Each endpoint names these fields differently. The first one with a value counts. */
const TRUCK = fieldList(
  'truck_registration_number',
  'truck_registration_name',
  'truck_reg_number',
  'registration_name',
  'registration_number',
  'truck_number',
  'truck.registration_number',
  'truck.registration_name',
  'truck.truck_registration_number',
  'truck.truck_registration_name',
  'route_trip.truck_registration_number',
  'route_trip.truck_registration_name',
  'route_trip.registration_number',
  'route_trip.registration_name',
  'route_trip.truck.registration_number',
  'route_trip.truck.registration_name',
  'route_trip.truck.truck_registration_number',
  'route_trip.truck.truck_registration_name',
  'route_trip.truck.truck_number',
  'truck.truck_number',
  'trip.truck_registration_number',
  'trip.truck_registration_name',
  'trip.truck_reg_number',
  'trip.registration_name',
  'trip.truck.registration_number',
  'trip.truck.registration_name',
  'trip.truck.truck_number',
);

const CUSTOMER = fieldList(
  'customer_name',
  'customer.customer_name',
  'customer.name',
  'client_name',
  'route_customer.customer_name',
  'route_customer.name',
  'trip.customer_name',
  'trip.customer.customer_name',
  'route_trip.customer_name',
  'route_trip.customer.customer_name',
);

const REGISTRATION_NAME = fieldList(
  'truck_registration_name',
  'registration_name',
  'truck.registration_name',
  'route_trip.truck_registration_name',
  'route_trip.registration_name',
  'route_trip.truck.registration_name',
  'trip.truck_registration_name',
  'trip.registration_name',
  'trip.truck.registration_name',
);

const REGISTRATION_NAME_ID = fieldList(
  'registration_name_id',
  'truck.registration_name_id',
  'truck.registrationNameId',
  'route_trip.registration_name_id',
  'route_trip.truck.registration_name_id',
  'trip.registration_name_id',
  'trip.truck.registration_name_id',
);

const ROUTE_TYPE = fieldList('route_type');
const STATUS = fieldList('status', 'route_status', 'trip_status');

type Route = JsonRecord | null | undefined;

export function toDashboardArray(value: unknown): readonly JsonRecord[] {
  return readRecords(value);
}

export function readTruckFromDashboardRoute(route: Route): string {
  return firstPresentText(route, TRUCK);
}

export function readCustomerFromDashboardRoute(route: Route): string {
  return firstPresentText(route, CUSTOMER);
}

/** As the server sends it, such as "not_started". */
export function readRouteStatus(route: Route): string {
  return firstPresentText(route, STATUS);
}

/** The company under whose name the route's truck is registered. */
export function readTruckRegistrationNameLabelFromRoute(route: Route): string {
  return firstFilledText(route, REGISTRATION_NAME, looksLikeUuid);
}

/** The id of the company under whose name the truck is registered, or its name if there is no id. */
export function readTruckRegistrationNameKeyFromRoute(route: Route): string {
  return firstFilledText(route, REGISTRATION_NAME_ID) || readTruckRegistrationNameLabelFromRoute(route);
}

/** Such as "Lori T 123 ABC · going · mteja Beta Freight" (truck, type, customer). */
export function readInvoiceRouteCaption(route: Route, truckOverride?: string | null): string {
  if (!route) return '';
  const override = truckOverride?.trim();
  const truck = override && override !== '-' ? override : readTruckFromDashboardRoute(route);
  const customer = readCustomerFromDashboardRoute(route);
  return joinFilled(
    [truck && `Lori ${truck}`, firstPresentText(route, ROUTE_TYPE), customer && `mteja ${customer}`],
    ' · ',
  );
}
