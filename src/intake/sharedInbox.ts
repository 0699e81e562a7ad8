import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import { log } from '@/platform/log';
import { shareInbox } from '@/platform/shareInbox';
import { SHARED_DOCUMENT_KINDS, type ShareReview } from '@/records/documents/shareCorrections';

/** A file that was shared from another app. */
export interface SharedInboxItem {
  readonly name: string;
  readonly mime?: string;
  /** Address of the file on the device. */
  readonly uri?: string;
  /** The file object, if the file was shared in a browser. */
  readonly file?: File;
  /** What the user has corrected while sharing the file. */
  readonly shareReview?: ShareReview;
}

const OWNER = 'harbo.shared-file-user';

/**
 * The last file shared into the app, or null. It stays until a user has dealt with it. Only the first user who is
 * signed in after the sharing can see it.
 */
export async function consumeSharedInbox(userKey: string): Promise<SharedInboxItem | null> {
  try {
    const item = await shareInbox.peek();
    if (!isJsonRecord(item) || !fieldText(item.name) || !(await belongsTo(userKey, item))) return null;
    return {
      name: fieldText(item.name),
      mime: fieldText(item.mime) || undefined,
      uri: fieldText(item.uri) || undefined,
      shareReview: shareReviewFromInbox(item),
    };
  } catch (error) {
    log.warn('[ZOZOREDE share] inbox read failed', error);
    return null;
  }
}

async function belongsTo(userKey: string, { uri, name }: JsonRecord): Promise<boolean> {
  // Only the file name counts, because an update of the app may have moved the folder.
  const file = fieldText(uri).split('/').at(-1) || fieldText(name);
  const owner = parseJsonRecord(await keyValueStore.get(OWNER));
  if (owner?.file === file) return owner.userKey === userKey;
  await keyValueStore.set(OWNER, JSON.stringify({ file, userKey }));
  return true;
}

const HINTS = {
  amount: 'reviewAmount',
  currency: 'reviewCurrency',
  date: 'reviewDate',
  reference: 'reviewReference',
  plate: 'reviewPlate',
  documentNumber: 'reviewDocumentNumber',
  issueDate: 'reviewIssueDate',
  expiryDate: 'reviewExpiryDate',
} as const;

/** Corrections from the device's own share screen. Most devices don't ask for any. */
export function shareReviewFromInbox(item: JsonRecord): ShareReview | undefined {
  const typed = (field: string) => (typeof item[field] === 'string' && item[field].trim()) || undefined;
  const kind = SHARED_DOCUMENT_KINDS.find((known) => known === typed('reviewKind'));
  const hints = Object.entries(HINTS).map(([name, field]) => [name, typed(field)]);
  const isCorrected = kind !== undefined || hints.some(([, text]) => text !== undefined);
  return isCorrected ? { kind, ...Object.fromEntries(hints) } : undefined;
}
