import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { readPostedPositionDateFromRoute, readPostedPositionFromRoute } from '@/records/gps/truckLocation';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { isClosedDuzadezozStatus } from '@/records/routes/routeStatus';

import { daysBetween } from './days';
import { normPlate } from './plates';

/** Facts about a route. Fields that the server leaves out are empty texts. */
export interface RouteFacts {
  readonly id: string;
  readonly number: string;
  /** Id of the trip. The route there and the route back belong to the same trip. */
  readonly trip: string;
  readonly status: string;
  readonly truck: string;
  /** Plate of `truck` in its normal form. */
  readonly plate: string;
  readonly trailer: string;
  readonly customer: string;
  readonly customerId: string;
  readonly from: string;
  readonly to: string;
  readonly isReturn: boolean;
  /** Number of the invoice for this route. */
  readonly invoice: string;
  /** Start date, or the date of entry if there is none. */
  readonly began: string;
  /** End date, or the start date if there is none. */
  readonly ended: string;
  /** Date of arrival at the destination; empty before that. */
  readonly arrived: string;
  readonly loaded: string;
  /** Date on which the truck left the loading place. */
  readonly departed: string;
  readonly offloaded: string;
  /** The last border post on the route, with the dates of arrival and departure. */
  readonly border: string;
  readonly reachedBorder: string;
  readonly leftBorder: string;
  /** Departure date from the border as entered, even if the truck is still there. */
  readonly leavesBorder: string;
  /** Date on which the truck reached the place of its current stage; empty if nobody has entered it. */
  readonly since: string;
  /** The position that staff have posted. */
  readonly position: string;
  /** Date on which staff posted the position. */
  readonly posted: string;
  /** For example "Loading" or "Border". */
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
export const ARRIVED_STAGE = /^(?:arriv|off-?load)/i;
/** At this stage the truck isn't unloaded yet. An offloading date that is already entered doesn't count. */
const ONLY_ARRIVED = /^arriv/i;
const CARGO = fieldList('cargo', 'cargo_type', 'cargo_description', 'goods', 'route_description');
const DRIVER = fieldList('driver_first_name', 'driver_middle_name', 'driver_last_name');

/**
 * Reads when the truck reached its current stage. At a border, the date is in a text such as "Kasumulu arrive
 * 2026-10-20".
 */
function cameOn(row: JsonRecord): string {
  const stage = firstFilledText(row, STAGE);
  if (/^border/i.test(stage)) return /.*\barrive (\d{4}-\d\d-\d\d)/i.exec(firstFilledText(row, BORDERS))?.[1] ?? '';
  if (/^loading/i.test(stage)) return firstFilledText(row, LOADED).slice(0, 10);
  return ARRIVED_STAGE.test(stage) ? firstFilledText(row, ARRIVED).slice(0, 10) : '';
}

/** Matches the last border in a text such as "Tunduma arrive 2026-10-17 depart 2026-10-19". */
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
    // The departure date may be entered while the truck is still at the border.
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

/** Counts a route there and its route back as one trip, as the module "Trips" does. */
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

/** Cargo is late if it has been on the road for this many days. */
export const DELAY_DAYS = 7;
export const LONG_DELAY_DAYS = 14;

export function routeAgeDays({ began }: RouteFacts, today: string): number {
  return Math.max(0, daysBetween(began, today));
}
