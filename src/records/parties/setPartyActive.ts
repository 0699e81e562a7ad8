import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { createSessionCheck } from '@/core/http/sessionEpoch';
import { isJsonRecord } from '@/core/json/jsonRecord';

import { readPartyActive } from './party';

/** Activates or deactivates a customer or supplier, also if a colleague has just done the same. */
export async function setPartyActive(
  token: string,
  parties: 'customers' | 'suppliers',
  id: string,
  isActive: boolean,
): Promise<void> {
  const checkSession = createSessionCheck();
  const hasOtherStatus = (reply: unknown) => isJsonRecord(reply) && readPartyActive(reply) === !isActive;
  // This request only reverses the status. If a colleague has just changed it, the result is wrong.
  const flipping = mutateAuthedResource('PUT', apiPath`/${parties}/status/${id}`, token, {});
  const isDone = await flipping.then(
    (reply) => !hasOtherStatus(reply),
    () => false,
  );
  if (isDone) return;
  checkSession();
  const status = isActive ? { status: 'active', is_active: 1 } : { status: 'inactive', is_active: 0 };
  const reply = await mutateAuthedResource('PUT', apiPath`/${parties}/${id}`, token, status);
  if (hasOtherStatus(reply)) throw new Error(`The status is still ${isActive ? 'inactive' : 'active'}. Try again.`);
}
