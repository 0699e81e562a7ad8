import { buildAuthorizationHeader } from '@/core/session/accessToken';

import { api } from './apiClient';
import type { ApiMethod } from './apiRequest';

/** What is needed of a session to send a request after its end. */
export interface EndedSession {
  readonly token: string;
  readonly apiBase: string;
}

/** Sends a request for a session that has already ended on this device, even if another user has signed in since. */
export async function callForEndedSession(
  { token, apiBase }: EndedSession,
  method: ApiMethod,
  path: string,
  body: object,
): Promise<void> {
  await api.request(method, `${apiBase}${path}`, {
    headers: buildAuthorizationHeader(token),
    body,
    timeoutMs: 15_000,
    __qimPriorityRequest: true,
    __qimSkipAuthRefresh: true,
    __qimRepeatable: true,
    __qimOutlivesSession: true,
  });
}
