import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import type { ReportRow } from '@/reports/writers/reportModel';

const UNKNOWN = '—';

export interface FleetKmRow {
  readonly id: string;
  readonly plate: string;
  readonly registrationName: string;
  readonly unitName: string;
  readonly dailyKm: number;
  readonly place: string;
  readonly gpsStatus: string;
  readonly routeType: 'going' | 'return' | null;
  readonly routeTypeLabel: string;
  readonly customerName: string;
  readonly routeLabel: string;
}

export interface DailyKmReport {
  readonly rows: readonly FleetKmRow[];
  /** YYYY-MM-DD. */
  readonly date: string;
  readonly source: string;
}

const SOURCES: ReadonlyMap<string, string> = new Map([
  ['snapshot', 'Saved end-of-day snapshot'],
  ['wialon', 'Live from GPS'],
  ['mock', 'Demo data'],
]);

export function readDailyKmReport(reply: JsonRecord, date: string): DailyKmReport {
  const source = fieldText(reply.source);
  return {
    rows: readRecords(reply.rows).map(normalizeFleetKmRow),
    date: fieldText(reply.report_date) || date,
    source: SOURCES.get(source) ?? source,
  };
}

export function normalizeFleetKmRow(raw: JsonRecord): FleetKmRow {
  const text = (value: unknown) => fieldText(value) || UNKNOWN;
  const sentType = fieldText(raw.route_type).toLowerCase();
  const routeType = sentType === 'going' || sentType === 'return' ? sentType : null;
  const typeWord = routeType && (routeType === 'going' ? 'Going' : 'Return');
  return {
    id: fieldText(raw.truck_id) || fieldText(raw.wialon_unit_id) || fieldText(raw.plate),
    plate: text(raw.plate),
    registrationName: text(raw.registration_name),
    unitName: text(raw.wialon_unit_name),
    dailyKm: numberOr0(raw.daily_km),
    place: text(raw.location_label),
    gpsStatus: text(raw.gps_status),
    routeType,
    routeTypeLabel: fieldText(raw.route_type_label) || typeWord || UNKNOWN,
    customerName: text(raw.customer_name),
    routeLabel: text(raw.route_label),
  };
}

function numberOr0(value: unknown): number {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
}

/** Replaces the dash for unknown facts with an empty text. */
export function known(text: string): string {
  return text === UNKNOWN ? '' : text;
}

export function filterDailyKmRows(
  rows: readonly FleetKmRow[],
  customer: string,
  search: string,
): readonly FleetKmRow[] {
  const [owner, wanted] = [customer.trim().toLowerCase(), search.trim().toLowerCase()];
  return rows.filter((row) => {
    const { plate, registrationName, unitName, place, customerName, routeTypeLabel, routeLabel } = row;
    const texts = [plate, registrationName, unitName, place, customerName, routeTypeLabel, routeLabel];
    return (
      (owner === '' || known(customerName).toLowerCase() === owner) && texts.join(' ').toLowerCase().includes(wanted)
    );
  });
}

export function sumDailyKm(rows: readonly FleetKmRow[]): number {
  return rows.reduce((sum, { dailyKm }) => sum + dailyKm, 0);
}

/** For example "12.3" for 12.34. */
export function formatKm(km: number): string {
  return String(Math.round(km * 10) / 10);
}

const HEADER = ['Plate', 'Customer', 'Route', 'Type', 'Daily km', 'Location', 'GPS'];

export function buildDailyKmSheet(rows: readonly FleetKmRow[], customer: string, date: string): readonly ReportRow[] {
  return [
    ['Daily km', customer],
    ['Date', date],
    ['Customer', customer],
    ['Trucks', rows.length],
    [],
    HEADER,
    ...rows.map((row) => [
      row.plate,
      row.customerName,
      row.routeLabel,
      row.routeTypeLabel,
      row.dailyKm,
      row.place,
      row.gpsStatus,
    ]),
  ];
}

/** Replaces characters that aren't allowed in file names. */
export function dailyKmFileBase(customer: string, date: string): string {
  return `daily-km-${customer.replace(/\s+/g, '_').replace(/[/\\:*?"<>|]/g, '_')}-${date}`;
}
