/*
 * Writes the facts of a route as short labelled lines, in one selection for the summary and
 * another for the card. Both start from the route's summary record and give no lines without it. A
 * missing fact becomes an empty text on the way, and the final `filter(Boolean)` removes it, so
 * the helpers may return empty texts freely. The order in the arrays is the order on the screen.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readGpsStay, trackingStayHeadline } from '@/records/tracking/gpsStay';
import { readTrackingRouteStageName, trackingStageFact } from '@/records/tracking/trackingFacts';
import { trackingIdleDays, trackingSummaryRecord } from '@/records/tracking/trackingSummary';
import { readPhoneNumbers } from '@/records/users/readPhoneNumbers';

/**
 * Label and start of the field name. "depature" is how the server spells its fields, as in
 * `depature_date`; with the correct spelling, the departure would go missing.
 */
const STAGES = [
  ['Loading', 'loading'],
  ['Departure', 'depature'],
  ['Arrive', 'arrive'],
  ['Offloading', 'offloading'],
] as const;
const CLIENT = fieldList('client_name', 'customer_name');

/** The server's summary of a route, line by line. */
export function trackingSummaryLines(row: JsonRecord): readonly string[] {
  const summary = trackingSummaryRecord(row);
  if (!summary) return [];
  const line = (label: string, name: string) => labelled(label, fieldText(summary[name]));
  // Anything but an array counts as no borders, and then the line is left out.
  const borders = Array.isArray(summary.borders) ? summary.borders.length : 0;
  return [
    line('Route', 'route'),
    line('Trip no', 'trip_no'),
    line('Invoice', 'invoice_number'),
    ...stageLines(summary, 'Arrive'),
    line('Current location', 'current_location'),
    ...stayLines(summary),
    borders > 0 ? `Border crossings recorded: ${borders}` : '',
  ].filter(Boolean);
}

function stayLines(summary: JsonRecord): readonly string[] {
  const line = fieldText(summary.gps_stay_line);
  const status = fieldText(summary.gps_stay_status);
  // A stopped truck has just its own line. An offline one also gets the last confirmed stop, but
  // only if there is a line to put before it. Other statuses show nothing.
  if (status === 'stopped') return [line];
  return status === 'offline' && line ? [line, labelled('Last confirmed stop', summary.gps_stay_last_confirmed)] : [];
}

export function trackingCardFactLines(row: JsonRecord, isCompact = false): readonly string[] {
  const summary = trackingSummaryRecord(row);
  if (!summary) return [];
  const days = trackingIdleDays(row);
  // The compact card leaves out the phone, the invoice and the stage times. It keeps the idle days
  // and the lines about the stay.
  const details = isCompact
    ? []
    : [
        recorded('Driver phone', readPhoneNumbers(summary.driver_phone)[0]),
        recorded('Invoice', summary.invoice_number),
        ...stageLines(summary, 'Arrival'),
      ];
  return [
    ...stayHeadlines(row),
    recorded('Driver', summary.driver_name),
    recorded('Customer', firstFilledText(summary, CLIENT)),
    recorded('Stage', readTrackingRouteStageName(row)),
    ...details,
    days > 0 ? `Idle: ${days} ${days === 1 ? 'day' : 'days'}` : '',
  ].filter(Boolean);
}

function stayHeadlines(row: JsonRecord): readonly string[] {
  const { status, lastConfirmed } = readGpsStay(row);
  const headline = trackingStayHeadline(row);
  // Unlike `stayLines`, this shows the headline for any status; only the last confirmed stop is
  // limited to offline trucks.
  return headline && status === 'offline' ? [headline, labelled('Last confirmed stop', lastConfirmed)] : [headline];
}

function stageLines(summary: JsonRecord, arrival: string): readonly string[] {
  // The label "Arrive" doubles as the mark for the entry whose wording the caller chooses:
  // "Arrive" in the summary, "Arrival" on the card.
  return STAGES.map(([label, field]) =>
    recorded(label === 'Arrive' ? arrival : label, trackingStageFact(summary, `${field}_when`, `${field}_date`)),
  );
}

function labelled(label: string, value: unknown): string {
  const text = fieldText(value);
  // An empty value gives an empty text instead of a bare label such as "Invoice: ".
  return text && `${label}: ${text}`;
}

/** The server writes "N/A" or a dash if nobody has recorded a fact. */
function recorded(label: string, value: unknown): string {
  return ['N/A', '—'].includes(fieldText(value)) ? '' : labelled(label, value);
}
