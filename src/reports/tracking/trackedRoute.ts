import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import {
  fieldList,
  firstFilledText,
  firstPresentText,
  joinFilled,
  nestedRecord,
  prefixFields,
} from '@/core/json/recordFields';
import { readIsoDay } from '@/core/time/readIsoDay';
import { readRouteStatus } from '@/records/routes/routeRows';
import { trackingSummaryRecord } from '@/records/tracking/trackingSummary';
import { trackingStatusLabel } from '@/records/trips/tripStatus';
import { exportStageStamp } from './stageStamp';

/** A truck on its route, as shown in the tracking report. Unknown details are empty. */
export interface TrackedRoute {
  readonly routeType: string;
  readonly tripNumber: string;
  readonly invoiceNumber: string;
  readonly route: string;
  readonly truck: string;
  readonly trailer: string;
  readonly driver: string;
  readonly driverPhone: string;
  readonly client: string;
  readonly position: string;
  readonly status: string;
  readonly stages: Readonly<Record<StageName, TrackedRouteStage>>;
}

export interface TrackedRouteStage {
  readonly date: string;
  /** The date, with the time if it is known. */
  readonly stamp: string;
}

type StageName = 'loading' | 'loadingEnd' | 'departure' | 'arrival' | 'offloading' | 'offloadingEnd';

const PLATE = ['registration_number', 'plate_number'];

const ROUTE_TYPE = fieldList('route_type');
const TRIP_NUMBER = fieldList('trip.trip_number', 'trip_number');
const INVOICE_NUMBER = fieldList('invoice_number');
const FROM = fieldList('initial_location');
const TO = fieldList('final_location');
const TRUCK = fieldList(
  'truck_registration_number',
  ...PLATE,
  'truck_number',
  'truck_no',
  ...prefixFields('truck', PLATE),
  ...prefixFields('trip.truck', [...PLATE, 'truck_number']),
);
const TRAILER = fieldList(
  'trailer_registration_number',
  'trailer_number',
  'trailer_plate_number',
  ...prefixFields('trailer', PLATE),
  ...prefixFields('trip.truck.trailer', PLATE),
);
const CLIENT = fieldList('customer.customer_name', 'customer_name');
const PLACE = fieldList('position', 'description');
const STAGE_NAME = fieldList('stage', 'name');

/** The server spells departure "depature", and users type the names of stages by hand. */
const LOADING = /^(?!.*off).*load/;
const DEPARTURE = /depart|depat/;
const ARRIVAL = /arriv/;
const OFFLOADING = /off.*load|load.*off/;

export function readTrackedRoute(row: JsonRecord): TrackedRoute {
  const summary = trackingSummaryRecord(row) ?? {};
  // An empty text in the summary means that there is no value, so the fallback isn't used.
  const fact = (name: string, otherwise: string) => {
    const value = summary[name] ?? null;
    return value === null ? otherwise : fieldText(value);
  };
  const stage = (key: string, name: RegExp, edge: 'started_at' | 'completed_at'): TrackedRouteStage => {
    const date = fieldText(summary[`${key}_date`]) || listedStageDay(row, name, edge);
    return { date, stamp: exportStageStamp(summary[`${key}_when`], date) };
  };
  return {
    routeType: fact('route_type', firstFilledText(row, ROUTE_TYPE)),
    tripNumber: fact('trip_no', firstFilledText(row, TRIP_NUMBER)),
    invoiceNumber: fact('invoice_number', firstFilledText(row, INVOICE_NUMBER)),
    route: fieldText(summary.route) || joinFilled([firstFilledText(row, FROM), firstFilledText(row, TO)], ' - '),
    truck: fact('truck_no', firstFilledText(row, TRUCK)),
    trailer: fact('trailer_no', firstFilledText(row, TRAILER)),
    driver: fieldText(summary.driver_name),
    driverPhone: stringifyTrackingPhone(summary.driver_phone),
    client: fact('client_name', firstFilledText(row, CLIENT)),
    position: fact('current_location', postedPosition(row)),
    status: trackingStatusLabel(readRouteStatus(row)),
    stages: {
      loading: stage('loading', LOADING, 'started_at'),
      loadingEnd: stage('loading_end', LOADING, 'completed_at'),
      departure: stage('depature', DEPARTURE, 'started_at'),
      arrival: stage('arrive', ARRIVAL, 'started_at'),
      offloading: stage('offloading', OFFLOADING, 'started_at'),
      offloadingEnd: stage('offloading_end', OFFLOADING, 'completed_at'),
    },
  };
}

function listedStageDay(row: JsonRecord, name: RegExp, edge: 'started_at' | 'completed_at'): string {
  const stage = readRecords(row.stages).find((entry) => name.test(firstPresentText(entry, STAGE_NAME).toLowerCase()));
  return readIsoDay(stage?.[edge]);
}

function postedPosition(row: JsonRecord): string {
  return (
    firstPresentText(nestedRecord(row, 'currentPosition'), PLACE) ||
    firstPresentText(nestedRecord(row, 'current_position'), PLACE)
  );
}

/** Reads phone numbers that the server sends as a text, as a list, or as a list in JSON. */
export function stringifyTrackingPhone(value: unknown): string {
  if (Array.isArray(value)) return joinFilled(value.map(phonePart), ', ');
  const text = fieldText(value);
  if (text.startsWith('[')) {
    try {
      const parts: unknown = JSON.parse(text);
      if (Array.isArray(parts)) return stringifyTrackingPhone(parts);
    } catch {
      // It isn't JSON, so it is read as ordinary text.
    }
  }
  return text.replace(/^[,\s]+/, '');
}

function phonePart(value: unknown): string {
  const text = fieldText(value);
  return text.toLowerCase() === 'null' ? '' : text;
}
