import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import type { DriverText } from '@/core/language/driverTexts';
import { readIsoDay } from '@/core/time/readIsoDay';
import { moneyTzs, requestStatusLabel } from '@/records/requests/requestLabels';
import type { RequestSummarySource } from '@/records/requests/requestSummary';

import { isRequestRefused } from './mileageSnapshot';

export interface WaitLocation {
  readonly id: string;
  readonly name: string;
  readonly isReady: boolean;
  /** Null if the office hasn't set a rate. */
  readonly dailyRate: number | null;
  readonly countRule: string;
}

interface WaitAssignment {
  readonly id: string;
  readonly locationId: string;
  readonly locationName: string;
  readonly truckPlate: string;
}

export interface WaitRequest {
  readonly id: string;
  readonly location: string;
  readonly from: string;
  readonly to: string;
  readonly days: string;
  readonly status: string;
  readonly needsReview: boolean;
  readonly account: string;
  /** The server's record. Its amounts are shown and exported unchanged. */
  readonly source: JsonRecord;
}

/** The places where a driver can be paid for waiting to load, and the driver's requests. */
export interface DriverLoadingWaitSnapshot {
  readonly locations: readonly WaitLocation[];
  readonly assignments: readonly WaitAssignment[];
  readonly requests: readonly WaitRequest[];
  readonly truckPlate: string;
  readonly tripNumber: string;
}

export function readLoadingWaitSnapshot(reply: unknown): DriverLoadingWaitSnapshot {
  const snapshot = isJsonRecord(reply) ? reply : {};
  const trip = nestedRecord(snapshot, 'trip') ?? {};
  const assignments = readRecords(snapshot.assignments).map((row) => ({
    id: fieldText(row.id),
    locationId: fieldText(row.locationId),
    locationName: fieldText(row.locationName),
    truckPlate: fieldText(row.truckPlate),
  }));
  return {
    locations: readRecords(snapshot.locations).map(readLocation),
    assignments,
    requests: readRecords(snapshot.requests).map(readRequest),
    truckPlate: fieldText(trip.truckPlate) || (assignments[0]?.truckPlate ?? ''),
    tripNumber: fieldText(trip.tripNumber),
  };
}

function readLocation(row: JsonRecord): WaitLocation {
  const rate = fieldText(row.dailyRate);
  return {
    id: fieldText(row.id),
    name: fieldText(row.locationName),
    isReady: row.ready === true,
    dailyRate: rate && Number.isFinite(Number(rate)) ? Number(rate) : null,
    countRule: fieldText(row.dayCountRule),
  };
}

function readRequest(row: JsonRecord): WaitRequest {
  return {
    id: fieldText(row.id),
    location: fieldText(row.location),
    from: fieldText(row.from),
    to: fieldText(row.to),
    days: fieldText(row.days),
    status: fieldText(row.status),
    needsReview: Boolean(row.officeReview),
    account: fieldText(nestedRecord(row, 'receive_destination')?.account_masked),
    source: row,
  };
}

const DAY_MS = 86_400_000;

/** Counts both the first and the last day. 0 if a date is missing or the end is before the start. */
export function countWaitDays(from: string, to: string): number {
  if (!from || !to || from > to) return 0;
  const days = (Date.parse(`${to}T00:00:00Z`) - Date.parse(`${from}T00:00:00Z`)) / DAY_MS + 1;
  return Number.isFinite(days) ? Math.floor(days) : 0;
}

/** Which fields are missing or wrong. A place is required only if the office has set up any. */
export function findInvalidWaitFields(
  { locationId, from, to }: { readonly locationId: string; readonly from: string; readonly to: string },
  locations: readonly WaitLocation[],
) {
  return { place: !locationId && locations.length > 0, from: !from, to: !to || (from !== '' && to < from) };
}

export function formatWaitPreview(location: WaitLocation | undefined, days: number, t: DriverText): string {
  const rate = location?.dailyRate ?? null;
  const money = (amount: number | null) => (amount === null ? '—' : moneyTzs(amount));
  const total = rate !== null && days > 0 ? rate * days : null;
  return `${t('Siku', 'Days')} ${days || '—'} · ${t('Kwa siku', 'Daily rate')} ${money(rate)} · ${t('Jumla', 'Total')} ${money(total)}`;
}

/** Requests for exactly these days, including refused ones. */
export function findRequestsForDays(
  { requests }: DriverLoadingWaitSnapshot,
  from: string,
  to: string,
): readonly WaitRequest[] {
  return requests.filter((request) => readIsoDay(request.from) === from && readIsoDay(request.to) === to);
}

/** Whether any of these days was already requested, for any place: a truck waits at only one place a day. */
export function hasOverlappingWaitRequest({ requests }: DriverLoadingWaitSnapshot, from: string, to: string): boolean {
  return requests.some(
    (request) => !isRequestRefused(request) && readIsoDay(request.from) <= to && readIsoDay(request.to) >= from,
  );
}

/** For the summary that the driver can share. No payment provider has confirmed a payment here. */
export function buildLoadingWaitSummary(
  { id, status, from, source }: WaitRequest,
  driverName: string,
): RequestSummarySource {
  return {
    id,
    display_reference: id,
    requester_name: driverName,
    purpose: 'Loading waiting allowance / Posho ya kusubiri kupakia',
    truck: source.truck,
    route: source.trip,
    currency: fieldText(source.currency) || 'TZS',
    requested_amount: source.amount,
    approved_amount: source.approved_amount,
    paid_amount: source.paid_amount,
    outstanding_amount: source.remaining_amount,
    current_status_label: requestStatusLabel(status),
    status,
    created_at: from,
    receive_destination: source.receive_destination,
    money_delivered: false,
  };
}
