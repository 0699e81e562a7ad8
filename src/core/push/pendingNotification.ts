import { isValidLinkId } from '@/core/startup/recordLink';
import { keyValueStore } from '@/platform/keyValueStore';

export const PENDING_NOTIFICATION_ID = 'harbo.pendingNotificationId';
const OWNER_KEY = 'harbo.pendingNotificationUser';

/**
 * Saves a tapped notification until it can be opened, even after a restart or a sign-out. `userKey` is the signed-in
 * user who tapped it. Other users don't see it. It is empty if nobody was signed in.
 */
export async function keepPendingNotification(id: string, userKey: string): Promise<void> {
  try {
    await keyValueStore.set(OWNER_KEY, userKey);
    await keyValueStore.set(PENDING_NOTIFICATION_ID, id);
  } catch {
    // The notification is still in the device's own list.
  }
}

export async function readPendingNotification(userKey: string): Promise<string | null> {
  try {
    const id = (await keyValueStore.get(PENDING_NOTIFICATION_ID)) ?? '';
    const owner = await keyValueStore.get(OWNER_KEY);
    return isValidLinkId(id) && (!owner || owner === userKey) ? id : null;
  } catch {
    return null;
  }
}

/** Only deletes this notification, because a later tap may have saved another one. */
export async function forgetPendingNotification(id: string): Promise<void> {
  try {
    if ((await keyValueStore.get(PENDING_NOTIFICATION_ID)) !== id) return;
    await keyValueStore.removeMany([PENDING_NOTIFICATION_ID, OWNER_KEY]);
  } catch {
    // The notification will open once more at the next start.
  }
}
