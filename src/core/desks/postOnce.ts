import { mutateAuthedResource } from '@/core/http/authedCalls';
import { outcomeWords } from '@/core/http/outcomeWords';
import { type BookedOutcome, requireBooked } from '@/core/http/requireBooked';
import { type KeyedOnce, submitOnce } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { askChoice, showAlert } from '@/platform/dialogs';

type Write = (once: KeyedOnce) => Promise<unknown>;

/**
 * For a write that pays no record and is no plain POST. `content` is everything that tells it from another one; with an
 * open form's name, changed values are still the same one. Fails as the write does.
 */
export async function sendOnce(content: string, write: Write, form?: string): Promise<BookedOutcome> {
  // The write has its own token.
  const submission = { path: 'desk', content: { content }, form, send: write, judge: () => 'booked' as const };
  return requireBooked(await submitOnce('', submission));
}

async function sendRecord(content: string, write: Write, form?: string): Promise<unknown> {
  const outcome = await sendOnce(content, write, form);
  // The lost one may be long past, and this one meant as another.
  if (outcome.status === 'booked' && outcome.isRepeat) void showAlert('Saved once', outcomeWords(outcome, '')[1]);
  return outcome.answer;
}

/** Posts what pays no record. Sent again after a lost answer, it is the same one, wherever that is done. */
export function postOnce(token: string, path: string, body: JsonRecord): Promise<unknown> {
  return sendRecord(`${path} ${JSON.stringify(body)}`, (once) => mutateAuthedResource('POST', path, token, body, once));
}

/**
 * For forms that keep what was typed: pressed again with nothing changed, their user is asked whether it is another
 * record. `save` is true once it is done.
 */
export function createSaving() {
  const saved = new Map<string, string>();
  return async (path: string, body: JsonRecord, save: () => Promise<boolean>): Promise<void> => {
    const content = JSON.stringify(body);
    if (saved.get(path) === content && !(await isAnotherOne())) return;
    if (await save()) saved.set(path, content);
  };
}

function isAnotherOne(): Promise<boolean> {
  return askChoice('Save another one?', 'This was just saved. Save it again only if you mean a second one.', [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: 'Save another', value: true, tone: 'pays' },
  ]);
}

interface NewRecord {
  readonly body: JsonRecord;
  /** Names the open form: its changed values are still the same record. */
  readonly form: string;
  /** The field in which the server looks for the key, where it has one of its own. */
  readonly keyField?: string;
  /** After a lost answer the server may have kept the earlier try: it gets what was changed since. */
  correct(id: string): Promise<unknown>;
}

/** Stores a new record once, and gives its id; empty when the server doesn't say it. */
export async function createOnce(
  token: string,
  path: string,
  { body, form, keyField, correct }: NewRecord,
): Promise<string> {
  let mayBeEarlier = false;
  const reply = await sendRecord(
    `${path} ${JSON.stringify(body)}`,
    (once) => {
      mayBeEarlier = once.isRetry;
      const sent = keyField ? { ...body, [keyField]: once.idempotencyKey } : body;
      return mutateAuthedResource('POST', path, token, sent, once);
    },
    form,
  );
  const id = isJsonRecord(reply) ? fieldText(reply.id) : '';
  if (mayBeEarlier && id) await correct(id);
  return id;
}
