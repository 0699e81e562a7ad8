import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { csvCell } from '@/reports/writers/csv';
import { type TrackingStageEvent, totalRouteDaysLabel, trackingStageEvents } from './stageEvents';
import { readTrackedRoute } from './trackedRoute';

export const TRACKING_STAGE_CSV_HEADERS = [
  'S/N',
  'TRIP NUMBER',
  'TRUCK NUMBER',
  'TRAILER NUMBER',
  'DRIVER',
  'DRIVER PHONE',
  'CLIENT',
  'ROUTE',
  'CURRENT POSITION',
  'TOTAL ROUTE DAYS',
  'LOADING START',
  'IDLE AFTER LOADING START',
  'LOADING END',
  'IDLE AFTER LOADING END',
  'DEPARTURE',
  'IDLE AFTER DEPARTURE',
  'BORDER',
  'BORDER ARRIVE',
  'IDLE AFTER BORDER ARRIVE',
  'BORDER DEPART',
  'IDLE AFTER BORDER DEPART',
  'ARRIVE',
  'IDLE AFTER ARRIVE',
  'OFFLOADING START',
  'IDLE AFTER OFFLOADING START',
  'OFFLOADING END',
  'IDLE AFTER OFFLOADING END',
  'STATUS',
] as const;

/** A header, and one row for each truck's route. */
export function buildTrackingStageSheetRows(rows: readonly JsonRecord[]): readonly (readonly string[])[] {
  const lines = rows.length > 0 ? rows.map(stageSheetRow) : [noRoutesRow()];
  return [[...TRACKING_STAGE_CSV_HEADERS], ...lines];
}

export function buildTrackingSummaryCsvContent(rows: readonly JsonRecord[]): string {
  return buildTrackingStageSheetRows(rows)
    .map((row) => row.map(csvCell).join(','))
    .join('\n');
}

function noRoutesRow(): readonly string[] {
  return TRACKING_STAGE_CSV_HEADERS.map((_, column) => ['—', 'No routes match the current filters.'][column] ?? '');
}

function stageSheetRow(row: JsonRecord, index: number): readonly string[] {
  const route = readTrackedRoute(row);
  const events = trackingStageEvents(row, route);
  const known = (text: string) => (text === '—' ? '' : text);
  const stage = (name: string) => {
    const event = events.find((candidate) => candidate.stage === name && !candidate.border);
    return [known(event?.date ?? ''), known(event?.idle ?? '')];
  };
  const arrivals = borderEvents(events, 'arrive');
  const departures = borderEvents(events, 'depart');
  const list = (texts: readonly string[]) => joinFilled(texts.map(known), ' | ');
  return [
    String(index + 1),
    route.tripNumber,
    route.truck,
    route.trailer,
    route.driver,
    route.driverPhone,
    route.client,
    route.route,
    route.position,
    totalRouteDaysLabel(events, { offloadingEnd: route.stages.offloadingEnd.stamp }),
    ...stage('Loading start'),
    ...stage('Loading end'),
    ...stage('Departure'),
    list(arrivals.map(({ border }) => border?.name ?? '')),
    list(arrivals.map(({ date }) => date)),
    list(arrivals.map(({ idle }) => idle)),
    list(departures.map(({ date }) => date)),
    list(departures.map(({ idle }) => idle)),
    ...stage('Arrive'),
    ...stage('Offloading start'),
    ...stage('Offloading end'),
    route.status,
  ];
}

/** The borders with a date on this side. If no border has one, all borders. */
function borderEvents(events: readonly TrackingStageEvent[], side: 'arrive' | 'depart'): readonly TrackingStageEvent[] {
  const passages = events.filter(({ border }) => border?.side === side);
  const dated = passages.filter(({ date }) => date !== '—');
  return dated.length > 0 ? dated : passages;
}
