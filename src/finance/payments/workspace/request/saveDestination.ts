import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';

import type { DestinationEntry } from './destinationEntry';

/** Each kind of request has a path of its own. Without a key, no lost connection repeats it. */
export function saveDestination(
  token: string,
  { kind, id }: DestinationEntry['target'],
  body: object,
): Promise<unknown> {
  return kind === 'payment_request'
    ? mutateAuthedResource('PATCH', apiPath`/staff-expenses/payment-requests/${id}/destination`, token, body)
    : mutateAuthedResource('POST', apiPath`/truck-owner/payout-requests/${id}/destination`, token, body);
}
