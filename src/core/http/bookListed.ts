import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { parseApiError } from './errorSentences';
import { isWhatWasSent } from './openSubmission';
import { storeOnce } from './storeOnce';
import { openSubmissions, type Submission } from './submissionMemory';
import { asUnclearWrite } from './unclearWrite';

export interface Listed {
  /** For the user, such as "withdrawals". */
  readonly name: string;
  /** Loads the list in which the new record will appear. */
  read(): Promise<readonly JsonRecord[]>;
  /** The values of a row, under the names of the fields that were sent. */
  factsOf(row: JsonRecord): JsonRecord;
  idOf(row: JsonRecord): string;
}

export interface ListedRecord {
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
export async function bookListed(
  token: string,
  submission: Submission & { readonly form: string },
  { name, read, factsOf, idOf }: Listed,
): Promise<ListedRecord> {
  const { form, content } = submission;
  const isRepeat = openSubmissions().some((open) => open.form === form);
  let rows: readonly JsonRecord[] = [];
  const reload = async () => {
    rows = await read();
  };
  const isAlike = (row: JsonRecord, sent: JsonRecord) => isWhatWasSent(factsOf(row), sent);
  try {
    await reload();
  } catch (error) {
    if (isRepeat) throw asUnclearWrite(error);
    throw new Error(`Nothing was recorded, because we couldn't load the ${name}. ${parseApiError(error, '')}`.trim());
  }
  const alike = (sent: JsonRecord) => rows.filter((row) => isAlike(row, sent));
  const stored = await storeOnce(token, { ...submission, mayComeLate: true }, { alike, idOf, reload });
  if (stored.status === 'stored') {
    return { record: isJsonRecord(stored.answer) ? stored.answer : {}, isRepeat, isEarlier: false };
  }
  const { row } = stored;
  return { record: row ?? {}, isRepeat, isEarlier: !row || !isAlike(row, content) };
}
