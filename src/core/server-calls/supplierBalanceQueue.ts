import { pause } from '@/core/actions/abortableWait';
import { createTurns } from '@/core/actions/turns';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { currentAuthSessionEpoch, sessionCheck } from '@/core/http/sessionEpoch';

import { repeatWhileBusy } from './repeatWhileBusy';

const PAUSE_MS = 240;

const takeTurn = createTurns();
/** The requests on their way, by session and supplier. */
const inFlight = new Map<string, Promise<unknown>>();

/** A supplier's balance with its history. The server works long on each, so they are asked for one by one. */
export function fetchSupplierBalanceDetailAuthed(supplierId: string, token: string): Promise<unknown> {
  const id = supplierId.trim();
  if (!id) return Promise.resolve({});
  const key = `${currentAuthSessionEpoch()} ${id}`;
  const known = inFlight.get(key);
  if (known) return known;
  const assertSessionLasts = sessionCheck();
  const request = takeTurn(async () => {
    assertSessionLasts();
    return askForBalance(id, token);
  }).finally(() => inFlight.delete(key));
  inFlight.set(key, request);
  return request;
}

async function askForBalance(id: string, token: string): Promise<unknown> {
  try {
    return await repeatWhileBusy(() => fetchAuthedResource(apiPath`/supplier-balances/${id}`, token));
  } finally {
    await pause(PAUSE_MS);
  }
}
