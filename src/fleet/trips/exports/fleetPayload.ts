import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull, amountOrZero } from '@/core/money/amounts';
import { formatWithCents } from '@/core/money/moneyText';
import { type BusinessMoment, businessMoment, padTwoDigits, SHORT_MONTHS } from '@/core/time/businessTime';
import { readTimestamp } from '@/records/rowDates';

/** The server's list of all trips that match the filters, made for exports. */
export interface FleetExportPayload {
  /** When the server created the list. */
  readonly generatedAt: string;
  /** The filters, as the server describes them. */
  readonly filters: string;
  readonly total: number;
  /** True if the list was too long for the server to send all of it. */
  readonly truncated: boolean;
  readonly finance: JsonRecord | null;
  /** One row for each route of each trip. */
  readonly rows: readonly JsonRecord[];
}

interface FleetColumn {
  readonly field: string;
  readonly title: string;
  readonly kind: 'text' | 'day' | 'moment';
  /** Column width in Excel, in characters. */
  readonly width: number;
}

export const FLEET_EXPORT_COLUMNS: readonly FleetColumn[] = [
  { field: 'tripRouteNumber', title: 'Trip / Route Number', kind: 'text', width: 16 },
  { field: 'truckRegistration', title: 'Truck Registration Number', kind: 'text', width: 18 },
  { field: 'trailerRegistration', title: 'Trailer Registration Number', kind: 'text', width: 18 },
  { field: 'driverName', title: 'Current Driver Name', kind: 'text', width: 24 },
  { field: 'driverMobile', title: 'Driver Mobile Number', kind: 'text', width: 18 },
  { field: 'routeName', title: 'Route Name', kind: 'text', width: 28 },
  { field: 'customerName', title: 'Customer Name', kind: 'text', width: 22 },
  { field: 'trackingPosition', title: 'Current Tracking Position', kind: 'text', width: 32 },
  { field: 'gpsAt', title: 'Last GPS Update', kind: 'moment', width: 20 },
  { field: 'tripStatus', title: 'Trip Status', kind: 'text', width: 14 },
  { field: 'tripStart', title: 'Trip Start Date', kind: 'day', width: 16 },
  { field: 'tripEnd', title: 'Trip End Date', kind: 'day', width: 16 },
  { field: 'duration', title: 'Days Open / Trip Duration', kind: 'text', width: 16 },
];
export const FLEET_EXPORT_HEADERS = FLEET_EXPORT_COLUMNS.map(({ title }) => title);

export const NOT_RECORDED_LABEL = 'Not recorded';
const NO_OVERHEAD = 'Monthly salary is not copied onto every trip.';
const MONEY = [
  ['Invoiced', 'invoiced'],
  ['Receipts', 'receipts'],
  ['Outstanding', 'outstanding'],
  ['Recorded expenses', 'recordedExpenses'],
  ['Paid expenses', 'paidExpenses'],
  ['Direct profit', 'directProfit'],
] as const;
/** GPS devices without a signal send dates from decades ago. Earlier years count as missing. */
const FIRST_YEAR = 1990;

export function readFleetExport(answer: JsonRecord): FleetExportPayload {
  const rows = readRecords(answer.rows);
  return {
    generatedAt: fieldText(answer.generatedAt) || new Date().toISOString(),
    filters: fieldText(answer.filters),
    total: amountOrZero(answer.total ?? rows.length),
    truncated: answer.truncated === true,
    finance: isJsonRecord(answer.finance) ? answer.finance : null,
    rows,
  };
}

export function formatFleetExportText(value: unknown): string {
  return fieldText(value) || NOT_RECORDED_LABEL;
}

/** The date and time in Tanzania; null if none was recorded. */
function darParts(value: unknown): BusinessMoment | null {
  const time = readTimestamp(value);
  const moment = time === null ? null : businessMoment(time);
  return moment && moment.year >= FIRST_YEAR ? moment : null;
}

/** For example "05 Mar 2026, 14:30", or only the date. */
export function formatFleetExportDate(value: unknown, withTime: boolean): string {
  const moment = darParts(value);
  if (!moment) return NOT_RECORDED_LABEL;
  const { year, month, day, hour, minute } = moment;
  const date = `${padTwoDigits(day)} ${SHORT_MONTHS[month - 1]} ${year}`;
  return withTime ? `${date}, ${padTwoDigits(hour)}:${padTwoDigits(minute)}` : date;
}

/** Excel stores a date as a number of days, with the time as a fraction of a day. */
export function excelSerial(value: unknown, withTime: boolean): number | null {
  const moment = darParts(value);
  if (!moment) return null;
  const { year, month, day, hour, minute } = moment;
  const time = withTime ? Date.UTC(year, month - 1, day, hour, minute) : Date.UTC(year, month - 1, day);
  return time / 86_400_000 + 25_569;
}

/** Sentences about the income, costs and profit of these trips. */
export function financeLines({ finance }: FleetExportPayload): readonly string[] {
  if (!finance) return [];
  const note = fieldText(finance.overheadNote);
  const overhead = fieldText(finance.allocatedOverhead);
  const isHidden = finance.salaryHidden === true || overhead === '';
  return [
    ...MONEY.map(([label, name]) => `${label}: ${grouped(finance[name]) || 0}`),
    ...(isHidden
      ? [note || NO_OVERHEAD]
      : [
          `Allocated overhead, split once: ${grouped(overhead)}`,
          `Full cost profit: ${grouped(finance.fullCostProfit)}`,
          ...(note ? [note] : []),
        ]),
  ];
}

/** Text that isn't a number stays as the server sent it. */
function grouped(value: unknown): string {
  const amount = amountOrNull(value);
  return amount === null ? fieldText(value) : formatWithCents(amount);
}
