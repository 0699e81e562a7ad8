import { mutateAuthedResource } from '@/core/http/authedCalls';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { type BookedOutcome, requireBooked } from '@/core/http/requireBooked';
import { type SendOnceOptions, submitOnce } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';

type Write = (once: SendOnceOptions) => Promise<unknown>;

/**
 * For a write that must be saved only once, but isn't a plain POST. `content` tells this write from others. With the
 * name of an open `form`, changed values still count as the same write. Throws what `write` throws.
 */
export async function sendOnce(content: string, write: Write, form?: string): Promise<BookedOutcome> {
  // `write` has its own token.
  const submission = { path: 'desk', content: { content }, form, send: write, judge: () => 'booked' as const };
  return requireBooked(await submitOnce('', submission));
}

async function sendRecord(content: string, write: Write, form?: string): Promise<unknown> {
  const outcome = await sendOnce(content, write, form);
  // The unanswered try may be long ago, and the user may have meant a new record this time.
  if (outcome.status === 'booked' && outcome.isRepeat)
    void showAlert('Saved once', formatOutcomeMessage(outcome, '')[1]);
  return outcome.answer;
}

/** Posts a new record that isn't a payment. After a lost answer, posting it again creates no duplicate. */
export function postOnce(token: string, path: string, body: JsonRecord): Promise<unknown> {
  return sendRecord(`${path} ${JSON.stringify(body)}`, (once) => mutateAuthedResource('POST', path, token, body, once));
}

/**
 * For forms that stay filled in after saving. Asks before the same values are saved as a second record. `save` returns
 * true if the record was saved.
 */
export function createRepeatGuard() {
  const saved = new Map<string, string>();
  return async (path: string, body: JsonRecord, save: () => Promise<boolean>): Promise<void> => {
    const content = JSON.stringify(body);
    if (saved.get(path) === content && !(await isAnotherOne())) return;
    if (await save()) saved.set(path, content);
  };
}

function isAnotherOne(): Promise<boolean> {
  return showChoiceDialog(
    'Save another one?',
    'You have just saved this. Save it again only if you need a second one.',
    [
      { label: 'Cancel', value: false, tone: 'cancel' },
      { label: 'Save another', value: true, tone: 'pays' },
    ],
  );
}

interface NewRecord {
  readonly body: JsonRecord;
  /** Names the open form, so that changed values still count as the same record. */
  readonly form: string;
  /** The body's field for the idempotency key, if the server expects one there. */
  readonly keyField?: string;
  /** Sends the current values, because the server may have saved those of an earlier, unanswered try. */
  correct(id: string): Promise<unknown>;
}

/** Saves a new record once. Returns its id, or an empty text if the server doesn't send one. */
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
