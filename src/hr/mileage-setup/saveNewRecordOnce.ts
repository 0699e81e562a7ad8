import type { Loaded } from '@/core/actions/loaded';
import { saveOnce } from '@/core/http/saveOnce';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';

interface NewRecord<Row> {
  readonly path: string;
  readonly body: JsonRecord;
  /** Identifies the new record, so that a retry counts as the same record even if its fields have changed. */
  readonly form: string;
  /** Names the record in messages to the user. */
  readonly title: string;
  /** The loaded rows of the list that the record belongs to. `read` reloads them. */
  rows(): readonly Row[];
  read(): Promise<Loaded<unknown>>;
  isAlike(row: Row, sent: JsonRecord): boolean;
}

export interface SaveNewRecordResult {
  /** Empty if the server didn't return an id. */
  readonly id: string;
  /** True if an earlier attempt was saved, with the values that the form had then. */
  readonly isEarlier: boolean;
}

/** Saves a new record once. If an earlier attempt is unconfirmed, it reloads the list before sending anything. */
export async function saveNewRecordOnce<Row extends { readonly id: string }>(
  token: string,
  { path, body, form, title, rows, read, isAlike }: NewRecord<Row>,
): Promise<SaveNewRecordResult> {
  // NaN would be sent as null, which means "no rate" for a location and "all stages" for a driver rate.
  if (Object.values(body).some(Number.isNaN)) throw new Error(UNREADABLE_AMOUNT);
  const end = await saveOnce<Row>(
    token,
    { path, content: body, form, title },
    {
      findSimilar: (sent) => rows().filter((row) => isAlike(row, sent)),
      readId: ({ id }) => id,
      async reload() {
        const now = await read();
        if (now.status !== 'ready') throw new Error(now.message);
      },
    },
  );
  if (end.status === 'found') return { id: end.row?.id ?? '', isEarlier: !end.isAsSent };
  return { id: isJsonRecord(end.answer) ? fieldText(end.answer.id) : '', isEarlier: false };
}

/** Throws if an earlier attempt was saved with other values. For records that can't be corrected. */
export function requireSavedValuesMatch({ isEarlier }: SaveNewRecordResult, title: string): void {
  if (!isEarlier) return;
  throw new Error(
    `${title} was already saved with other values, although the connection dropped. Check the list first.`,
  );
}
