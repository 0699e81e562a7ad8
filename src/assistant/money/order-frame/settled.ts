import { fieldText } from '@/core/json/jsonRecord';

import { type ReadShillings, readShillings } from '../../reading/readReplyAmount';
import { accountAmong, type NamedAccount } from '../accounts';
import type { Filled, Party } from './orderFrame';

/** A record that is the only one of its name, or else the words that may mean several: then the user is asked which. */
export function settled(party: Party | undefined): { readonly id?: string; readonly label?: string } {
  if (!party) return {};
  const [record, another] = party.records;
  return another ? { label: party.said } : { id: fieldText(record.row.id), label: record.label };
}

/** The same of an account, in the currency of the money. One in another currency is left to its kind. */
export function settledAccount(party: Party | undefined, amount?: Filled['amount']): Partial<NamedAccount> {
  if (!party) return {};
  // "CRDB" below dollars: the draft knows in which currency its money is.
  if (!amount && party.records.length > 1) return { label: party.said };
  const currency = amount?.currency === 'USD' ? 'USD' : 'TZS';
  const account = accountAmong(
    party.records.map(({ row }) => row),
    currency,
  );
  if (!account) return { label: party.said };
  return account.currency === currency ? account : { label: account.label };
}

/** For what is booked in shillings alone: dollars are told, and never booked as so many shillings. */
export function inShillings(amount: Filled['amount']): ReadShillings {
  if (!amount) return { amount: undefined };
  const { value, currency } = amount;
  return (currency ?? 'TZS') === 'TZS' ? { amount: value } : readShillings(`${currency} ${value}`);
}

/** For what may be in dollars, too: kwacha are told, and never booked as so many of either. */
export function inKnownMoney(amount: Filled['amount']): ReadShillings {
  return amount?.currency === 'USD' ? { amount: amount.value } : inShillings(amount);
}

/** Money comes from an account or from a supplier's funds, and from one of them only. */
export function settledSource(party: Party | undefined, amount?: Filled['amount']) {
  if (!party) return {};
  const isBank = party.sort === 'account';
  const { id, label } = isBank ? settledAccount(party, amount) : settled(party);
  const none = { accountId: undefined, accountLabel: undefined, supplierId: undefined, supplierLabel: undefined };
  return isBank ? { ...none, accountId: id, accountLabel: label } : { ...none, supplierId: id, supplierLabel: label };
}

/** Notes of one order, as typed. */
export function noteOf({ purposes, note }: Pick<Filled, 'purposes' | 'note'>): string | undefined {
  return [...purposes, note].filter(Boolean).join(', ') || undefined;
}
