import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { parseApiError } from '@/core/http/errorSentences';
import { failedWithStatus } from '@/core/http/errorTests';
import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import type { PersonalKind } from '@/records/expenses/personal/savePersonalRecord';

/**
 * A new expense or revenue that was sent and isn't confirmed yet. It stays on the device, also when the app is
 * closed: sent again under its id, the server takes it for the same one.
 */
export interface PersonalExpenseSubmission {
  readonly id: string;
  /** Who sent it; older versions stored nobody. */
  readonly userId: string;
  readonly at: string;
  readonly draft: Readonly<Record<string, string>>;
  readonly payment: JsonRecord;
}

const STORAGE_KEYS = { expenses: 'qim_pe_submit_v1', revenues: 'qim_pr_submit_v1' } as const;
const ID = /^[\da-f-]{36}$/i;

export function personalExpenseSubmitStorageKey(kind: PersonalKind): string {
  return scopedStorageKey(STORAGE_KEYS[kind]);
}

export function parseStoredPersonalExpenseSubmission(text: string | null): PersonalExpenseSubmission | null {
  const stored = parseJsonRecord(text);
  const id = fieldText(stored?.id);
  if (!stored || !ID.test(id)) return null;
  const draft = isJsonRecord(stored.draft) ? Object.entries(stored.draft) : [];
  return {
    id,
    userId: fieldText(stored.userId),
    at: fieldText(stored.at),
    draft: Object.fromEntries(draft.map(([field, value]) => [field, String(value ?? '')])),
    payment: isJsonRecord(stored.payment) ? stored.payment : {},
  };
}

export async function readPersonalSubmission(kind: PersonalKind): Promise<PersonalExpenseSubmission | null> {
  const text = await keyValueStore.get(personalExpenseSubmitStorageKey(kind)).catch(() => null);
  return parseStoredPersonalExpenseSubmission(text);
}

/** Where the device can't keep it, the save goes on without. */
export async function keepPersonalSubmission(kind: PersonalKind, submission: PersonalExpenseSubmission): Promise<void> {
  await keyValueStore.set(personalExpenseSubmitStorageKey(kind), JSON.stringify(submission)).catch(() => {});
}

/** Once it is recorded. One that was sent since, such as from another tab, stays. */
export async function closePersonalSubmission(kind: PersonalKind, id: string): Promise<void> {
  if ((await readPersonalSubmission(kind))?.id !== id) return;
  await keyValueStore.remove(personalExpenseSubmitStorageKey(kind)).catch(() => {});
}

export function storedPersonalExpenseForUser(
  stored: PersonalExpenseSubmission | null,
  userId: string,
): PersonalExpenseSubmission | null {
  return stored && userId.trim() !== '' && stored.userId === userId.trim() ? stored : null;
}

/** For a draft that nobody is named for: the user whom the phone remembers may have it, nobody else. */
export type DraftRecovery = 'offer_restore' | 'keep_locked';
export type DraftAccess = 'none' | 'owned' | 'other_user' | DraftRecovery;

export function personalExpenseDraftAccess(
  stored: PersonalExpenseSubmission | null,
  userId: string,
  cachedUserId: string,
): DraftAccess {
  if (!stored) return 'none';
  if (stored.userId) return storedPersonalExpenseForUser(stored, userId) ? 'owned' : 'other_user';
  return userId.trim() !== '' && userId.trim() === cachedUserId.trim() ? 'offer_restore' : 'keep_locked';
}

export const RECOVERY_TEXTS: Readonly<Record<DraftRecovery, string>> = {
  offer_restore:
    'A draft from an older version is on this phone. Restore it only if this is the same account that created it. Amount and attachments stay hidden until you confirm.',
  keep_locked:
    'A draft from an older version is on this phone and was not opened. Sign in as the account that created it, or discard it. Another user’s details stay hidden.',
};

/** What became of a new expense. Without an intent nobody knows which try was recorded, nor how it is paid. */
export function personalSaveResultCopy(record: JsonRecord, intent: string): string {
  const ref = fieldText(record.id).slice(0, 8);
  if (record.already_recorded === true) return `This expense was already saved (${ref}). It was not posted again.`;
  if (record.payment_completed === false) return `Expense saved (${ref}) — payment not completed`;
  if (intent === 'unpaid') return `Personal expense saved unpaid (${ref}). Nothing was paid.`;
  if (intent === 'request_payment') {
    return `Personal expense saved (${ref}) and payment was requested. No transfer was sent.`;
  }
  if (intent === 'record_payment') {
    return `Personal expense saved (${ref}) and the payment was recorded on the books. No external transfer was sent.`;
  }
  return `Personal expense saved (${ref}).`;
}

const NOT_RENEWED =
  'Your session could not be renewed. Sign in again. The form was kept and the original submission id was not replaced.';
const NOT_PERMITTED = 'You do not have permission to save this personal expense. The form was kept.';

/** Words of its own for a session that may not save. */
export function signInFailure(error: unknown): string | undefined {
  if (failedWithStatus(error, 401)) return NOT_RENEWED;
  return failedWithStatus(error, 403) ? parseApiError(error, NOT_PERMITTED) : undefined;
}
