import { createListeners } from '@/platform/listeners';

import type { ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';

/**
 * Counts the sessions of this process. Whatever was begun in one session compares the count when
 * it comes back, and stores and changes nothing when another session has begun or this one ended.
 */
let epoch = 0;
const inFlight = new Set<AbortController>();

/** Told when a session ends or another begins, for what must not be left to the next user. */
export const sessionChanged = createListeners();

export function currentAuthSessionEpoch(): number {
  return epoch;
}

export function authSessionWasReplaced(startedIn = 0): boolean {
  return startedIn !== epoch;
}

export function belongsToEndedSession({ __qimOutlivesSession, __qimEpoch }: ApiRequest): boolean {
  return !__qimOutlivesSession && authSessionWasReplaced(__qimEpoch);
}

export function sessionReplaced(request?: ApiRequest, unclearWrite = false): ApiRequestError {
  return new ApiRequestError('Session replaced', { code: 'ERR_CANCELED', request, unclearWrite });
}

/**
 * For work that waits between its requests: the returned check ends it when its session has ended meanwhile. The
 * client can't tell by itself, since each request counts for the session in which it is made.
 */
export function sessionCheck(): () => void {
  const startedIn = epoch;
  return () => {
    if (authSessionWasReplaced(startedIn)) throw sessionReplaced();
  };
}

/** Ends the current session for the HTTP client and calls off what it still has under way. */
export function beginAuthSessionChange(): number {
  epoch += 1;
  const controllers = [...inFlight];
  inFlight.clear();
  for (const controller of controllers) {
    try {
      controller.abort();
    } catch {
      // Whoever listens to one request must not keep the others from ending.
    }
  }
  sessionChanged.tell();
  return epoch;
}

export function untrackAuthAbort(controller: AbortController | undefined): void {
  if (controller) inFlight.delete(controller);
}

/** Ties a request to a session. A caller's own signal stays: such a request is refused when it returns. */
export function attachAuthSessionSignal(request: ApiRequest, startedIn: number): void {
  request.__qimEpoch = startedIn;
  if (request.signal || request.__qimOutlivesSession) return;
  const controller = new AbortController();
  inFlight.add(controller);
  request.__qimAbort = controller;
  request.signal = controller.signal;
}
