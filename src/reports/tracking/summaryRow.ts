import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { readIsoDay } from '@/core/time/readIsoDay';
import { trackingSummaryRecord } from '@/records/tracking/trackingSummary';
import { formatBorderTimes } from './borderTimes';
import { daysBetween } from './stageStamp';
import { readTrackedRoute } from './trackedRoute';

/** Other programs read these files by their column names, so even the misspelled names must stay. */
export const TRACKING_SUMMARY_CSV_HEADERS = [
  'S/N',
  'ROUTE TYPE',
  'TRIP NUMBER',
  'INVOICE NUMBER',
  'ROUTE',
  'TRUCK NUMBER',
  'TRAILER NUMBER',
  'DRIVER',
  'DRIVER PHONE',
  'CLIENT',
  'CURRENT POSITION',
  'LOADING DATE',
  'LOADING END DATE',
  'DEPATURE DATE',
  'IDDLE TIME DEPART(Days)',
  'BORDER DATES',
  'ARRIVE DATE',
  'OFFLOADING DATE',
  'OFFLOADING END DATE',
  'IDDLE TIME AT OFFLOADING(Days)',
  'TOTAL ROUTE DAYS',
  'ALL STAGE DATES',
  'STATUS',
] as const;

const STAGE = fieldList('stage', 'name');
const SIDE = fieldList('side', 'place');
const MINUTE_MS = 60_000;

export function buildTrackingSummaryCsvRow(row: JsonRecord, index: number): readonly string[] {
  const route = readTrackedRoute(row);
  const { loading, loadingEnd, departure, arrival, offloading, offloadingEnd } = route.stages;
  return [
    String(index + 1),
    route.routeType,
    route.tripNumber,
    route.invoiceNumber || 'N/A',
    route.route,
    route.truck,
    route.trailer,
    route.driver,
    route.driverPhone,
    route.client,
    route.position,
    loading.stamp,
    loadingEnd.stamp,
    departure.stamp,
    daysBetween(loading.date, departure.date),
    borderDatesText(row),
    arrival.stamp,
    offloading.stamp,
    offloadingEnd.stamp,
    daysBetween(arrival.date, offloading.date),
    daysBetween(loading.date, offloadingEnd.date),
    allStageDatesText(row),
    route.status,
  ];
}

function borderDatesText(row: JsonRecord): string {
  const summary = trackingSummaryRecord(row);
  const borders = [summary, ...readRecords(row.stages)].flatMap((place) => formatBorderTimes(place?.borders));
  return fieldText(summary?.border_dates) || [...new Set(borders)].join('; ');
}

function allStageDatesText(row: JsonRecord): string {
  const timeline = readRecords(row.stage_timeline);
  const texts = timeline.length > 0 ? timeline.map(timelineText) : readRecords(row.stages).map(stageText);
  return fieldText(trackingSummaryRecord(row)?.stage_dates) || joinFilled(texts, ' | ');
}

function timelineText(event: JsonRecord): string {
  const { stage, arrival, departure, source } = event;
  const texts = [fieldText(stage), firstPresentText(event, SIDE), fieldText(arrival), fieldText(departure)];
  return joinFilled([...texts, durationText(event), fieldText(source)], ' · ');
}

function durationText({ duration_confirmed_ms, duration_unverified_ms }: JsonRecord): string {
  const [confirmed = 0, unverified = 0] = [duration_confirmed_ms, duration_unverified_ms].map((duration) =>
    Math.round(amountOrZero(duration) / MINUTE_MS),
  );
  if (confirmed <= 0 && unverified <= 0) return '';
  return `${confirmed}m confirmed${unverified > 0 ? ` + ${unverified}m unverified` : ''}`;
}

function stageText(stage: JsonRecord): string {
  const days = new Set([readIsoDay(stage.started_at), readIsoDay(stage.completed_at)]);
  const facts = joinFilled([joinFilled([...days], ' to '), formatBorderTimes(stage.borders).join('; ')], ' ');
  return facts && `${firstPresentText(stage, STAGE) || 'Stage'} ${facts}`;
}
