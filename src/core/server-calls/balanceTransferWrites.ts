/*
 * Sends the writes for balance transfers: creating, updating and deleting. Servers differ in the
 * addresses they know, so every write hands its candidates in order to requestFirstKnownAddress,
 * with a test for the errors after which the next one is tried. The reply then goes through
 * finishWrite, whose result the caller receives.
 */
import { api } from '@/core/http/apiClient';
import { apiPath } from '@/core/http/apiPath';
import type { ApiReply } from '@/core/http/apiRequest';
import { readAcceptedBody } from '@/core/http/authedCalls';
import { unwrapLaravelApiData } from '@/core/http/envelope';
import { hasErrorStatus, isNotFoundError } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { buildAuthorizationHeader } from '@/core/session/accessToken';

/**
 * The body's `id` is also the idempotency key, so the server books the transfer only once, however often it is sent.
 */
export async function mutateBalanceTransferCreate(token: string, body: JsonRecord): Promise<unknown> {
  // client_request_id counts only if id is null or undefined. An empty key leaves the header out.
  const key = fieldText(body.id ?? body.client_request_id);
  const headers = { ...buildAuthorizationHeader(token), ...(key && { 'Idempotency-Key': key }) };
  const reply = await requestFirstKnownAddress(['/balance-transfers', '/balance-transfer'], isNotFoundError, (path) =>
    api.post(path, body, { headers, timeoutMs: 20_000, __qimPriorityRequest: true }),
  );
  return finishWrite(reply);
}

export async function mutateBalanceTransferUpdate(token: string, id: string, body: JsonRecord): Promise<unknown> {
  requireId(id);
  // A server may know a path but not the method, so 405 leads on too: if both POST addresses
  // answer 405, PUT /balance-transfer/7 is tried for id 7.
  const reply = await requestFirstKnownAddress(
    [
      ['POST', apiPath`/balance-transfer/${id}/update`],
      ['POST', apiPath`/balance-transfers/${id}/update`],
      ['PUT', apiPath`/balance-transfer/${id}`],
      ['PUT', apiPath`/balance-transfers/${id}`],
    ],
    lacksRouteOrMethod,
    ([method, path]) => api.request(method, path, { headers: buildAuthorizationHeader(token), body }),
  );
  return finishWrite(reply);
}

export async function mutateBalanceTransferDelete(token: string, id: string): Promise<unknown> {
  requireId(id);
  const reply = await requestFirstKnownAddress(
    [apiPath`/balance-transfer/${id}`, apiPath`/balance-transfers/${id}`],
    isNotFoundError,
    (path) => api.delete(path, { headers: buildAuthorizationHeader(token) }),
  );
  return finishWrite(reply);
}

function requireId(id: string): void {
  // An empty id would leave a gap in the path, as in /balance-transfer//update.
  if (!id.trim()) throw new Error('Transfer id is required.');
}

function lacksRouteOrMethod(error: unknown): boolean {
  return hasErrorStatus(error, 404, 405);
}

/**
 * Status 200 alone isn't success: a body with success false makes the write reject with the body's
 * message.
 */
function finishWrite(reply: ApiReply): unknown {
  return unwrapLaravelApiData(readAcceptedBody(reply));
}
