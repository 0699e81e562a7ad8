import { fieldText } from '@/core/json/jsonRecord';

import { type ReplyShillings, readReplyShillings } from '../../reading/readReplyAmount';
import { findOnlyOpenAccount, type NamedAccount } from '../accounts';
import type { FilledFrame, SlotParty } from './commandFrame';

/** The record, if the name fits only one. Otherwise the words as typed, and the user is asked which record is meant. */
export function idOrLabel(party: SlotParty | undefined): { readonly id?: string; readonly label?: string } {
  if (!party) return {};
  const [record, another] = party.records;
  return another ? { label: party.said } : { id: fieldText(record.row.id), label: record.label };
}

/** The account for the currency of the amount. If it has another currency, only its name is returned, without an id. */
export function findAccountInCurrency(
  party: SlotParty | undefined,
  amount?: FilledFrame['amount'],
): Partial<NamedAccount> {
  if (!party) return {};
  // Without an amount, the draft knows which of the accounts at "CRDB" has the right currency.
  if (!amount && party.records.length > 1) return { label: party.said };
  const currency = amount?.currency === 'USD' ? 'USD' : 'TZS';
  const account = findOnlyOpenAccount(
    party.records.map(({ row }) => row),
    currency,
  );
  if (!account) return { label: party.said };
  return account.currency === currency ? account : { label: account.label };
}

/**
 * For orders that are always recorded in shillings. The user is told about other currencies, and no amount is filled
 * in.
 */
export function readShillingAmount(amount: FilledFrame['amount']): ReplyShillings {
  if (!amount) return { amount: undefined };
  const { value, currency } = amount;
  return (currency ?? 'TZS') === 'TZS' ? { amount: value } : readReplyShillings(`${currency} ${value}`);
}

/** For orders in shillings or dollars. The user is told about other currencies, and no amount is filled in. */
export function readSupportedAmount(amount: FilledFrame['amount']): ReplyShillings {
  return amount?.currency === 'USD' ? { amount: amount.value } : readShillingAmount(amount);
}

/** Money comes either from an account or from a supplier's balance, so the fields of the other one are cleared. */
export function buildSourceFields(party: SlotParty | undefined, amount?: FilledFrame['amount']) {
  if (!party) return {};
  const isBank = party.sort === 'account';
  const { id, label } = isBank ? findAccountInCurrency(party, amount) : idOrLabel(party);
  const none = { accountId: undefined, accountLabel: undefined, supplierId: undefined, supplierLabel: undefined };
  return isBank ? { ...none, accountId: id, accountLabel: label } : { ...none, supplierId: id, supplierLabel: label };
}

export function joinPurposesAndNote({ purposes, note }: Pick<FilledFrame, 'purposes' | 'note'>): string | undefined {
  return [...purposes, note].filter(Boolean).join(', ') || undefined;
}
