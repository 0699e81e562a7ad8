import { bearer } from '@/core/session/accessToken';

import { api } from './apiClient';
import type { ApiMethod } from './apiRequest';

/** What is left of a session when the server is told of its end. */
export interface EndedSession {
  readonly token: string;
  /** The service that it belonged to. */
  readonly apiBase: string;
}

/** Tells the server something in the name of a session that has ended here, whoever signs in meanwhile and where. */
export async function callForEndedSession(
  { token, apiBase }: EndedSession,
  method: ApiMethod,
  path: string,
  body: object,
): Promise<void> {
  await api.request(method, `${apiBase}${path}`, {
    headers: bearer(token),
    body,
    timeoutMs: 15_000,
    __qimPriorityRequest: true,
    __qimSkipAuthRefresh: true,
    __qimRepeatable: true,
    __qimOutlivesSession: true,
  });
}
