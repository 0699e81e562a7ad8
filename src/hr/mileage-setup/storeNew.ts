import type { Loaded } from '@/core/actions/loaded';
import { storeOnce } from '@/core/http/storeOnce';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';

interface NewRecord<Row> {
  readonly path: string;
  readonly body: JsonRecord;
  /** Names the record that is being made: what changes in its form is still the same one. */
  readonly form: string;
  /** In the user's words. */
  readonly title: string;
  /** Its list, as it is known now, and read anew. */
  rows(): readonly Row[];
  read(): Promise<Loaded<unknown>>;
  isAlike(row: Row, sent: JsonRecord): boolean;
}

export interface StoredRecord {
  /** Empty when nobody says it. */
  readonly id: string;
  /** An earlier try was stored, with what the form said then. */
  readonly isEarlier: boolean;
}

/** Stores a new record of the set-up once. After a lost answer its list is read before anything is sent again. */
export async function storeNew<Row extends { readonly id: string }>(
  token: string,
  { path, body, form, title, rows, read, isAlike }: NewRecord<Row>,
): Promise<StoredRecord> {
  // It would arrive as none: a place without a rate, or a rate for all stages.
  if (Object.values(body).some(Number.isNaN)) throw new Error(UNREADABLE_AMOUNT);
  const end = await storeOnce<Row>(
    token,
    { path, content: body, form, title },
    {
      alike: (sent) => rows().filter((row) => isAlike(row, sent)),
      idOf: ({ id }) => id,
      async readAgain() {
        const now = await read();
        if (now.status !== 'ready') throw new Error(now.message);
      },
    },
  );
  if (end.status === 'found') return { id: end.row?.id ?? '', isEarlier: !end.isAsSent };
  return { id: isJsonRecord(end.answer) ? fieldText(end.answer.id) : '', isEarlier: false };
}

/** For records that take no correction. */
export function requireAsSent({ isEarlier }: StoredRecord, title: string): void {
  if (!isEarlier) return;
  throw new Error(`${title} was saved earlier, when no answer came, with other values. Look at the list first.`);
}
