import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { readPostedPositionDateFromRoute, readPostedPositionFromRoute } from '@/records/gps/truckLocation';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { isClosedDuzadezozStatus } from '@/records/routes/routeStatus';

import { daysBetween } from './days';
import { normPlate } from './plates';

/** What the answers say of a route. What the server doesn't say is an empty text. */
export interface RouteFacts {
  readonly id: string;
  readonly number: string;
  /** Of which it is the way there, or the way back. */
  readonly trip: string;
  readonly status: string;
  readonly truck: string;
  /** In its normal form. */
  readonly plate: string;
  readonly trailer: string;
  readonly customer: string;
  readonly customerId: string;
  readonly from: string;
  readonly to: string;
  /** It is the way home. */
  readonly isReturn: boolean;
  /** By which its customer was billed. */
  readonly invoice: string;
  /** The day on which it began, else the one on which it was entered. */
  readonly began: string;
  /** The day on which it ended, else the one on which it began. */
  readonly ended: string;
  /** The day on which it reached its end; empty before that. */
  readonly arrived: string;
  /** The day on which it was loaded. */
  readonly loaded: string;
  /** The day on which it left the place where it was loaded. */
  readonly departed: string;
  /** The day on which it was unloaded. */
  readonly offloaded: string;
  /** The last border post on its way, with the days on which it came there and left. */
  readonly border: string;
  readonly reachedBorder: string;
  readonly leftBorder: string;
  /** As it was written down, also of one that still stands there. */
  readonly leavesBorder: string;
  /** The day on which it came to where it is; empty where nobody has written it down. */
  readonly since: string;
  /** As staff have posted it. */
  readonly position: string;
  /** The day on which they did. */
  readonly posted: string;
  /** Such as "Loading" or "Border". */
  readonly stage: string;
  readonly driver: string;
  readonly driverPhone: string;
  readonly cargo: string;
}

const ID = fieldList('id', 'route_id');
const NUMBER = fieldList('route_number', 'trip_number');
const TRIP = fieldList('trip_id', 'trip.id', 'trip_number');
const CUSTOMER_ID = fieldList('customer_id', 'customer.id');
const POSITION = fieldList('current_position_name', 'current_position');
const STAGE = fieldList('current_stage', 'active_stage.stage');
const ARRIVED = fieldList('tracking_summary.arrive_date', 'arrive_date');
const LOADED = fieldList('tracking_summary.loading_date', 'loading_date');
const DEPARTED = fieldList('tracking_summary.depature_date', 'tracking_summary.departure_date', 'departure_date');
const OFFLOADED = fieldList('tracking_summary.offloading_date', 'offloading_date');
const BORDERS = fieldList('tracking_summary.border_dates', 'border_dates');
export const HAS_ARRIVED = /^(?:arriv|off-?load)/i;
/** Its day of unloading may stand there before it begins. */
const ONLY_ARRIVED = /^arriv/i;
const CARGO = fieldList('cargo', 'cargo_type', 'cargo_description', 'goods', 'route_description');
const DRIVER = fieldList('driver_first_name', 'driver_middle_name', 'driver_last_name');

/** "Kasumulu arrive 2026-10-20" */
function cameOn(row: JsonRecord): string {
  const stage = firstFilledText(row, STAGE);
  if (/^border/i.test(stage)) return /.*\barrive (\d{4}-\d\d-\d\d)/i.exec(firstFilledText(row, BORDERS))?.[1] ?? '';
  if (/^loading/i.test(stage)) return firstFilledText(row, LOADED).slice(0, 10);
  return HAS_ARRIVED.test(stage) ? firstFilledText(row, ARRIVED).slice(0, 10) : '';
}

/** "Tunduma arrive 2026-10-17 depart 2026-10-19" */
const CROSSED = /.*?(\S[^\d]*?) arrive ([\d-]+)(?: depart (\d{4}-\d\d-\d\d))?\W*$/i;

export function readRouteFacts(row: JsonRecord): RouteFacts {
  const [, border = '', reachedBorder = '', leavesBorder = ''] = CROSSED.exec(firstFilledText(row, BORDERS)) ?? [];
  const text = (name: string) => fieldText(row[name]);
  const truck = readTruckFromDashboardRoute(row) || text('truck_registration_number');
  return {
    id: firstFilledText(row, ID),
    number: firstFilledText(row, NUMBER),
    trip: firstFilledText(row, TRIP) || firstFilledText(row, ID),
    status: text('status'),
    truck,
    plate: normPlate(truck),
    trailer: text('trailer_registration_number'),
    customer: readCustomerFromDashboardRoute(row),
    customerId: firstPresentText(row, CUSTOMER_ID),
    from: text('initial_location'),
    to: text('final_location'),
    invoice: text('invoice_number'),
    isReturn: /return/i.test(text('route_type')),
    began: (text('start_date') || text('created_at')).slice(0, 10),
    ended: (text('end_date') || text('start_date')).slice(0, 10),
    arrived: firstFilledText(row, ARRIVED).slice(0, 10),
    loaded: firstFilledText(row, LOADED).slice(0, 10),
    departed: firstFilledText(row, DEPARTED).slice(0, 10),
    offloaded: ONLY_ARRIVED.test(firstFilledText(row, STAGE)) ? '' : firstFilledText(row, OFFLOADED).slice(0, 10),
    border,
    reachedBorder,
    // Its day of leaving may stand there before it leaves.
    leftBorder: /^border/i.test(firstFilledText(row, STAGE)) ? '' : leavesBorder,
    leavesBorder,
    since: cameOn(row),
    position: firstFilledText(row, POSITION) || readPostedPositionFromRoute(row),
    posted: readPostedPositionDateFromRoute(row),
    stage: firstFilledText(row, STAGE),
    driver: joinFilled(fieldTexts(row, DRIVER), ' ') || text('driver_name'),
    driverPhone: text('driver_phone_number'),
    cargo: firstFilledText(row, CARGO),
  };
}

/** There and back is one trip, as the module of trips counts them. */
export function countTrips(routes: readonly Pick<RouteFacts, 'trip'>[]): number {
  return new Set(routes.map(({ trip }) => trip)).size;
}

const OPEN = ['', 'open', 'not_started', 'not_complete', 'active', 'ongoing', 'in_progress', 'in progress'];
const CALLED_OFF = ['cancelled', 'canceled', 'done', 'failed'];

export function isOpenRoute({ status }: RouteFacts): boolean {
  const said = status.toLowerCase();
  if (OPEN.includes(said)) return true;
  return !isClosedDuzadezozStatus(said) && !CALLED_OFF.includes(said) && !/complete|cancel/.test(said);
}

export function isCompletedRoute({ status }: RouteFacts): boolean {
  return /complete|^(?:closed|done|finished)$/i.test(status);
}

/** A load that has been on the road for so many days is late. */
export const DELAY_DAYS = 7;
export const LONG_DELAY_DAYS = 14;

export function routeAgeDays({ began }: RouteFacts, today: string): number {
  return Math.max(0, daysBetween(began, today));
}
