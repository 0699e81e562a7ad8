import { emptyPayableInstitutionDraft, type PayableInstitutionDraft } from './destinationDraft';
import { findInstitution, type PayoutChannel } from './institutions';
import type { PayoutDestination } from './payoutDestination';

/** An account that money is to go to, while it is entered. */
export interface AccountEntry {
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

export const EMPTY_ACCOUNT: AccountEntry = {
  channel: 'mobile_money',
  draft: emptyPayableInstitutionDraft(),
  isFound: false,
  isConfirmed: false,
  readingId: '',
  error: '',
};

/** The entry after its fields were changed. A name that was found belongs to its account and goes with it. */
export function withFields<Entry extends AccountEntry>(entry: Entry, draft: PayableInstitutionDraft): Entry {
  const isSame = isSameAccount(entry.draft, draft);
  const holder = entry.isFound && !isSame ? '' : draft.holder;
  const isFound = entry.isFound && isSame && draft.holder === entry.draft.holder;
  return { ...entry, draft: { ...draft, holder }, isFound, isConfirmed: false, readingId: '', error: '' };
}

/** The other channel has other institutions; the number stays. */
export function withChannel<Entry extends AccountEntry>(entry: Entry, channel: PayoutChannel): Entry {
  if (channel === entry.channel) return entry;
  const changed = withFields(entry, { ...entry.draft, institutionCode: '', institutionName: '', holder: '' });
  return { ...changed, channel };
}

/** A favourite whose whole number isn't known yet: a masked one is no account. */
export function withFavourite<Entry extends AccountEntry>(entry: Entry, favourite: PayoutDestination): Entry {
  const { id, channel, institutionCode, institutionName } = favourite;
  const draft = { ...emptyPayableInstitutionDraft(), institutionCode, institutionName };
  const itsChannel = findInstitution(institutionCode)?.channel ?? channel ?? entry.channel;
  return { ...entry, ...EMPTY_ACCOUNT, channel: itsChannel, draft, readingId: id };
}

export function withFoundHolder<Entry extends AccountEntry>(entry: Entry, account: string, holder: string): Entry {
  const draft = { ...entry.draft, account, holder };
  return { ...entry, draft, isFound: holder !== '', isConfirmed: false, readingId: '', error: '' };
}

type Account = Pick<PayableInstitutionDraft, 'institutionCode' | 'account'>;

export function isSameAccount(one: Account, other: Account): boolean {
  return one.institutionCode === other.institutionCode && one.account === other.account;
}
