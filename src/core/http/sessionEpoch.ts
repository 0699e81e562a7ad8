import { createListeners } from '@/platform/listeners';

import type { ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';

/**
 * Counts the sessions since the app started. Work that takes time compares this number at its end: if it has changed,
 * the session is over, and nothing may be saved.
 */
let epoch = 0;
const inFlight = new Set<AbortController>();

/** Called when a session ends or begins, to clear what the next user must not get. */
export const sessionChangeListeners = createListeners();

export function currentAuthSessionEpoch(): number {
  return epoch;
}

export function authSessionWasReplaced(startEpoch = 0): boolean {
  return startEpoch !== epoch;
}

export function belongsToEndedSession({ __qimOutlivesSession, __qimEpoch }: ApiRequest): boolean {
  return !__qimOutlivesSession && authSessionWasReplaced(__qimEpoch);
}

export function createSessionReplacedError(request?: ApiRequest, isUnconfirmedWrite = false): ApiRequestError {
  return new ApiRequestError('Session replaced', { code: 'ERR_CANCELED', request, isUnconfirmedWrite });
}

/**
 * For work with several requests. Call the returned function before each one: it throws if the session has ended. The
 * client assigns each request to the current session, so it can't notice that.
 */
export function createSessionCheck(): () => void {
  const startedIn = epoch;
  return () => {
    if (authSessionWasReplaced(startedIn)) throw createSessionReplacedError();
  };
}

/** Ends the current session for the HTTP client and cancels its running requests. */
export function beginAuthSessionChange(): number {
  epoch += 1;
  const controllers = [...inFlight];
  inFlight.clear();
  for (const controller of controllers) {
    try {
      controller.abort();
    } catch {
      // An error in one listener must not keep the other requests from being cancelled.
    }
  }
  sessionChangeListeners.tell();
  return epoch;
}

export function untrackAuthAbort(controller: AbortController | undefined): void {
  if (controller) inFlight.delete(controller);
}

/** Cancels a request when its session ends. A request with its own signal goes on, but its answer is refused. */
export function attachAuthSessionSignal(request: ApiRequest, startedIn: number): void {
  request.__qimEpoch = startedIn;
  if (request.signal || request.__qimOutlivesSession) return;
  const controller = new AbortController();
  inFlight.add(controller);
  request.__qimAbort = controller;
  request.signal = controller.signal;
}
