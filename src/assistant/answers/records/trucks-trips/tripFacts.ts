import { ANY_BORDER, isBorderText, townsPassed, withCountries } from '@/assistant/answers/logistics/places';
import { daysBetween } from '@/assistant/answers/reading/days';
import { HAS_ARRIVED, isCompletedRoute, type RouteFacts } from '@/assistant/answers/reading/routeFacts';
import { tripOf } from '@/assistant/answers/records/costs-invoices/expenses';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';

export interface Trip extends RouteFacts {
  readonly owner: readonly string[];
  /** Ours, for which the truck drives. */
  readonly company: readonly string[];
  /** Of all trips, and not only of those that are open, those that were loaded are told with those that load. */
  readonly isOfPast: boolean;
  readonly isBefore: boolean;
}

export const isAtBorder = ({ stage, position }: Trip) => /^border/i.test(stage) || isBorderText(position) !== undefined;

/** Where it is, or where it comes from and goes to; trucks are only where they are. */
export function placesOf(trip: Trip, says: AskedRecords['says']): readonly string[] {
  const { position, from, to, border } = trip;
  if (says.includes('passed')) return townsPassed({ from, to, position });
  if (says.includes('crossed') || says.includes('cameToBorder')) return [...withCountries([border]), ANY_BORDER];
  // "Hayajafika Kigali" go there.
  if (says.includes('notArrived')) return withCountries([to]);
  // "Mzigo wa Bujumbura upo border gani?"
  const asksBorder = says.includes('atBorder') && says.includes('which');
  const isThere = !asksBorder && ['trucks', 'drivers', 'arrived', 'where'].some((word) => says.includes(word));
  const places = withCountries(isThere ? [position] : [position, from, to]);
  return isAtBorder(trip) ? [...places, ANY_BORDER] : places;
}

/** "Tunduma (Border, tangu 2026-10-17, kuondoka kumeandikwa 2026-10-19)": it may have gone on. */
function placeOf({ position, stage, since, leftBorder, leavesBorder }: Trip): string {
  const leaves = !leftBorder && leavesBorder && `, kuondoka kumeandikwa ${leavesBorder}`;
  return since ? `${position} (${stage}, tangu ${since}${leaves || ''})` : joinFilled([position, stage], ', ');
}

/** "Anaenda wapi, na amefika wapi?" */
export const whereAsked = (trip: Trip, says: AskedRecords['says']) =>
  joinFilled(
    [
      says.includes('comingFrom') && `kutoka ${trip.from}`,
      says.includes('goingTo') && `kwenda ${trip.to}`,
      isCompletedRoute(trip) ? `ilifika ${trip.to} ${trip.arrived}`.trim() : placeOf(trip),
    ],
    ' · ',
  );

/** How long it has stood where it is, or was on the road. */
export function stayOf(trip: Trip, says: AskedRecords['says']): string {
  if (isCompletedRoute(trip)) return `ilichukua siku ${daysBetween(trip.began, trip.ended)}`;
  const { since, began, position, leavesBorder, leftBorder } = trip;
  // It is still shown there, and may have gone on.
  const left = leftBorder === '' && leavesBorder !== '' && leavesBorder < businessDay() ? leavesBorder : '';
  const planned = left && ` (kuondoka kumeandikwa ${left}: siku ${daysBetween(since, left)})`;
  // "Ina siku ngapi safarini?"
  return since && !says.includes('underWay')
    ? `${position} tangu ${since}, siku ${daysBetween(since, businessDay())}${planned}`
    : `safarini tangu ${began}, siku ${daysBetween(began, businessDay())}`;
}

/** "Safari za Kopa Ridge" in a long list: where each truck is, or its day by which they were chosen. */
export function briefOfTrip(trip: Trip, says: AskedRecords['says'], day: string): string {
  const { truck, customer, from, to, position, posted, driver, driverPhone } = trip;
  return joinFilled(
    [
      `${truck || 'Lori'} · ${customer || '—'} · ${from || '—'} → ${to || '—'}`,
      isCompletedRoute(trip) ? day : position,
      says.includes('notPosted') && posted && `position ya ${posted}`,
      says.includes('contact') && `dereva ${joinFilled([driver, driverPhone], ' ')}`,
    ],
    ' · ',
  );
}

export function lineOfTrip(trip: Trip, says: AskedRecords['says']): string {
  const {
    number,
    truck,
    driver,
    driverPhone,
    customer,
    from,
    to,
    position,
    began,
    status,
    stage,
    since,
    loaded,
    posted,
  } = trip;
  const isThere = isCompletedRoute(trip) || HAS_ARRIVED.test(stage);
  const arrived = isThere && trip.arrived ? `ilifika ${trip.arrived}` : '';
  const departed = trip.departed && `iliondoka ${trip.departed}`;
  const crossed = trip.leftBorder && `ilivuka ${trip.border} ${trip.leftBorder}`;
  const isOfDays = ['when', 'crossed', 'wentOut', 'loaded', 'offloaded'].some((word) => says.includes(word));
  const offloaded = says.includes('offloaded') && isCompletedRoute(trip) && `ilishusha ${trip.offloaded}`;
  const days = isOfDays ? [loaded && `ilipakia ${loaded}`, departed, crossed, arrived, offloaded] : [];
  const place = joinFilled(
    [since ? placeOf(trip) : position, says.includes('notPosted') && posted && `position ya ${posted}`],
    ' · ',
  );
  const isOpen = /open|active|progress/i.test(status);
  const where = joinFilled(
    [
      isOpen ? place : '',
      `${joinFilled(['safari', tripOf(number)], ' ')} ilianza ${trip.isReturn ? 'kurudi ' : ''}${began}`,
      ...days,
      isOpen ? '' : status,
    ],
    ' · ',
  );
  const who = driver && ` · dereva ${joinFilled([driver, driverPhone], ' ')}`;
  return `${truck || 'Lori'} · ${customer || '—'} · ${from || '—'} → ${to || '—'} · ${where || '—'}${who}`;
}
