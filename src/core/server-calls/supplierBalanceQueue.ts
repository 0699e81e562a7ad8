import { pause } from '@/core/actions/abortableWait';
import { createTaskQueue } from '@/core/actions/taskQueue';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { createSessionCheck, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';

import { retryWhileBusy } from './retryWhileBusy';

const PAUSE_MS = 240;

const takeTurn = createTaskQueue();
const inFlight = new Map<string, Promise<unknown>>();

/** Loads a supplier's balance with its history, one supplier at a time, because each takes the server long. */
export function fetchSupplierBalanceDetailAuthed(supplierId: string, token: string): Promise<unknown> {
  const id = supplierId.trim();
  if (!id) return Promise.resolve({});
  const key = `${currentAuthSessionEpoch()} ${id}`;
  const known = inFlight.get(key);
  if (known) return known;
  const assertSessionLasts = createSessionCheck();
  const request = takeTurn(async () => {
    assertSessionLasts();
    return askForBalance(id, token);
  }).finally(() => inFlight.delete(key));
  inFlight.set(key, request);
  return request;
}

async function askForBalance(id: string, token: string): Promise<unknown> {
  try {
    return await retryWhileBusy(() => fetchAuthedResource(apiPath`/supplier-balances/${id}`, token));
  } finally {
    await pause(PAUSE_MS);
  }
}
