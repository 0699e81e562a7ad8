import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText } from '@/core/json/jsonRecord';
import { businessMoment, formatBusinessTime, padTwoDigits } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';

export interface NotificationItem {
  readonly id: string;
  readonly title: string;
  readonly body: string;
  readonly eventType: string;
  /** Current status of the record that the notification is about. */
  readonly status: string;
  readonly createdAt: string;
  readonly readAt: string | null;
}

export type NotificationFilter = 'all' | 'unread';

type Notices = readonly NotificationItem[];

export function readNotifications(reply: unknown): Notices {
  return normalizeApiListResponse(reply).map((row) => ({
    id: fieldText(row.id),
    title: fieldText(row.title),
    body: fieldText(row.body),
    eventType: fieldText(row.event_type),
    status: fieldText(row.current_status_label),
    createdAt: fieldText(row.created_at),
    readAt: fieldText(row.read_at) || null,
  }));
}

/** Time in the company's time zone, such as "05/09/2026, 14:30". Text that isn't a time stays as it is. */
export function noticeTime(text: string): string {
  const time = parseTime(text);
  if (Number.isNaN(time)) return text;
  const { year, month, day } = businessMoment(time);
  return `${padTwoDigits(day)}/${padTwoDigits(month)}/${year}, ${formatBusinessTime(time)}`;
}

export function visibleNotices(items: Notices, filter: NotificationFilter): Notices {
  return filter === 'unread' ? items.filter(({ readAt }) => !readAt) : items;
}

export function noticeBadge(items: Notices): number {
  return visibleNotices(items, 'unread').length;
}

export function markOneRead(items: Notices, id: string, time: string): Notices {
  return items.map((item) => (item.id === id ? markRead(item, time) : item));
}

export function markEveryRead(items: Notices, time: string): Notices {
  return items.map((item) => markRead(item, time));
}

function markRead(item: NotificationItem, time: string): NotificationItem {
  return item.readAt ? item : { ...item, readAt: time };
}
