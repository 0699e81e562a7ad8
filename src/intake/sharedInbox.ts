import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import { log } from '@/platform/log';
import { shareInbox } from '@/platform/shareInbox';
import { SHARE_KINDS, type ShareReview } from '@/records/documents/shareCorrections';

/** A file that another app shared into this one. */
export interface SharedInboxItem {
  readonly name: string;
  readonly mime?: string;
  /** Where the file lies on the device. */
  readonly uri?: string;
  /** The browser's own file, where a page hands one over. */
  readonly file?: File;
  /** What was corrected while it was shared. */
  readonly shareReview?: ShareReview;
}

const OWNER = 'harbo.shared-file-user';

/**
 * The last file shared into the app, or null. It stays in the inbox until somebody has dealt with it. It belongs to the
 * first user who is signed in after the sharing: nobody else gets to see it.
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
  // An update of the app may have moved its folder.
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

/** The corrections of a device whose own share screen asks for them; most ask for none. */
export function shareReviewFromInbox(item: JsonRecord): ShareReview | undefined {
  const typed = (field: string) => (typeof item[field] === 'string' && item[field].trim()) || undefined;
  const kind = SHARE_KINDS.find((known) => known === typed('reviewKind'));
  const hints = Object.entries(HINTS).map(([name, field]) => [name, typed(field)]);
  const isCorrected = kind !== undefined || hints.some(([, text]) => text !== undefined);
  return isCorrected ? { kind, ...Object.fromEntries(hints) } : undefined;
}
