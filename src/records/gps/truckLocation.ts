/*
 * Gathers what is known of a truck's whereabouts and writes it as a plain text message.
 * `buildTruckLocationSnapshot` reads the posted position from a route row and the GPS position
 * from a live vehicle, either of which may be absent. `formatTruckLocationMessage` works from that
 * snapshot alone, so all reading and the clock stay in the first step. Empty texts stand for
 * missing values in between, and the message decides which lines they cost.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  type FieldList,
  fieldList,
  firstFilledText,
  firstPresentText,
  joinFilled,
  nestedRecord,
} from '@/core/json/recordFields';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '../routes/routeRows';
import { trackingSummaryRecord } from '../tracking/trackingSummary';
import { formatWialonOnlineOfflineSuffix } from './liveLabels';
import { formatGpsPairFromLiveVehicle, formatLiveLocationFromVehicle } from './liveLocation';
import type { LiveVehicle } from './liveVehicle';

/** Where a truck is: the position that staff last posted, and its GPS position. Texts may be empty. */
export interface TruckLocationSnapshot {
  readonly displayPlate: string;
  readonly postedText: string;
  /** YYYY-MM-DD. */
  readonly postedDate: string;
  /**
   * Empty only without a route row; with one, missing parts are dashes.
   */
  readonly routeContext: string;
  readonly liveLabel: string;
  readonly liveCoords: string;
  readonly liveStatus: string;
}

export interface TruckLocationSources {
  readonly displayPlate: string;
  readonly routeRow?: JsonRecord | null;
  readonly liveVehicle?: LiveVehicle | null;
  readonly nowMs?: number;
}

/**
 * The order in these lists is the order of preference: a stage is used only when there is no
 * current location.
 */
const SUMMARY_PLACE = fieldList('current_location', 'active_stage');
const POSITION_PLACE = fieldList('position', 'description', 'name');
const POSITION_DATE = fieldList('position_date', 'updated_at');
const ROUTE_DATE = fieldList('tracking_date', 'updated_at');

export const readTruckPlateFromRouteRow = readTruckFromDashboardRoute;

/**
 * Each source is asked only if the one before gave an empty text: the position name on the row,
 * then the tracking summary, then the nested position.
 */
export function readPostedPositionFromRoute(route: JsonRecord): string {
  return (
    fieldText(route.current_position_name) ||
    firstFilledText(trackingSummaryRecord(route), SUMMARY_PLACE) ||
    readPositionRecord(route, POSITION_PLACE)
  );
}

export function readPostedPositionDateFromRoute(route: JsonRecord): string {
  // Cuts the text instead of parsing it, so "2026-09-04T08:00:00Z" gives "2026-09-04" in any time
  // zone. The position's own date goes before the dates of the route.
  return (readPositionRecord(route, POSITION_DATE) || firstPresentText(route, ROUTE_DATE)).slice(0, 10);
}

/**
 * The position may be nested under either spelling of the key; the second is read only if the
 * first yields nothing.
 */
function readPositionRecord(route: JsonRecord, fields: FieldList): string {
  return (
    firstPresentText(nestedRecord(route, 'currentPosition'), fields) ||
    firstPresentText(nestedRecord(route, 'current_position'), fields)
  );
}

/** Such as "GOING · Beta Freight · Dar es Salaam → Lusaka". */
export function formatRouteContextLine(route: JsonRecord): string {
  const places = joinFilled([fieldText(route.initial_location), fieldText(route.final_location)], ' → ');
  // All three places in the line are kept, with a dash for an empty one, so a missing customer
  // can't be mistaken for the route: "GOING · — · Dar es Salaam → Lusaka".
  return [fieldText(route.route_type).toUpperCase(), readCustomerFromDashboardRoute(route), places]
    .map((part) => part || '—')
    .join(' · ');
}

export function buildTruckLocationSnapshot(sources: TruckLocationSources): TruckLocationSnapshot {
  const { displayPlate, routeRow, liveVehicle, nowMs = Date.now() } = sources;
  return {
    displayPlate,
    postedText: routeRow ? readPostedPositionFromRoute(routeRow) : '',
    postedDate: routeRow ? readPostedPositionDateFromRoute(routeRow) : '',
    routeContext: routeRow ? formatRouteContextLine(routeRow) : '',
    liveLabel: formatLiveLocationFromVehicle(liveVehicle),
    liveCoords: formatGpsPairFromLiveVehicle(liveVehicle),
    liveStatus: liveVehicle ? formatWialonOnlineOfflineSuffix(liveVehicle, nowMs) : '',
  };
}

/**
 * Keeps both headings whatever is missing, because each helper returns at least one line.
 */
export function formatTruckLocationMessage(snapshot: TruckLocationSnapshot): string {
  return [
    `Lori ${snapshot.displayPlate}`,
    '',
    'Posted (last posted):',
    ...postedLines(snapshot),
    '',
    'Live GPS:',
    ...liveLines(snapshot),
  ].join('\n');
}

function postedLines({ postedText, postedDate, routeContext }: TruckLocationSnapshot): readonly string[] {
  // Without a posted place the date and the route are left out too, even if the snapshot has them.
  if (!postedText) return ['• Hakuna posted position kwenye mfumo.'];
  const posted = `• ${joinFilled([postedText, postedDate], ' · ')}`;
  return routeContext ? [posted, `• Route: ${routeContext}`] : [posted];
}

function liveLines({ liveLabel, liveCoords, liveStatus }: TruckLocationSnapshot): readonly string[] {
  // The status alone isn't enough: "Offline · 1h ago" would say nothing about where the truck is.
  if (!liveLabel && !liveCoords) return ['• Hakuna GPS live kwa sasa.'];
  // The comparison gives `false` when the label repeats the coordinates, and the filter drops that
  // along with empty texts.
  return [liveLabel, liveCoords !== liveLabel && liveCoords, liveStatus].filter(Boolean).map((line) => `• ${line}`);
}
