import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';

import type { RequestAccountDraft } from './requestAccountDraft';

/** Sent without an idempotency key, so that it isn't repeated after a lost connection. */
export function saveRequestDestination(
  token: string,
  { kind, id }: RequestAccountDraft['target'],
  body: object,
): Promise<unknown> {
  return kind === 'payment_request'
    ? mutateAuthedResource('PATCH', apiPath`/staff-expenses/payment-requests/${id}/destination`, token, body)
    : mutateAuthedResource('POST', apiPath`/truck-owner/payout-requests/${id}/destination`, token, body);
}
