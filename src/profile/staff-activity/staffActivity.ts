import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, joinFilled } from '@/core/json/recordFields';
import { compareTexts } from '@/core/text/compareTexts';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';

export interface StaffActivityDay {
  /** In the form "2026-03-21". */
  readonly date: string;
  readonly timezone: string;
  readonly totalEvents: number;
  /** Number of events for each user id. */
  readonly counts: ReadonlyMap<string, number>;
  /** Recent days with activity. The page offers them if this day has none. */
  readonly availableDates: readonly { readonly date: string; readonly total: number }[];
}

export function readActivityDay(reply: unknown, asked: string): StaffActivityDay {
  const day: JsonRecord = isJsonRecord(reply) ? reply : {};
  const users = readRecords(day.users);
  return {
    date: fieldText(day.date) || asked,
    timezone: fieldText(day.timezone) || 'Africa/Dar_es_Salaam',
    totalEvents: typeof day.total_events === 'number' ? day.total_events : eventRows(day).length,
    counts: new Map(users.map((user) => [fieldText(user.user_id), Number(user.event_count ?? 0)])),
    availableDates: readRecords(day.available_dates)
      .map(({ date, total }) => ({ date: fieldText(date), total: Number(total ?? 0) }))
      .filter(({ date }) => date),
  };
}

/** The events in an answer of the server. Some servers group them by user. */
function eventRows(day: JsonRecord): readonly JsonRecord[] {
  if (Array.isArray(day.events_flat)) return readRecords(day.events_flat);
  return readRecords(day.users).flatMap(({ events }) => readRecords(events));
}

export interface StaffActivityEvent {
  readonly id: string;
  /** Such as "POST". Empty for a sign-in. */
  readonly method: string;
  readonly time: string;
  readonly summary: string;
  readonly details: string;
  /** The kind of event and the IP address. */
  readonly origin: string;
}

export function readActivityEvents(reply: unknown): readonly StaffActivityEvent[] {
  return isJsonRecord(reply) ? eventRows(reply).map(readEvent) : [];
}

const DETAILS = fieldList('truck', 'supplier', 'expense_type', 'amount', 'narration');
const ACTIONS: Readonly<Record<string, string>> = {
  login: 'Signed in',
  logout: 'Signed out',
  api_write: 'Data change',
};

function readEvent(row: JsonRecord): StaffActivityEvent {
  const action = fieldText(row.action);
  const moment = fieldText(row.created_at).replace('T', ' ').slice(0, 19);
  return {
    id: fieldText(row.id),
    method: fieldText(row.http_method).toUpperCase(),
    time: fieldText(row.created_at_local) || moment || '—',
    summary: fieldText(row.summary_line) || fieldText(row.path),
    details: joinFilled(fieldTexts(row, DETAILS), ' · '),
    origin: joinFilled([ACTIONS[action.toLowerCase()] ?? (action || 'Activity'), fieldText(row.ip_address)], ' · '),
  };
}

export interface StaffUser {
  readonly id: string;
  readonly name: string;
  readonly phone: string;
  readonly role: string;
  readonly isActive: boolean;
}

const NAME_PARTS = fieldList('first_name', 'middle_name', 'last_name');

export function readStaffUsers(rows: readonly JsonRecord[]): readonly StaffUser[] {
  const users = rows.map((row) => ({
    id: fieldText(row.id) || fieldText(row.uuid),
    name: joinFilled(fieldTexts(row, NAME_PARTS), ' ') || 'User',
    phone: formatPhoneDisplay(row.phone_number),
    role: fieldText(row.role_name),
    isActive: (fieldText(row.status) || 'active').toLowerCase() === 'active',
  }));
  return users.filter(({ id }) => id);
}

export interface ActiveStaff extends StaffUser {
  readonly eventCount: number;
}

/** The most active employees come first. */
export function rankActiveStaff(users: readonly StaffUser[], { counts }: StaffActivityDay): readonly ActiveStaff[] {
  return users
    .map((user) => ({ ...user, eventCount: counts.get(user.id) ?? 0 }))
    .filter(({ eventCount }) => eventCount > 0)
    .sort((one, other) => other.eventCount - one.eventCount || compareTexts(one.name, other.name));
}

export function formatEventCount(count: number): string {
  return `${count} ${count === 1 ? 'event' : 'events'}`;
}

export function personLine({ role, phone }: StaffUser): string {
  return joinFilled([role, phone], ' · ');
}
