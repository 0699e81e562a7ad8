import { buildRequestUrl, getApiBaseUrl, readHostFromApiBaseUrl } from '@/core/http/apiBase';
import { api } from '@/core/http/apiClient';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource, type WriteOptions } from '@/core/http/authedCalls';
import { callForEndedSession } from '@/core/http/endedSessionCall';
import { ensureJsonLikeResponse, unwrapLaravelApiData } from '@/core/http/envelope';
import { isUnknownAddressError } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import { classifyNetworkFailureMessage } from '@/core/http/transportIssues';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { sendHttpRequest } from '@/platform/httpTransport';

import { buildAuthorizationHeader } from './accessToken';
import { normalizeLoginIdentifier } from './loginPayload';

/** No account has this name: the server is expected to refuse the test request. */
const PROBE_WORD = 'connectivity-probe';

/** Returns the whole reply. Read it with `extractLoginPayload`. */
export async function loginRequest(identifier: string, password: string): Promise<unknown> {
  const reply = await api.post(
    '/login',
    { ...normalizeLoginIdentifier(identifier), password },
    { timeoutMs: 30_000, __qimPriorityRequest: true, __qimSkipAuthRefresh: true, __qimRepeatable: true },
  );
  return ensureJsonLikeResponse(reply);
}

/** Tells the server that the session has ended, if the server can be reached. */
export async function logoutRequest(token: string, apiBase = getApiBaseUrl()): Promise<void> {
  if (!token.trim()) return;
  try {
    await callForEndedSession({ token, apiBase }, 'POST', '/logout', {});
  } catch {
    // The session ends on this device anyway.
  }
}

export async function fetchCurrentUser(token: string, timeoutMs = 12_000): Promise<JsonRecord> {
  const reply = await api.get('/user', { headers: buildAuthorizationHeader(token), timeoutMs });
  const answer = unwrapLaravelApiData(ensureJsonLikeResponse(reply));
  if (!isJsonRecord(answer)) return {};
  const { email, user } = answer;
  const isWrapped = !fieldText(email) && isJsonRecord(user) && (fieldText(user.email) || fieldText(user.id));
  return isWrapped ? user : answer;
}

export async function setUserPasswordApi(
  token: string,
  userId: string | number,
  password: string,
  options: WriteOptions = {},
): Promise<JsonRecord> {
  const path = apiPath`/users/${userId}/password`;
  const answer = await requestFirstKnownAddress(['PUT', 'POST'], isUnknownAddressError, (method) =>
    mutateAuthedResource(method, path, token, { password }, { max429Retries: 1, ...options }),
  );
  return isJsonRecord(answer) ? answer : {};
}

/**
 * Returns a sentence that says whether the server can be reached, or null if that is unknown. Doesn't use the API
 * client, whose retries and checks would change the result.
 */
export async function diagnoseApiConnectivity(): Promise<string | null> {
  try {
    const { status } = await sendHttpRequest({
      method: 'POST',
      url: buildRequestUrl({ baseURL: getApiBaseUrl(), url: '/login' }),
      headers: { Accept: 'application/json', 'Content-Type': 'application/json' },
      body: { login: PROBE_WORD, password: PROBE_WORD },
      timeoutMs: 8000,
      responseType: 'json',
    });
    return status > 0 ? `API reachable (${status}) from this device/network.` : null;
  } catch (error) {
    const message = error instanceof Error ? error.message.trim() : '';
    if (!message) return `Connection probe failed before HTTP response (${readHostFromApiBaseUrl()}).`;
    return classifyNetworkFailureMessage(message) ?? `Connection probe failed: ${message}`;
  }
}
