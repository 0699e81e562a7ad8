import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { parseApiError } from './errorSentences';
import { saveOnce } from './saveOnce';
import { getUnconfirmedSubmissions, type Submission } from './submissionMemory';
import { matchesSentContent } from './unconfirmedSubmission';
import { markWriteUnconfirmed } from './unconfirmedWrite';

export interface RecordListing {
  /** For the user, such as "withdrawals". */
  readonly name: string;
  /** Loads the list in which the new record will appear. */
  loadList(): Promise<readonly JsonRecord[]>;
  /** The values of a row, under the names of the fields that were sent. */
  readSentFields(row: JsonRecord): JsonRecord;
  readId(row: JsonRecord): string;
}

export interface BookingResult {
  readonly record: JsonRecord;
  /** The record was sent before and is booked only once. */
  readonly isRepeat: boolean;
  /** The books contain the values of an earlier try, not the latest ones. */
  readonly isEarlier: boolean;
}

/**
 * Books money once. If an earlier try got no answer, the list shows whether it was booked. If the list can't be loaded,
 * nothing is sent.
 */
export async function bookWithListCheck(
  token: string,
  submission: Submission & { readonly form: string },
  { name, loadList, readSentFields, readId }: RecordListing,
): Promise<BookingResult> {
  const { form, content } = submission;
  const isRepeat = getUnconfirmedSubmissions().some((open) => open.form === form);
  let rows: readonly JsonRecord[] = [];
  const reload = async () => {
    rows = await loadList();
  };
  const isAlike = (row: JsonRecord, sent: JsonRecord) => matchesSentContent(readSentFields(row), sent);
  try {
    await reload();
  } catch (error) {
    if (isRepeat) throw markWriteUnconfirmed(error);
    throw new Error(`Nothing was recorded, because we couldn't load the ${name}. ${parseApiError(error, '')}`.trim());
  }
  const alike = (sent: JsonRecord) => rows.filter((row) => isAlike(row, sent));
  const stored = await saveOnce(token, { ...submission, mayComeLate: true }, { findSimilar: alike, readId, reload });
  if (stored.status === 'stored') {
    return { record: isJsonRecord(stored.answer) ? stored.answer : {}, isRepeat, isEarlier: false };
  }
  const { row } = stored;
  return { record: row ?? {}, isRepeat, isEarlier: !row || !isAlike(row, content) };
}
