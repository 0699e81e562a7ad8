import { isLinkId } from '@/core/startup/recordLink';
import { keyValueStore } from '@/platform/keyValueStore';

export const PENDING_NOTIFICATION_ID = 'harbo.pendingNotificationId';
const OWNER_KEY = 'harbo.pendingNotificationUser';

/**
 * Keeps one tapped notification until it can be opened, over restarts and sign-outs. `userKey` names
 * the signed-in user who tapped it: nobody else gets to see it. It is empty for a tap before sign-in.
 */
export async function keepPendingNotification(id: string, userKey: string): Promise<void> {
  try {
    await keyValueStore.set(OWNER_KEY, userKey);
    await keyValueStore.set(PENDING_NOTIFICATION_ID, id);
  } catch {
    // Then the notification still waits in the device's own list.
  }
}

export async function readPendingNotification(userKey: string): Promise<string | null> {
  try {
    const id = (await keyValueStore.get(PENDING_NOTIFICATION_ID)) ?? '';
    const owner = await keyValueStore.get(OWNER_KEY);
    return isLinkId(id) && (!owner || owner === userKey) ? id : null;
  } catch {
    return null;
  }
}

/** Only this one: a later tap may have put its own notification there. */
export async function forgetPendingNotification(id: string): Promise<void> {
  try {
    if ((await keyValueStore.get(PENDING_NOTIFICATION_ID)) !== id) return;
    await keyValueStore.removeMany([PENDING_NOTIFICATION_ID, OWNER_KEY]);
  } catch {
    // It opens once more with the next start.
  }
}
