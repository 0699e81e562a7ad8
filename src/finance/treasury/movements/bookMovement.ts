import { mutateAuthedResource } from '@/core/http/authedCalls';
import { failedWithStatus } from '@/core/http/errorTests';
import { firstKnownRoute } from '@/core/http/firstKnownRoute';
import { isClearRefusal, isRefusedSubmission } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { storedMoneyText } from '@/records/rowAmounts';
import type { OpenList } from '@/resource-list/contract/openList';
import type { SentForm } from '@/resource-list/forms/recordForms';
import { sendForm } from '@/resource-list/forms/sendForm';

import { MOVEMENT_FIELD_NAMES } from './moneyMovements';

export interface MovementToBook {
  readonly form: SentForm;
  /** Where servers of different ages take it. */
  readonly paths: readonly [string, ...string[]];
  readonly body: JsonRecord;
  /** Of the account that the amount leaves or reaches. */
  readonly currency: string | null;
  readonly failure: readonly [title: string, message: string];
  readonly fieldNames?: Readonly<Record<string, string>>;
  /** Once it is booked, before the list is read again. */
  booked?(): void;
}

/** The keys of tries that nobody knows the end of. */
const openTries = new Set<string>();

/**
 * Books a deposit, a withdrawal, a transfer or a top-up once, however often it is sent out of its form. Gives the
 * server's record; null when nothing was booked, or when it was an earlier try, both of which the user has then read.
 */
export async function bookMovement(list: OpenList, movement: MovementToBook): Promise<JsonRecord | null> {
  const { form, paths, body, currency, failure, fieldNames = MOVEMENT_FIELD_NAMES } = movement;
  const hadOpenTry = openTries.has(form.key);
  let saved: JsonRecord = {};
  const isSaved = await sendForm(list, {
    form,
    fieldNames,
    failure,
    send: (token, key) => sendOnce(token, key, paths, body),
    saved(reply) {
      if (isJsonRecord(reply)) saved = reply;
      movement.booked?.();
    },
  });
  if (!isSaved) return null;
  if (!hadOpenTry) return saved;
  const amount = storedMoneyText(fieldText(saved.amount) || body.amount, currency ?? undefined);
  void showAlert(
    'Recorded once',
    `An earlier try had no answer, and the two count as one: ${amount} is in the books. Look at the list if you meant another amount, or a second one.`,
  );
  return null;
}

async function sendOnce(token: string, key: string, paths: MovementToBook['paths'], body: JsonRecord) {
  try {
    const reply = await firstKnownRoute(paths, lacksRoute, (path) =>
      mutateAuthedResource('POST', path, token, { ...body, client_request_key: key }, { sentOnce: true }),
    );
    openTries.delete(key);
    return reply;
  } catch (error) {
    if (isRefusedSubmission(error)) openTries.delete(key);
    else if (!isClearRefusal(error)) openTries.add(key);
    throw error;
  }
}

function lacksRoute(error: unknown): boolean {
  return failedWithStatus(error, 404, 405);
}
