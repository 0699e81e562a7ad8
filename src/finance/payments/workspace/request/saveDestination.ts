import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';

import type { DestinationEntry } from './destinationEntry';

/** Sent without an idempotency key, so that it isn't repeated after a lost connection. */
export function saveDestination(
  token: string,
  { kind, id }: DestinationEntry['target'],
  body: object,
): Promise<unknown> {
  return kind === 'payment_request'
    ? mutateAuthedResource('PATCH', apiPath`/staff-expenses/payment-requests/${id}/destination`, token, body)
    : mutateAuthedResource('POST', apiPath`/truck-owner/payout-requests/${id}/destination`, token, body);
}
