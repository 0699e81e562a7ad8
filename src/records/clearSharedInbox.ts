import { log } from '@/platform/log';
import { shareInbox } from '@/platform/shareInbox';

/** Empties the device's inbox of shared files once its file has been taken over. */
export async function clearSharedInbox(): Promise<void> {
  try {
    await shareInbox.clear();
  } catch (error) {
    log.warn('[ZOZOREDE share] inbox clear failed', error);
  }
}
