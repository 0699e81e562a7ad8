import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { log } from '@/platform/log';
import { shareInbox } from '@/platform/shareInbox';

/** A file that another app shared into this one. */
export interface SharedInboxItem {
  readonly name: string;
  readonly mime?: string;
  /** Where the file lies on the device. */
  readonly uri?: string;
  /** Its bytes, when the device gives them instead of a location or beside it. */
  readonly base64?: string;
}

/** The last file shared into the app, or null. It stays in the inbox wherever the device can leave it there. */
export async function consumeSharedInbox(): Promise<SharedInboxItem | null> {
  try {
    const inbox = shareInbox();
    const item = await (inbox?.peek ? inbox.peek() : inbox?.consume?.());
    if (!isJsonRecord(item) || !fieldText(item.name)) return null;
    return {
      name: fieldText(item.name),
      mime: fieldText(item.mime) || undefined,
      uri: fieldText(item.uri) || undefined,
      base64: fieldText(item.base64) || undefined,
    };
  } catch (error) {
    log.warn('[ZOZOREDE share] inbox read failed', error);
    return null;
  }
}
