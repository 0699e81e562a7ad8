import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { cutText } from '@/core/text/cutText';
import { readIsoDay } from '@/core/time/readIsoDay';
import { trackingStayHeadline } from '@/records/tracking/gpsStay';
import {
  readRouteRowDateRange,
  readTrackingCurrentLocationDefault,
  readTrackingCustomerName,
  readTrackingRouteStageName,
  readTrackingRouteTypeRaw,
} from '@/records/tracking/trackingFacts';
import { trackingSummaryPaths } from '@/records/tracking/trackingSummary';
import { formatTripRouteDurationLabel } from '@/records/trips/tripDuration';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { Row } from '@/resource-list/contract/row';

import { createFactLineFormatter } from './endpointRules';

const TRIP_NAME = fieldList('trip_number', 'trip_name', 'trip_code', 'name');
const TRIP_DATE = fieldList('trip_date', 'date', 'created_at');
const TRIP_NUMBER = fieldList('trip.trip_number', 'trip_number', 'trip_no', ...trackingSummaryPaths('trip_no'));
const TRIP_DESCRIPTION = fieldList('description', 'trip_name', 'name');
const DRIVER = fieldList('driver_first_name', 'driver_middle_name', 'driver_last_name');

export function tripRowTitle(row: Row, primaryKey: string): string {
  const name = firstFilledText(row, TRIP_NAME) || fieldText(row[primaryKey]);
  return name || joinFilled(['Trip', readTruckNumber(row) || firstFilledText(row, TRIP_DATE)], ' - ');
}

export const tripSubtitle = createFactLineFormatter(
  ' · ',
  ['', (row) => cutText(firstFilledText(row, TRIP_DESCRIPTION), 100)],
  ['', ({ start_date, end_date }) => days(fieldText(start_date).slice(0, 10), fieldText(end_date).slice(0, 10))],
  ['', (row) => formatTripRouteDurationLabel(row, 'trip')],
  ['', ['status', 'trip_status']],
  ['Driver: ', (row) => joinFilled(fieldTexts(row, DRIVER), ' ')],
);

function days(start: string, end: string): string {
  return joinFilled([start, end], ' → ');
}

/** The trip number, with the truck on the next line. */
export function routeTitle(row: Row): string {
  const trip = firstFilledText(row, TRIP_NUMBER);
  return joinFilled([trip && `Trip ${trip}`, readTruckNumber(row)], '\n') || 'Route';
}

/** How long the truck has been standing, or else the last place that staff entered. */
function readCurrentPlace(row: Row): string {
  return trackingStayHeadline(row) || readTrackingCurrentLocationDefault(row);
}

export const routeSubtitle = createFactLineFormatter(
  ' · ',
  ['', ['route_name', 'route_number', ...trackingSummaryPaths('route')]],
  ['Customer: ', readTrackingCustomerName],
  ['Stage: ', readTrackingRouteStageName],
  ['Current location: ', readCurrentPlace],
  ['Last tracking: ', ({ tracking_date }) => readIsoDay(tracking_date)],
  [
    '',
    (row) => {
      const { start, end } = readRouteRowDateRange(row);
      return days(start, end);
    },
  ],
  ['', (row) => formatTripRouteDurationLabel(row, 'route')],
  ['Status: ', ['status']],
);

export const routeMeta = createFactLineFormatter(
  ' | ',
  ['Truck: ', readTruckNumber],
  ['Customer: ', readTrackingCustomerName],
  ['Stage: ', readTrackingRouteStageName],
  ['Current location: ', readCurrentPlace],
  ['Type: ', readTrackingRouteTypeRaw],
);

/** The reference and stage of a tracking summary, or else its start and destination. */
export function trackingSummaryTitle(row: Row): string {
  const slug = fieldText(row.slug);
  return joinFilled([slug && `Summary ${slug}`, fieldText(row.stage)], ' · ') || fromTo(row);
}

export const trackingSummarySubtitle = createFactLineFormatter(
  ' · ',
  ['', fromTo],
  ['', ['position']],
  ['', ['notes']],
);
export const trackingSummaryMeta = createFactLineFormatter(' · ', ['Ref: ', ['slug']], ['Stage: ', ['stage']]);

function fromTo({ from, to }: Row): string {
  return days(fieldText(from), fieldText(to));
}
