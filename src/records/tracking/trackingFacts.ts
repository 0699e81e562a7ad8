import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, nestedRecord } from '@/core/json/recordFields';
import { readIsoDay } from '@/core/time/readIsoDay';

import { readTruckNumber } from '../trucks/truckNumber';
import { formatStageClock } from './stageClock';
import { trackingSummaryPaths } from './trackingSummary';

/** Facts of a tracked or open route. Empty if the row doesn't have them. */
const both = (names: readonly string[]) => [...names, ...names.map((name) => `route.${name}`)];

const CUSTOMER = fieldList(
  'customer_name',
  'customer.customer_name',
  'route.customer_name',
  'trip.customer_name',
  'invoice.customer_name',
  ...trackingSummaryPaths('client_name', 'customer_name'),
);
const STAGE = fieldList('current_stage', 'active_stage.stage');
const PLACE = fieldList(...trackingSummaryPaths('current_location'), 'current_position');
const TYPE = fieldList(
  ...both(['route_type', 'type', 'trip_type']),
  ...trackingSummaryPaths('route_type'),
  'route_name',
);
const FROM = fieldList(...both(['initial_location', 'route_from', 'from_location', 'from', 'origin']));
const TO = fieldList(...both(['final_location', 'route_to', 'to_location', 'to', 'destination']));
const CORRIDOR = fieldList(...trackingSummaryPaths('route'));
const STATUS = fieldList('status', 'route.status', 'route_status');
const START = dayFields('start');
const END = dayFields('end');
const ROUTE_ID = fieldList('route_id', 'id', 'trip_route_id', 'route.id', 'uuid');
const TRUCK_ID = fieldList('truck_id', 'truck.id');

function dayFields(edge: 'start' | 'end') {
  const names = [`${edge}_date`, `route_${edge}_date`];
  return fieldList(...names, ...trackingSummaryPaths(`${edge}_date`), ...names.map((name) => `route.${name}`));
}

export function readTrackingCustomerName(row: JsonRecord): string {
  return firstFilledText(row, CUSTOMER);
}

export function readTrackingRouteStageName(row: JsonRecord): string {
  return firstFilledText(row, STAGE);
}

/** The place that staff last posted. */
export function readTrackingCurrentLocationDefault(row: JsonRecord): string {
  return firstFilledText(row, PLACE);
}

/** The route type (going, return or service), in the row's own words. */
export function readTrackingRouteTypeRaw(row: JsonRecord): string {
  return firstFilledText(row, TYPE);
}

/** Such as "Dar es Salaam → Lusaka". */
export function readRouteFromToCorridor(row: JsonRecord): string {
  const [from, to] = [firstFilledText(row, FROM), firstFilledText(row, TO)];
  return from || to ? `${from || '—'} → ${to || '—'}` : normalizeCorridorDash(firstFilledText(row, CORRIDOR));
}

/** Turns "Dar - Tunduma-Lusaka" into "Dar → Tunduma → Lusaka". */
export function normalizeCorridorDash(text: string): string {
  return text.replace(/\s*-\s*/g, ' → ').trim();
}

export interface StartEndDates {
  /** YYYY-MM-DD, or empty. */
  readonly start: string;
  readonly end: string;
}

/** Without a start date, the day on which the route was tracked is used. */
export function readRouteRowDateRange(row: JsonRecord): StartEndDates {
  const [start, end] = [readIsoDay(firstFilledText(row, START)), readIsoDay(firstFilledText(row, END))];
  const tracked = start ? '' : readIsoDay(row.tracking_date);
  return tracked ? { start: tracked, end: end || tracked } : { start, end };
}

/** "Open" or "Closed". Any other status stays as the row has it. */
export function readRouteRowStatusLabel(row: JsonRecord): string {
  const status = firstFilledText(row, STATUS);
  return ['Open', 'Closed'].find((label) => label.toLowerCase() === status.toLowerCase()) ?? status;
}

/** A row can have several status fields. One "open" is enough. */
export function isOpenRouteRowForTrackingReport(row: JsonRecord): boolean {
  return fieldTexts(row, STATUS).some((status) => status.toLowerCase() === 'open');
}

export function resolveOpenTrackingRowRouteId(row: JsonRecord): string {
  return firstPresentText(row, ROUTE_ID);
}

/** The truck's id, or its plate if there is no id, in lower case. */
export function readOpenTrackingRowTruckKey(row: JsonRecord): string {
  return (firstPresentText(row, TRUCK_ID) || readTruckNumber(row)).toLowerCase();
}

export function resolveActiveTrackingStageId(row: JsonRecord): string {
  return fieldText(nestedRecord(row, 'active_stage')?.id);
}

/** The server's text about a stage, or if there is none, its date and time. */
export function trackingStageFact(summary: JsonRecord, textKey: string, dateKey: string): string {
  return fieldText(summary[textKey]) || formatStageClock(summary[dateKey]) || fieldText(summary[dateKey]);
}
