import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { emptyPayableInstitutionDraft, type PayableInstitutionDraft } from '@/records/payouts/destinationDraft';
import { findInstitution, type PayoutChannel } from '@/records/payouts/institutions';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import type { PaymentQueueItem } from '../../queue/queueItem';

/** The account that one request is to be paid at, while it is entered. */
export interface DestinationEntry {
  /** Kept whole: the request may leave the queue meanwhile. */
  readonly target: Pick<PaymentQueueItem, 'kind' | 'id'>;
  readonly channel: PayoutChannel;
  readonly draft: PayableInstitutionDraft;
  /** The holder's name is from Selcom or from a favourite, for just this account; else it was typed. */
  readonly isFound: boolean;
  /** The user has said that this is the right recipient. */
  readonly isConfirmed: boolean;
  /** The favourite whose whole number is on its way; may be empty. */
  readonly readingId: string;
  readonly error: string;
}

export function newDestinationEntry({ kind, id }: DestinationEntry['target']): DestinationEntry {
  return {
    target: { kind, id },
    channel: 'mobile_money',
    draft: emptyPayableInstitutionDraft(),
    isFound: false,
    isConfirmed: false,
    readingId: '',
    error: '',
  };
}

/** The entry after its fields were changed. A name that was found belongs to its account and goes with it. */
export function withFields(entry: DestinationEntry, draft: PayableInstitutionDraft): DestinationEntry {
  const isSame = isSameAccount(entry.draft, draft);
  const holder = entry.isFound && !isSame ? '' : draft.holder;
  const isFound = entry.isFound && isSame && draft.holder === entry.draft.holder;
  return { ...entry, draft: { ...draft, holder }, isFound, isConfirmed: false, readingId: '', error: '' };
}

/** The other channel has other institutions; the number stays. */
export function withChannel(entry: DestinationEntry, channel: PayoutChannel): DestinationEntry {
  if (channel === entry.channel) return entry;
  const changed = withFields(entry, { ...entry.draft, institutionCode: '', institutionName: '', holder: '' });
  return { ...changed, channel };
}

/** A favourite whose whole number isn't known yet: a masked one is no account. */
export function withFavourite(entry: DestinationEntry, favourite: PayoutDestination): DestinationEntry {
  const { id, channel, institutionCode, institutionName } = favourite;
  const draft = { ...emptyPayableInstitutionDraft(), institutionCode, institutionName };
  const itsChannel = findInstitution(institutionCode)?.channel ?? channel ?? entry.channel;
  return { ...newDestinationEntry(entry.target), channel: itsChannel, draft, readingId: id };
}

export function withFoundHolder(entry: DestinationEntry, account: string, holder: string): DestinationEntry {
  const draft = { ...entry.draft, account, holder };
  return { ...entry, draft, isFound: holder !== '', isConfirmed: false, readingId: '', error: '' };
}

export function isSameAccount(one: PayableInstitutionDraft, other: PayableInstitutionDraft): boolean {
  return one.institutionCode === other.institutionCode && one.account === other.account;
}

/** Who holds an account, as Selcom answers it. */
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

/** What the user reads once an account was saved with a request. */
export function savedDestinationNote(reply: unknown): string {
  const answer = isJsonRecord(reply) ? reply : {};
  if (fieldText(answer.note)) return fieldText(answer.note);
  return answer.approval_invalidated === true
    ? 'Destination saved. Payment authorisation is invalid until the request is approved again.'
    : 'Payout destination saved. This did not pay the request.';
}
