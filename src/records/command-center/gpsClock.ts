import { fieldText } from '@/core/json/jsonRecord';
import { businessMoment, formatBusinessTime, padTwoDigits, SHORT_MONTHS } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { normTruckPlate } from '@/records/trucks/plates';

const TIME_OF_DAY = /^\d{4}-\d\d-\d\d[ T]\d\d:\d\d/;
const OFFSET_AT_END = /[+-]\d\d:?\d\d$/;

/**
 * These functions read a time without a time zone as UTC. They differ only for unusual texts, such as other letters
 * after the time.
 */
export function parseGpsMs(value: unknown): number | null {
  if (value instanceof Date) return finite(value.getTime());
  const text = fieldText(value);
  return TIME_OF_DAY.test(text) && !namesZone(text) ? instant(`${text}Z`) : instant(text);
}

export function parseUtc(value: unknown): number | null {
  const text = fieldText(value);
  return text === '' || /z$/i.test(text) || OFFSET_AT_END.test(text) ? instant(text) : instant(`${text}Z`);
}

function parseServerTime(value: unknown): number | null {
  const text = fieldText(value);
  return text === '' || namesZone(text) ? instant(text) : instant(`${text}Z`);
}

function namesZone(text: string): boolean {
  return /z/i.test(text) || OFFSET_AT_END.test(text);
}

function instant(text: string): number | null {
  return finite(parseTime(text));
}

function finite(time: number): number | null {
  return Number.isFinite(time) ? time : null;
}

/** Such as "05 Oct 2026, 08:30", in Dar es Salaam time. Empty if the value isn't a time. */
export function formatDar(value: unknown): string {
  return darText(parseServerTime(value));
}

/** Like `formatDar`, for a GPS time. */
export function formatDarClock(value: unknown): string {
  return darText(parseGpsMs(value));
}

function darText(time: number | null): string {
  if (time === null) return '';
  const { day, month, year } = businessMoment(time);
  return `${padTwoDigits(day)} ${SHORT_MONTHS[month - 1]} ${year}, ${formatBusinessTime(time)}`;
}

interface PlateWithGps {
  readonly plate?: string;
  readonly gpsTime?: string;
}

/** The GPS time, or if it is missing, that of the same truck in `rows`. */
export function storedGpsTime(
  gpsTime: string | undefined,
  plate: string | undefined,
  rows: readonly PlateWithGps[],
): string | null {
  if (gpsTime) return gpsTime;
  const key = normTruckPlate(plate);
  return (key && rows.find((row) => normTruckPlate(row.plate) === key)?.gpsTime) || null;
}

export interface LabelledTime {
  readonly label: string;
  readonly value: string;
}

/** When a truck reached a border, or if unknown, the time of its last GPS position. */
export function borderClock(eventTime: unknown, gpsTime: unknown): LabelledTime {
  const event = formatDar(eventTime);
  if (event) return { label: 'Event time', value: `${event} Dar` };
  const gps = formatDar(gpsTime);
  if (gps) return { label: 'Last GPS update', value: `${gps} Dar` };
  return { label: 'Event time', value: 'Event time was not stored' };
}
