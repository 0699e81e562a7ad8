import { mutateAuthedResource } from '@/core/http/authedCalls';
import { type Lookup, type Stored, storeOnce } from '@/core/http/storeOnce';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { readAccessTokenClaims } from '@/core/session/accessToken';

import { nextClientRequestId, rememberConfirmed } from './clientRequestId';

/** For who has changed a form after a lost answer. */
export const SAVED_EARLIER =
  'What was sent earlier had been saved after all, and this was not. Look at it, then send this again.';

export interface NewRequest<Row> {
  readonly path: string;
  /** Names the open form: changed after a lost answer, it is still the same request. */
  readonly form: string;
  readonly title: string;
  /** What its key is made of. */
  readonly keyParts: readonly string[];
  readonly body: JsonRecord;
  /** Counts those among equal rows that have a key already; all of them when absent. */
  count?(alike: readonly Row[]): number;
}

/**
 * Sends a line, or asks for a payment or a transfer. After a lost answer it is the same one. After a confirmed one, equal
 * values are another: so the lists are read before anything goes out.
 */
export async function sendRequest<Row>(
  token: string,
  { path, form, title, keyParts, body, count = (alike) => alike.length }: NewRequest<Row>,
  lookup: Lookup<Row>,
): Promise<Stored<Row>> {
  await lookup.readAgain();
  const stored = await storeOnce<Row>(
    token,
    {
      path,
      title,
      content: body,
      form,
      // The next user of the device may ask for the same.
      user: readAccessTokenClaims(token).userId,
      newKey: await nextClientRequestId(keyParts, count(lookup.alike(body))),
      // The server knows the key by this name alone.
      send: ({ idempotencyKey }) =>
        mutateAuthedResource('POST', path, token, { ...body, client_request_id: idempotencyKey }, { sentOnce: true }),
    },
    lookup,
  );
  if (stored.status === 'stored' || stored.isAsSent) await rememberConfirmed(keyParts);
  return stored;
}
