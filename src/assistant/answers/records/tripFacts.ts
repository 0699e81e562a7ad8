import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';

import type { AskedRecords } from '../../requests/assistantAction';
import { isPlace } from '../../requests/placeRoles';
import { ANY_BORDER, isBorderText, townsPassed, withCountries } from '../logistics/places';
import { daysBetween } from '../reading/days';
import { HAS_ARRIVED, isCompletedRoute, type RouteFacts } from '../reading/routeFacts';
import { tripOf } from './expenses';

export interface Trip extends RouteFacts {
  readonly owner: readonly string[];
  /** Ours, for which the truck drives. */
  readonly company: readonly string[];
  /** Of all trips, and not only of those that are open, those that were loaded are told with those that load. */
  readonly isOfPast: boolean;
  readonly isBefore: boolean;
}

/** Which day is meant with each of these. */
const DAYS: readonly (readonly [word: string, dayOf: (trip: Trip) => string])[] = [
  ['notPosted', ({ posted }) => posted],
  ['howLong', ({ since }) => since],
  ['standing', ({ since }) => since],
  ['atBorder', ({ isOfPast: isPast, since, began }) => (isPast ? began : since || began)],
  ['crossed', ({ leftBorder }) => leftBorder],
  // "Zilizorudi jana" have come home by then.
  ['returning', (trip) => (!trip.isOfPast ? trip.began : isCompletedRoute(trip) ? trip.ended : '')],
  ['arrived', ({ arrived }) => arrived],
  ['closed', ({ ended }) => ended],
  ['expired', ({ ended }) => ended],
  ['loaded', ({ loaded }) => loaded],
  ['offloaded', ({ offloaded }) => offloaded],
  ['loading', ({ isOfPast: isPast, loaded, began }) => (isPast ? loaded : began)],
  ['offloading', ({ isOfPast: isPast, offloaded, began }) => (isPast ? offloaded : began)],
  ['wentOut', ({ departed, began }) => departed || began],
];

export const dayOfTrip = (trip: Trip, says: AskedRecords['says']): string =>
  says.includes('howLong') && says.includes('underWay')
    ? trip.began
    : (DAYS.find(([word]) => says.includes(word))?.[1](trip) ?? trip.began);

/** When it came to the border that is named, and left it. */
function daysAtBorder({ reachedBorder, leftBorder, leavesBorder }: Trip, says: AskedRecords['says']): string {
  const left = leftBorder ? `iliondoka ${leftBorder}` : 'bado inaonyeshwa hapo';
  const planned = !leftBorder && leavesBorder && `kuondoka ${leavesBorder}`;
  return joinFilled([says.includes('arrived') && `ilifika ${reachedBorder}`, planned, left], ', ');
}

/** "Iliondoka lini Dar na imefika?": both ends of its road. */
function daysOfRoad({ departed, began, to, arrived }: Trip): string {
  return `iliondoka ${departed || began}, ${arrived ? `ilifika ${to} ${arrived}` : `bado haijafika ${to}`}`;
}

/** The day that is asked for: that of what it did, or on which it came to a place. */
export function whenAsked(trip: Trip, says: AskedRecords['says'], question: AskedRecords): string {
  const placeOfKind = (...kinds: readonly string[]) =>
    question.names.find(({ kind }) => kinds.includes(kind))?.name.toLowerCase();
  const place = placeOfKind('place');
  const came = question.says.includes('arrived') || says.includes('where');
  const { position, since, border, reachedBorder, to, arrived } = trip;
  const hasLeft = ['wentOut', 'crossed', 'comingFrom'].some((said) => question.says.some((word) => word === said));
  if (hasLeft && border && placeOfKind('place', 'origin') === border.toLowerCase())
    return daysAtBorder(trip, question.says);
  const isOfBothEnds = ['wentOut', 'arrived'].every((said) => question.says.some((word) => word === said));
  const ends = [trip.from, to].map((end) => end.toLowerCase());
  if (isOfBothEnds && question.names.every(({ kind, name }) => !isPlace(kind) || ends.includes(name.toLowerCase())))
    return daysOfRoad(trip);
  // "Imefika lini?" of one that is still on its way: when it came to where it is.
  if (!place && question.says.includes('arrived') && !arrived && since) return `${position} ${since}`;
  if (!place || !came) return dayOfTrip(trip, question.says) || 'bado';
  const days = [
    [border, reachedBorder],
    [to, arrived],
    [position, since],
  ] as const;
  const day = days.find(([at, on]) => on && at.toLowerCase() === place)?.[1];
  return day ?? 'bado haijafika huko';
}

export const isAtBorder = ({ stage, position }: Trip) => /^border/i.test(stage) || isBorderText(position) !== undefined;

/** Where it is, or where it comes from and goes to; trucks are only where they are. */
export function placesOf(trip: Trip, says: AskedRecords['says']): readonly string[] {
  const { position, from, to, border } = trip;
  if (says.includes('passed')) return townsPassed({ from, to, position });
  if (says.includes('crossed')) return withCountries([border]);
  // "Hayajafika Kigali" go there.
  if (says.includes('notArrived')) return withCountries([to]);
  // "Mzigo wa Bujumbura upo border gani?"
  const asksBorder = says.includes('atBorder') && says.includes('which');
  const isThere = !asksBorder && ['trucks', 'drivers', 'arrived', 'where'].some((word) => says.includes(word));
  const places = withCountries(isThere ? [position] : [position, from, to]);
  return isAtBorder(trip) ? [...places, ANY_BORDER] : places;
}

/** "Tunduma (Border, tangu 2026-10-17)" */
const placeOf = ({ position, stage, since }: Trip) =>
  since ? `${position} (${stage}, tangu ${since})` : joinFilled([position, stage], ', ');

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

/** "Safari za Kopa Ridge" in a long list: where each truck is, or when it went. */
export function briefOfTrip(trip: Trip, says: AskedRecords['says']): string {
  const { truck, customer, from, to, position, began, posted, driver, driverPhone } = trip;
  return joinFilled(
    [
      `${truck || 'Lori'} · ${customer || '—'} · ${from || '—'} → ${to || '—'}`,
      isCompletedRoute(trip) ? began : position,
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
  const days = isOfDays ? [loaded && `ilipakia ${loaded}`, departed, crossed, arrived] : [];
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
