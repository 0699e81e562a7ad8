import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, nestedRecord } from '@/core/json/recordFields';
import { leadingDay } from '@/core/time/leadingDay';

import { readTruckNumber } from '../trucks/truckNumber';
import { formatStageClock } from './stageClock';
import { inSummary } from './trackingSummary';

/** Facts of a tracked or open route. Each reader gives an empty text where the row doesn't say. */
const both = (names: readonly string[]) => [...names, ...names.map((name) => `route.${name}`)];

const CUSTOMER = fieldList(
  'customer_name',
  'customer.customer_name',
  'route.customer_name',
  'trip.customer_name',
  'invoice.customer_name',
  ...inSummary('client_name', 'customer_name'),
);
const STAGE = fieldList('current_stage', 'active_stage.stage');
const PLACE = fieldList(...inSummary('current_location'), 'current_position');
const TYPE = fieldList(...both(['route_type', 'type', 'trip_type']), ...inSummary('route_type'), 'route_name');
const FROM = fieldList(...both(['initial_location', 'route_from', 'from_location', 'from', 'origin']));
const TO = fieldList(...both(['final_location', 'route_to', 'to_location', 'to', 'destination']));
const CORRIDOR = fieldList(...inSummary('route'));
const STATUS = fieldList('status', 'route.status', 'route_status');
const START = dayFields('start');
const END = dayFields('end');
const ROUTE_ID = fieldList('route_id', 'id', 'trip_route_id', 'route.id', 'uuid');
const TRUCK_ID = fieldList('truck_id', 'truck.id');

function dayFields(edge: 'start' | 'end') {
  const names = [`${edge}_date`, `route_${edge}_date`];
  return fieldList(...names, ...inSummary(`${edge}_date`), ...names.map((name) => `route.${name}`));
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

/** Going, return or service, in whatever words the row has. */
export function readTrackingRouteTypeRaw(row: JsonRecord): string {
  return firstFilledText(row, TYPE);
}

/** Such as "Dar es Salaam → Lusaka". */
export function readRouteFromToCorridor(row: JsonRecord): string {
  const [from, to] = [firstFilledText(row, FROM), firstFilledText(row, TO)];
  return from || to ? `${from || '—'} → ${to || '—'}` : normalizeCorridorDash(firstFilledText(row, CORRIDOR));
}

/** "Dar - Tunduma-Lusaka" as "Dar → Tunduma → Lusaka". */
export function normalizeCorridorDash(text: string): string {
  return text.replace(/\s*-\s*/g, ' → ').trim();
}

export interface DayRange {
  /** YYYY-MM-DD, or empty. */
  readonly start: string;
  readonly end: string;
}

/** From when to when the route runs. One that only knows when it was tracked ran on that day. */
export function readRouteRowDateRange(row: JsonRecord): DayRange {
  const [start, end] = [leadingDay(firstFilledText(row, START)), leadingDay(firstFilledText(row, END))];
  const tracked = start ? '' : leadingDay(row.tracking_date);
  return tracked ? { start: tracked, end: end || tracked } : { start, end };
}

/** "Open" and "Closed"; any other word as the row has it. */
export function readRouteRowStatusLabel(row: JsonRecord): string {
  const status = firstFilledText(row, STATUS);
  return ['Open', 'Closed'].find((label) => label.toLowerCase() === status.toLowerCase()) ?? status;
}

/** One open status is enough, whichever of them says so. */
export function isOpenRouteRowForTrackingReport(row: JsonRecord): boolean {
  return fieldTexts(row, STATUS).some((status) => status.toLowerCase() === 'open');
}

export function resolveOpenTrackingRowRouteId(row: JsonRecord): string {
  return firstPresentText(row, ROUTE_ID);
}

/** By which rows of one truck find each other: its id, else its plate, in lower case. */
export function readOpenTrackingRowTruckKey(row: JsonRecord): string {
  return (firstPresentText(row, TRUCK_ID) || readTruckNumber(row)).toLowerCase();
}

export function resolveActiveTrackingStageId(row: JsonRecord): string {
  return fieldText(nestedRecord(row, 'active_stage')?.id);
}

/** What the server says about a stage, else when it was: a day and a clock, or the text that stands there. */
export function trackingStageFact(summary: JsonRecord, textKey: string, dateKey: string): string {
  return fieldText(summary[textKey]) || formatStageClock(summary[dateKey]) || fieldText(summary[dateKey]);
}
