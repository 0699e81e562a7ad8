import { mutateAuthedResource } from '@/core/http/authedCalls';
import { type RecordLookup, type SaveOnceResult, saveOnce } from '@/core/http/saveOnce';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { readAccessTokenClaims } from '@/core/session/accessToken';

import { nextClientRequestId, saveConfirmedRequestId } from './clientRequestId';

/** Shown if the user changed a form after a lost answer, but the earlier version was saved. */
export const EARLIER_VERSION_SAVED_MESSAGE =
  'Your earlier version was saved after all, but this one was not. Check the earlier one, then send this one again if you need both.';

export interface StaffExpenseRequest<Row> {
  readonly path: string;
  /** Identifies the open form. If the user changes it after a lost answer, it is still the same request. */
  readonly form: string;
  readonly title: string;
  /** The values that the request's key is made from. */
  readonly keyParts: readonly string[];
  readonly body: JsonRecord;
  /** How many of the equal rows already use a key. If missing, all of them count. */
  count?(alike: readonly Row[]): number;
}

/**
 * Sends a line, or requests a payment or transfer. After a lost answer, a retry is the same request. After a confirmed
 * one, equal values are a new request, so the lists are reloaded first.
 */
export async function sendStaffExpenseRequest<Row>(
  token: string,
  { path, form, title, keyParts, body, count = (alike) => alike.length }: StaffExpenseRequest<Row>,
  lookup: RecordLookup<Row>,
): Promise<SaveOnceResult<Row>> {
  await lookup.reload();
  const stored = await saveOnce<Row>(
    token,
    {
      path,
      title,
      content: body,
      form,
      // Another user of the same device may send a request with the same values.
      user: readAccessTokenClaims(token).userId,
      newKey: await nextClientRequestId(keyParts, count(lookup.findSimilar(body))),
      // The server expects the key in this field, not in a header.
      send: ({ idempotencyKey }) =>
        mutateAuthedResource(
          'POST',
          path,
          token,
          { ...body, client_request_id: idempotencyKey },
          { skipAutoRetry: true },
        ),
    },
    lookup,
  );
  if (stored.status === 'stored' || stored.isAsSent) await saveConfirmedRequestId(keyParts);
  return stored;
}
