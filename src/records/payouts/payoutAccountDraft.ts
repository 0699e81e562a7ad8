import { emptyPayableInstitutionDraft, type PayableInstitutionDraft } from './destinationDraft';
import { findInstitution, type PayoutChannel } from './institutions';
import type { PayoutDestination } from './payoutDestination';

/** An account that money will go to, while the user enters it. */
export interface PayoutAccountDraft {
  readonly channel: PayoutChannel;
  readonly draft: PayableInstitutionDraft;
  /** True if the holder's name came from Selcom or from a favourite for this account. False if it was typed. */
  readonly isHolderFound: boolean;
  /** The user has confirmed that this is the right recipient. */
  readonly isConfirmed: boolean;
  /** Id of the favourite whose full account number is loading. May be empty. */
  readonly loadingFavouriteId: string;
  readonly error: string;
}

export const EMPTY_PAYOUT_ACCOUNT: PayoutAccountDraft = {
  channel: 'mobile_money',
  draft: emptyPayableInstitutionDraft(),
  isHolderFound: false,
  isConfirmed: false,
  loadingFavouriteId: '',
  error: '',
};

/** If the user changes the account, the holder's name that was found for the old one is removed. */
export function withEditedAccount<Entry extends PayoutAccountDraft>(
  entry: Entry,
  draft: PayableInstitutionDraft,
): Entry {
  const isSame = isSameAccount(entry.draft, draft);
  const holder = entry.isHolderFound && !isSame ? '' : draft.holder;
  const isFound = entry.isHolderFound && isSame && draft.holder === entry.draft.holder;
  return {
    ...entry,
    draft: { ...draft, holder },
    isHolderFound: isFound,
    isConfirmed: false,
    loadingFavouriteId: '',
    error: '',
  };
}

/** Clears the institution, because the other channel has different ones. The number stays. */
export function withPayoutChannel<Entry extends PayoutAccountDraft>(entry: Entry, channel: PayoutChannel): Entry {
  if (channel === entry.channel) return entry;
  const changed = withEditedAccount(entry, { ...entry.draft, institutionCode: '', institutionName: '', holder: '' });
  return { ...changed, channel };
}

/** Fills in a favourite whose full account number is still loading. A masked number can't be used. */
export function withFavouriteAccount<Entry extends PayoutAccountDraft>(
  entry: Entry,
  favourite: PayoutDestination,
): Entry {
  const { id, channel, institutionCode, institutionName } = favourite;
  const draft = { ...emptyPayableInstitutionDraft(), institutionCode, institutionName };
  const itsChannel = findInstitution(institutionCode)?.channel ?? channel ?? entry.channel;
  return { ...entry, ...EMPTY_PAYOUT_ACCOUNT, channel: itsChannel, draft, loadingFavouriteId: id };
}

export function withAccountHolder<Entry extends PayoutAccountDraft>(
  entry: Entry,
  account: string,
  holder: string,
): Entry {
  const draft = { ...entry.draft, account, holder };
  return { ...entry, draft, isHolderFound: holder !== '', isConfirmed: false, loadingFavouriteId: '', error: '' };
}

type Account = Pick<PayableInstitutionDraft, 'institutionCode' | 'account'>;

export function isSameAccount(one: Account, other: Account): boolean {
  return one.institutionCode === other.institutionCode && one.account === other.account;
}
