import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { readInvoiceRouteCaption, readRouteStatus, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { formatExportDateCell } from '@/reports/writers/exportDates';
import type { ReportRow } from '@/reports/writers/reportModel';

const NAME = fieldList('route_name', 'route_number', 'name', 'id', 'uuid');
const TRIP = fieldList('trip.trip_name', 'trip_name', 'trip_code');
const CUSTOMER = fieldList('customer.customer_name', 'customer_name');
const START = fieldList('start_date');
const END = fieldList('end_date', 'tracking_date');

const textOf = (fields: FieldList) => (route: JsonRecord) => firstPresentText(route, fields);
const dayOf = (fields: FieldList) => (route: JsonRecord) => formatExportDateCell(firstPresent(route, fields));

const COLUMNS: readonly (readonly [header: string, cell: (route: JsonRecord) => string])[] = [
  ['Route', (route) => firstPresentText(route, NAME) || 'Route'],
  ['Type', textOf(fieldList('route_type'))],
  ['Status', readRouteStatus],
  ['Caption', (route) => readInvoiceRouteCaption(route)],
  ['Truck', readTruckFromDashboardRoute],
  ['Trip', textOf(TRIP)],
  ['Customer', textOf(CUSTOMER)],
  ['From', textOf(fieldList('initial_location'))],
  ['To', textOf(fieldList('final_location'))],
  ['Start date', dayOf(START)],
  ['End / tracking', dayOf(END)],
  ['Route ID', textOf(fieldList('id', 'uuid'))],
];

export function buildRoutesNeedingInvoiceSheet(routes: readonly JsonRecord[]): readonly ReportRow[] {
  return [COLUMNS.map(([header]) => header), ...routes.map((route) => COLUMNS.map(([, cell]) => cell(route)))];
}
