import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import type { AuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { isValidLinkId } from '@/core/startup/recordLink';

/**
 * What to do with a tapped notification: ignore it, store it until somebody signs in, wait for the navigation, or open
 * it.
 */
export type NotificationTapStep = 'ignore' | 'store' | 'wait' | 'resolve';

export function notificationIdFromPush(data: unknown): string | null {
  const id = isJsonRecord(data) ? fieldText(data.notificationId) : '';
  return isValidLinkId(id) ? id : null;
}

export function nextTapStep(
  id: string | null,
  signedIn: boolean,
  navigationReady: boolean,
  opened: ReadonlySet<string>,
): NotificationTapStep {
  if (!id || opened.has(id)) return 'ignore';
  if (!signedIn) return 'store';
  return navigationReady ? 'resolve' : 'wait';
}

/** Marks a notification as opened before it opens, so that two taps open it only once. */
export function claimOpen(
  opened: ReadonlySet<string>,
  id: string,
): { readonly accepted: boolean; readonly opened: ReadonlySet<string> } {
  return { accepted: !opened.has(id), opened: new Set(opened).add(id) };
}

/** Reads from the server's reply where a notification leads. Null if it leads nowhere. */
export function destinationFromAuthorizedOpen(reply: unknown): AuthorizedDestination | null {
  if (!isJsonRecord(reply)) return null;
  const screen = fieldText(reply.screen);
  const recordId = fieldText(reply.record_id);
  if (!screen || !recordId) return null;
  return {
    screen,
    recordId,
    eventType: String(reply.event_type ?? ''),
    employeeId: fieldText(reply.employee_id) || undefined,
    category: fieldText(reply.category) || undefined,
  };
}

interface ColdStart {
  /** The data of the tapped notification that started the app, if there is one. */
  readonly data: unknown;
  readonly signedIn: boolean;
  persist(id: string): Promise<void>;
  clear(): void;
  resolve(id: string): void;
}

/**
 * Handles the notification that started the app. Before a sign-in, it is saved first, so that a crash can't lose it.
 */
export async function consumeColdStart({
  data,
  signedIn,
  persist,
  clear,
  resolve,
}: ColdStart): Promise<'idle' | 'consumed'> {
  const id = notificationIdFromPush(data);
  if (!id) return 'idle';
  if (!signedIn) await persist(id);
  clear();
  if (signedIn) resolve(id);
  return 'consumed';
}
