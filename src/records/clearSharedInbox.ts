import { log } from '@/platform/log';
import { shareInbox } from '@/platform/shareInbox';

/** Call this once the app has taken over a file that was shared with it. */
export async function clearSharedInbox(): Promise<void> {
  try {
    await shareInbox.clear();
  } catch (error) {
    log.warn('[ZOZOREDE share] inbox clear failed', error);
  }
}
