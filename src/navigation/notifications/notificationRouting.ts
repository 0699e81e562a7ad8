import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { TypeaheadOption } from '@/ui/typeahead/types';

/** The events for which an administrator chooses the recipients. */
export const NOTIFICATION_EVENTS = [
  { id: 'mileage_requested', label: 'Driver Mileage Request' },
  { id: 'mileage_approved', label: 'Mileage Approved' },
  { id: 'mileage_rejected', label: 'Mileage Rejected' },
  { id: 'mileage_paid', label: 'Mileage Paid' },
  { id: 'loan_review', label: 'Loan Review' },
  { id: 'advance_review', label: 'Advance Review' },
  { id: 'leave_review', label: 'Leave Review' },
  { id: 'document_expiring_30', label: 'Document Expiry' },
] as const;

export type NotificationEventId = (typeof NOTIFICATION_EVENTS)[number]['id'];

export interface NotificationRecipient {
  readonly id: string;
  readonly label: string;
}

/** Who is notified of an event, and how. `push` and `inApp` apply to all recipients. */
export interface NotificationRouting {
  readonly recipients: readonly NotificationRecipient[];
  readonly push: boolean;
  readonly inApp: boolean;
}

export const DEFAULT_NOTIFICATION_ROUTING: NotificationRouting = { recipients: [], push: true, inApp: true };

/** The reply has one row for each event and recipient. */
export function readNotificationRouting(reply: unknown, event: NotificationEventId): NotificationRouting {
  const rows = normalizeApiListResponse(reply).filter((row) => row.event_type === event);
  const [first] = rows;
  if (!first) return DEFAULT_NOTIFICATION_ROUTING;
  return {
    recipients: rows
      .map((row) => ({
        id: fieldText(row.user_id),
        label: joinFilled([fieldText(row.name) || 'User', fieldText(row.role)], ' — '),
      }))
      .filter(({ id }) => id),
    push: !isOff(first.push_enabled),
    inApp: !isOff(first.in_app_enabled),
  };
}

/** Some servers send flags as 0 and 1. */
function isOff(flag: unknown): boolean {
  return flag === false || fieldText(flag) === '0';
}

export function readUserOptions(reply: unknown): readonly TypeaheadOption[] {
  return normalizeApiListResponse(reply).map((row) => ({
    id: fieldText(row.id),
    label: fieldText(row.label),
    subtitle: fieldText(row.subtitle) || undefined,
  }));
}

export function buildNotificationRecipient({ id, label, subtitle }: TypeaheadOption): NotificationRecipient {
  return { id: String(id), label: joinFilled([label, subtitle], ' — ') };
}

/** Adds recipients without duplicates. */
export function mergeNotificationRecipients(
  recipients: readonly NotificationRecipient[],
  added: readonly NotificationRecipient[],
): readonly NotificationRecipient[] {
  const byId = new Map(added.map((recipient) => [recipient.id, recipient]));
  for (const { id } of recipients) byId.delete(id);
  return [...recipients, ...byId.values()];
}

export function buildNotificationRoutingBody({ recipients, push, inApp }: NotificationRouting) {
  return { recipients: recipients.map(({ id }) => ({ user_id: id, push_enabled: push, in_app_enabled: inApp })) };
}
