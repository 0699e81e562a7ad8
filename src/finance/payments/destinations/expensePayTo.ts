import { apiPath } from '@/core/http/apiPath';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { PayoutChannel } from '@/records/payouts/institutions';
import { destinationTitle, type PayoutDestination } from '@/records/payouts/payoutDestination';

/** Who should receive the money for an expense, and on which account. */
export interface ExpensePayTo {
  readonly recipient: 'supplier' | 'requester' | 'other';
  /** Empty until the user chooses one. The form then shows "Bank account". */
  readonly channel: PayoutChannel | '';
  /** Id of the chosen saved account, and the path of its list. The fields below are copied from this account. */
  readonly savedId: string;
  readonly collection: string;
  readonly nickname: string;
  readonly institutionCode: string;
  readonly institutionName: string;
  readonly account: string;
  readonly accountMasked: string;
  readonly holder: string;
}

export function emptyExpensePayTo(recipient: ExpensePayTo['recipient'] = 'supplier'): ExpensePayTo {
  return {
    recipient,
    channel: '',
    savedId: '',
    collection: '',
    nickname: '',
    institutionCode: '',
    institutionName: '',
    account: '',
    accountMasked: '',
    holder: '',
  };
}

export function readPayoutChannel({ channel }: ExpensePayTo): PayoutChannel {
  return channel || 'bank';
}

/** Returns `payTo` with a saved account as the destination. */
export function withSavedDestination(
  payTo: ExpensePayTo,
  collection: string,
  destination: PayoutDestination,
): ExpensePayTo {
  const { id, institutionCode, institutionName, account, accountMasked, holder } = destination;
  return {
    recipient: payTo.recipient,
    channel: readPayoutChannel(payTo),
    savedId: id,
    collection,
    nickname: destinationTitle(destination),
    institutionCode,
    institutionName,
    account,
    accountMasked,
    holder,
  };
}

/** Path of the accounts that can be chosen: the supplier's, or else the user's own. */
export function savedDestinationsPath({ recipient }: ExpensePayTo, supplierId: string): string {
  const id = supplierId.trim();
  return recipient === 'supplier' && id
    ? apiPath`/suppliers/${id}/payout-destinations`
    : '/payments/selcom/destinations';
}

/** The recipient's fields in a payment request. Empty if the account belongs to another supplier. */
export function buildPayoutRequestFields(payTo: ExpensePayTo, supplierId: string): JsonRecord {
  const { recipient, savedId, collection, nickname, institutionCode, account } = payTo;
  if (!institutionCode || !account || collection !== savedDestinationsPath(payTo, supplierId)) return {};
  return {
    payout_channel: readPayoutChannel(payTo),
    destination: {
      institution_code: institutionCode,
      account,
      lookup_state: 'idle',
      confirm_recipient: false,
      recipient_kind: recipient,
      ...(savedId && { saved_destination_id: savedId }),
      ...(nickname && { nickname }),
    },
  };
}

/** The accounts that can be chosen for this channel, in the server's order. */
export function findSelectableDestinations(
  destinations: readonly PayoutDestination[],
  payTo: ExpensePayTo,
  supplierId: string,
): readonly PayoutDestination[] {
  const wanted = readPayoutChannel(payTo);
  const isSuppliers = payTo.recipient === 'supplier' && supplierId.trim() !== '';
  return destinations.filter(
    ({ channel, isActive, isFavourite }) =>
      (channel === null || channel === wanted) && (isSuppliers ? isActive : isFavourite),
  );
}
