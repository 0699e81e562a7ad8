import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { parseApiError } from './errorSentences';
import { isWhatWasSent } from './openSubmission';
import { storeOnce } from './storeOnce';
import { openSubmissions, type Submission } from './submissionMemory';
import { asUnclearWrite } from './unclearWrite';

export interface Listed {
  /** For the user, such as "withdrawals". */
  readonly name: string;
  /** The list on which the record will stand. */
  read(): Promise<readonly JsonRecord[]>;
  /** What a row says, by the names under which it was sent. */
  factsOf(row: JsonRecord): JsonRecord;
  idOf(row: JsonRecord): string;
}

export interface ListedRecord {
  readonly record: JsonRecord;
  /** It had gone out before, and counts once. */
  readonly isRepeat: boolean;
  /** The books have what an earlier try of this form said. */
  readonly isEarlier: boolean;
}

/**
 * Books money once where a list can be asked after a lost answer. A list that can't be read tells nothing: then
 * nothing goes out.
 */
export async function bookListed(
  token: string,
  submission: Submission & { readonly form: string },
  { name, read, factsOf, idOf }: Listed,
): Promise<ListedRecord> {
  const { form, content } = submission;
  const isRepeat = openSubmissions().some((open) => open.form === form);
  let rows: readonly JsonRecord[] = [];
  const readAgain = async () => {
    rows = await read();
  };
  const isAlike = (row: JsonRecord, sent: JsonRecord) => isWhatWasSent(factsOf(row), sent);
  try {
    await readAgain();
  } catch (error) {
    if (isRepeat) throw asUnclearWrite(error);
    throw new Error(`The ${name} could not be read, so nothing was sent. ${parseApiError(error, '')}`.trim());
  }
  const alike = (sent: JsonRecord) => rows.filter((row) => isAlike(row, sent));
  const stored = await storeOnce(token, { ...submission, mayComeLate: true }, { alike, idOf, readAgain });
  if (stored.status === 'stored') {
    return { record: isJsonRecord(stored.answer) ? stored.answer : {}, isRepeat, isEarlier: false };
  }
  const { row } = stored;
  return { record: row ?? {}, isRepeat, isEarlier: !row || !isAlike(row, content) };
}
