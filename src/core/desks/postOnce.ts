import { mutateAuthedResource } from '@/core/http/authedCalls';
import { createSendOnce } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

const sendOnce = createSendOnce('desk');

/** Posts what pays no record. Sent again after a lost answer, it is the same one, wherever that is done. */
export function postOnce(token: string, path: string, body: JsonRecord): Promise<unknown> {
  return sendOnce(`${path} ${JSON.stringify(body)}`, (once) => mutateAuthedResource('POST', path, token, body, once));
}

interface NewRecord {
  readonly body: JsonRecord;
  /** Names the open form: its changed values are still the same record. */
  readonly form: string;
  /** After a lost answer the server may have kept the earlier try: it gets what was changed since. */
  correct(id: string): Promise<unknown>;
}

/** Stores a new record once, and gives its id; empty when the server doesn't say it. */
export async function createOnce(token: string, path: string, { body, form, correct }: NewRecord): Promise<string> {
  let mayBeEarlier = false;
  const reply = await sendOnce(
    `${path} ${JSON.stringify(body)}`,
    (once) => {
      mayBeEarlier = once.isRetry;
      return mutateAuthedResource('POST', path, token, body, once);
    },
    form,
  );
  const id = isJsonRecord(reply) ? fieldText(reply.id) : '';
  if (mayBeEarlier && id) await correct(id);
  return id;
}
