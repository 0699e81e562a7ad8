import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { parseApiError } from '@/core/http/errorSentences';
import { hasErrorStatus } from '@/core/http/errorTests';
import {
  fieldText,
  isJsonRecord,
  isNoValue,
  isYesValue,
  type JsonRecord,
  parseJsonRecord,
} from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import type { PersonalRecordKind } from '@/records/expenses/personal/savePersonalRecord';

/**
 * An expense or revenue that was sent but not confirmed, as it is saved on the device. The server recognises a retry by
 * its id and doesn't save it twice.
 */
export interface PersonalExpenseSubmission {
  readonly id: string;
  /** Who sent it. Empty in drafts from older versions of the app. */
  readonly userId: string;
  readonly at: string;
  readonly draft: Readonly<Record<string, string>>;
  readonly payment: JsonRecord;
}

const STORAGE_KEYS = { expenses: 'qim_pe_submit_v1', revenues: 'qim_pr_submit_v1' } as const;
const ID = /^[\da-f-]{36}$/i;

export function personalExpenseSubmitStorageKey(kind: PersonalRecordKind): string {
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

export async function loadPersonalSubmission(kind: PersonalRecordKind): Promise<PersonalExpenseSubmission | null> {
  const text = await keyValueStore.get(personalExpenseSubmitStorageKey(kind)).catch(() => null);
  return parseStoredPersonalExpenseSubmission(text);
}

/** If the device can't save the draft, the record is sent all the same. */
export async function savePersonalSubmission(
  kind: PersonalRecordKind,
  submission: PersonalExpenseSubmission,
): Promise<void> {
  await keyValueStore.set(personalExpenseSubmitStorageKey(kind), JSON.stringify(submission)).catch(() => {});
}

/** Deletes the draft once its record is saved. A newer draft, for example from another browser tab, stays. */
export async function deletePersonalSubmission(kind: PersonalRecordKind, id: string): Promise<void> {
  if ((await loadPersonalSubmission(kind))?.id !== id) return;
  await keyValueStore.remove(personalExpenseSubmitStorageKey(kind)).catch(() => {});
}

export function storedPersonalExpenseForUser(
  stored: PersonalExpenseSubmission | null,
  userId: string,
): PersonalExpenseSubmission | null {
  return stored && userId.trim() !== '' && stored.userId === userId.trim() ? stored : null;
}

/** A draft without a user's name may be restored only by the user whom the phone remembers. */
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

export const DRAFT_RECOVERY_TEXTS: Readonly<Record<DraftRecovery, string>> = {
  offer_restore:
    'A draft from an older version is on this phone. Restore it only if this is the same account that created it. Amount and attachments stay hidden until you confirm.',
  keep_locked:
    'A draft from an older version is on this phone and was not opened. Sign in as the account that created it, or discard it. Another user’s details stay hidden.',
};

/** Tells what happened to a new expense. `intent` is empty after a retry, when nobody knows which try was saved. */
export function personalSaveResultCopy(record: JsonRecord, intent: string): string {
  const ref = fieldText(record.id).slice(0, 8);
  if (isYesValue(record.already_recorded)) return `This expense was already saved (${ref}). It was not posted again.`;
  if (isNoValue(record.payment_completed)) return `Expense saved (${ref}) — payment not completed`;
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

/** The message for an expired session or a missing permission. */
export function personalAccessErrorMessage(error: unknown): string | undefined {
  if (hasErrorStatus(error, 401)) return NOT_RENEWED;
  return hasErrorStatus(error, 403) ? parseApiError(error, NOT_PERMITTED) : undefined;
}
