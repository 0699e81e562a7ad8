/*
 * Combines what is recorded on a route with starting values read from the route itself.
 * recordingsOf gives the stored recordings or builds a first set, without storing it. trackedRoute
 * then lays the times, borders and GPS state over the route's own fields, and the timeline uses
 * the same border crossings.
 */
import { placeIn } from '../records/places';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';

/** What staff have recorded on a route since the service started. */
export interface RouteRecordings {
  /** Recorded times by their name in the tracking summary, such as "depature". */
  readonly times: Readonly<Record<string, string>>;
  readonly borders: readonly BorderCrossing[];
  readonly autoUpdate: 'on' | 'off' | 'locked';
  /** The place of the GPS tracker. Undefined if the position isn't a known place. */
  readonly place: string | undefined;
}

interface BorderCrossing {
  readonly id: string;
  readonly border_name: string;
  readonly arrive_at: string;
  /**
   * Null if no departure is known, and the timeline then marks the crossing as needing
   * confirmation.
   */
  readonly depart_at: string | null;
}

/**
 * The spelling matters: the name in lower case becomes part of the stage's id, and its first three
 * letters are compared with the route's current stage.
 */
const STAGES = ['Loading', 'Depature', 'Border', 'Arrive', 'Offloading'] as const;

/**
 * Stored recordings replace the starting values as a whole. Nothing is filled in from the route,
 * so a stored entry must also carry the borders, the state and the place.
 */
export function recordingsOf({ routeRecordings }: Pick<Records, 'routeRecordings'>, route: Route): RouteRecordings {
  return (
    routeRecordings.get(route.id) ?? {
      times: {},
      borders: seededBorders(route),
      autoUpdate: seededState(route),
      place: placeIn(route.tracking_summary.current_location) ?? placeIn(route.initial_location),
    }
  );
}

function seededState({ trip_number }: Route): RouteRecordings['autoUpdate'] {
  // The remainder picks the state: trip 8 gives "on", trip 6 "off" and trip 7 "locked". A trip
  // number that isn't numeric gives NaN, finds no entry and falls back to "on".
  return (['on', 'on', 'off', 'locked'] as const)[Number(trip_number) % 4] ?? 'on';
}

function seededBorders({ id, tracking_summary: { border_dates } }: Route): readonly BorderCrossing[] {
  // Reads a text such as "Tunduma arrive 2026-02-03 depart 2026-02-05". The name may contain
  // spaces, but the times may not. The depart part is optional, and a text in another form gives
  // no crossings.
  const [, name, arrived, departed] = /^(.+) arrive (\S+)(?: depart (\S+))?$/.exec(border_dates ?? '') ?? [];
  if (!name || !arrived) return [];
  return [{ id: `${id}.border.1`, border_name: name, arrive_at: arrived, depart_at: departed ?? null }];
}

/** A route for the tracking report, with its stages, border crossings and GPS status. */
export function trackedRoute(records: Records, route: Route) {
  const { times, borders, autoUpdate } = recordingsOf(records, route);
  const { id, current_stage, tracking_summary: summary, driver_name, driver_phone_number } = route;
  // Spreading false adds nothing, so only the Border stage gets a borders field.
  const stages = STAGES.map((stage) => ({
    id: `${id}.${stage.toLowerCase()}`,
    stage,
    ...(stage === 'Border' && { borders }),
  }));
  // A time recorded as "depature" becomes "depature_date". It is spread after the summary below,
  // so it replaces the route's own value under that key.
  const recorded = Object.fromEntries(Object.entries(times).map(([field, at]) => [`${field}_date`, at]));
  // The route comes first so that the fields after it win, above all tracking_summary. Comparing
  // three letters lets a current stage of "Arrived" find "Arrive", and a stage without a match
  // gives a null id.
  return {
    ...route,
    stages,
    active_stage: {
      id: stages.find(({ stage }) => stage.slice(0, 3) === current_stage.slice(0, 3))?.id ?? null,
      stage: current_stage,
      source: autoUpdate === 'on' ? 'GPS_AUTO' : 'STAFF_CONFIRMED',
      updated_at: route.tracking_date && `${route.tracking_date} 05:40:00`,
    },
    gps_auto_status: autoUpdate,
    gps_auto_lock_reason: autoUpdate === 'locked' ? 'Stage corrected by the office' : null,
    stage_timeline: timelineOf(route, borders),
    tracking_summary: {
      ...summary,
      ...recorded,
      trip_no: route.trip_number,
      truck_no: route.truck_registration_number,
      trailer_no: route.trailer_registration_number,
      client_name: route.customer_name,
      invoice_number: route.invoice_number ?? 'N/A',
      borders,
      driver_contacts: driver_phone_number && contactsOf(driver_phone_number, driver_name !== null),
    },
  };
}

/**
 * Puts loading first, if it has a date, and then the border crossings in their given order. A
 * route with neither has an empty timeline.
 */
function timelineOf({ tracking_summary: summary, initial_location }: Route, borders: readonly BorderCrossing[]) {
  // Default values for each event. They are spread first, so that an event can replace the source,
  // the side or the confirmation flag.
  const event = { side: '', duration_unverified_ms: 0, source: 'GPS_AUTO', needs_confirmation: false };
  return [
    ...(summary.loading_date
      ? [
          {
            ...event,
            stage: 'Loading',
            place: initial_location,
            arrival: summary.loading_date,
            departure: summary.depature_date,
            duration_confirmed_ms: 5_580_000,
            source: 'STAFF_CONFIRMED',
          },
        ]
      : []),
    ...borders.map(({ border_name, arrive_at, depart_at }) => ({
      ...event,
      stage: 'Border',
      place: border_name,
      side: `${border_name}, Tanzanian side`,
      arrival: arrive_at,
      departure: depart_at,
      duration_confirmed_ms: 0,
      duration_unverified_ms: 1_800_000,
      needs_confirmation: depart_at === null,
    })),
  ];
}

function contactsOf(phone: string, usesWhatsApp: boolean) {
  return { contacts: [{ e164: phone, label: 'Mobile', isPrimaryCall: true, usesWhatsApp, isPreferredWhatsApp: true }] };
}
