import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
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

/** The last file shared into the app, or null. It stays in the inbox until somebody has dealt with it. */
export async function consumeSharedInbox(): Promise<SharedInboxItem | null> {
  try {
    const item = await shareInbox.peek();
    if (!isJsonRecord(item) || !fieldText(item.name)) return null;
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
