import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { tabSessionStore } from '@/platform/tabSessionStore';

import { isInFlight, type PayAttempt, readPayAttempt } from '../queue/payAttempt';

export const NO_CLEAR_ANSWER = 'No clear answer came. Check status. Nothing is sent again.';

const STORED = 'ceo-selcom-open-sends-v1';

/**
 * The requests that were sent to Selcom and whose outcome the server hasn't named yet, by their id. Noted before
 * they are sent, so that a reload of the page in the middle of it doesn't offer to pay them again.
 */
const ofServices = new Map<string, Map<string, string>>();

export function noteSend(requests: readonly { readonly id: string; readonly payee: string }[]): void {
  const sends = known();
  for (const { id, payee } of requests) sends.set(id, payee);
  store();
}

/** Nothing was sent. */
export function forgetSend(ids: readonly string[]): void {
  const sends = known();
  for (const id of ids) sends.delete(id);
  store();
}

/** Takes the server's word for what became of requests. One that is still on its way stays noted. */
export function hearOutcomes(attempts: readonly PayAttempt[]): void {
  forgetSend(attempts.filter((attempt) => !isInFlight(attempt)).map(({ id }) => id));
}

/** The attempt that stands for a send without an outcome, or null. */
export function openSendOf(id: string): PayAttempt | null {
  const payee = known().get(id);
  if (payee === undefined) return null;
  return readPayAttempt({ id, payee, pending: true, checkStatus: true, message: NO_CLEAR_ANSWER });
}

/** Each service has requests of its own. */
function known(): Map<string, string> {
  const key = scopedStorageKey(STORED);
  const sends = ofServices.get(key) ?? new Map(readStored(key));
  ofServices.set(key, sends);
  return sends;
}

function readStored(key: string): readonly (readonly [string, string])[] {
  try {
    const stored = parseJsonRecord(tabSessionStore()?.get(key)) ?? {};
    return Object.entries(stored).map(([id, payee]) => [id, fieldText(payee)]);
  } catch {
    // Then the attempts that the server lists say it.
    return [];
  }
}

function store(): void {
  try {
    tabSessionStore()?.set(scopedStorageKey(STORED), JSON.stringify(Object.fromEntries(known())));
  } catch {
    // It still holds until the page is reloaded.
  }
}
