import { fieldText, isJsonRecord, isYesValue } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { EMPTY_PAYOUT_ACCOUNT, type PayoutAccountDraft } from '@/records/payouts/payoutAccountDraft';

import type { PaymentQueueItem } from '../../queue/queueItem';

/** The form for the account on which a request should be paid. */
export interface RequestAccountDraft extends PayoutAccountDraft {
  /** A copy, because the request may leave the queue while the user types. */
  readonly target: Pick<PaymentQueueItem, 'kind' | 'id'>;
}

export function createRequestAccountDraft({ kind, id }: RequestAccountDraft['target']): RequestAccountDraft {
  return { ...EMPTY_PAYOUT_ACCOUNT, target: { kind, id } };
}

interface HolderLookup {
  readonly name: string;
  readonly isThrottled: boolean;
  /** Why there is no name. */
  readonly message: string;
}

const NAME = fieldList('lookup_name', 'lookupName', 'name', 'destination.lookup_name');
const THROTTLED = fieldList('field_message', 'lookupMessage');

export function readHolderLookup(reply: unknown): HolderLookup {
  const lookup = isJsonRecord(reply) ? reply : {};
  const isThrottled =
    lookup.lookupThrottled === true || lookup.lookup_throttled === true || lookup.lookup_kind === 'throttled';
  return {
    name: isThrottled ? '' : firstFilledText(lookup, NAME),
    isThrottled,
    message: isThrottled
      ? firstFilledText(lookup, THROTTLED) ||
        'Recipient lookup is paused. Look up stays disabled. Missing fees are not treated as zero.'
      : fieldText(lookup.field_message) ||
        'Selcom did not return an account-holder name. Confirm was not recorded. Missing fees are not treated as zero.',
  };
}

export function destinationSavedMessage(reply: unknown): string {
  const answer = isJsonRecord(reply) ? reply : {};
  if (fieldText(answer.note)) return fieldText(answer.note);
  return isYesValue(answer.approval_invalidated)
    ? 'Destination saved. Payment authorisation is invalid until the request is approved again.'
    : 'Payout destination saved. This did not pay the request.';
}
