/*
 * Turns payout replies and a saved destination into the values and sentences that are shown before
 * a payout. The functions don't depend on each other's results and keep no state. A reply that
 * isn't an object is read as an empty one, and missing amounts mostly become words such as "not
 * quoted", so that they can't be mistaken for zero.
 */
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { findInstitution, type PayableInstitution, type PayoutChannel } from '@/records/payouts/institutions';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

/** The bank or mobile network of the account that the user looks up. */
export type LookupInstitution = Pick<
  PayableInstitution,
  'code' | 'name' | 'channel' | 'accountLabel' | 'accountExample'
>;

export interface SelcomRecipientLookup {
  /**
   * True only if the server sent exactly `true`. A text such as "true" doesn't count.
   */
  readonly verified: boolean;
  readonly label: string;
  /** Name of the account's holder. Empty if Selcom didn't send one. */
  readonly name: string;
  /** What a payout would cost, in the server's words. */
  readonly figures: readonly string[];
}

export function readDestinationInstitution(destination: PayoutDestination): LookupInstitution {
  // Any channel other than mobile money is treated as a bank, which also decides the label of the
  // account field.
  const channel: PayoutChannel = destination.channel === 'mobile_money' ? 'mobile_money' : 'bank';
  return {
    code: destination.institutionCode,
    name: destination.institutionName,
    channel,
    accountLabel: channel === 'bank' ? 'Account number' : 'Mobile number',
    accountExample: findInstitution(destination.institutionCode)?.accountExample ?? '',
  };
}

/**
 * The first three figures contain fixed words, so only an empty funding source drops out. A reply
 * with just the amount 5000 gives "Principal 5000", "Fees not quoted yet" and "Total debit unknown
 * until lookup".
 */
export function readSelcomRecipientLookup(reply: unknown): SelcomRecipientLookup {
  const preview = isJsonRecord(reply) ? reply : {};
  const lookup = nestedRecord(preview, 'lookup');
  return {
    verified: lookup?.verified === true,
    label: fieldText(lookup?.label),
    name: fieldText(preview.lookupName),
    figures: [
      `Principal ${fieldText(preview.amount)}`,
      `Fees ${knownText(preview, 'fees', 'not quoted yet')}`,
      `Total debit ${knownText(preview, 'totalDebit', 'unknown until lookup')}`,
      fieldText(nestedRecord(preview, 'funding')?.source),
    ].filter(Boolean),
  };
}

/**
 * An amount counts only if the server marks it as known. With `known: false` and the amount 0, the
 * text for unknown is shown and not a zero.
 */
function knownText(preview: JsonRecord, name: string, unknown: string): string {
  const money = nestedRecord(preview, name);
  return (money?.known === true && fieldText(money.amount)) || unknown;
}

/** The environment that payouts use, and whether it sends real money. */
export function payoutEnvironmentLines(reply: unknown): readonly string[] {
  const { environment, liveSendAllowed } = isJsonRecord(reply) ? reply : {};
  // Anything but exactly `true`, including a missing field, is shown as false.
  return [`Environment ${fieldText(environment)}`, `Live send allowed ${liveSendAllowed === true}`];
}

/** Says which account payouts are taken from, and which one they don't touch. */
export function payoutAccountLines(reply: unknown): readonly string[] {
  const map = isJsonRecord(reply) ? reply : {};
  const provider = nestedRecord(map, 'providerDisbursementAccount');
  const bank = nestedRecord(map, 'harboBank');
  const available = fieldText(provider?.providerAvailable) || 'not quoted';
  // Without an account number the first sentence would have two spaces before "only", so they are
  // reduced to one.
  return [
    `Payouts debit disbursement ${fieldText(provider?.accountNumber)} only.`.replace('  ', ' '),
    `Provider available ${available} · books ${fieldText(provider?.booksBalance) || 'unknown'}`,
    `HARBO bank ${fieldText(bank?.accountNumber)} books ${fieldText(bank?.matchedBalance) || 'unknown'} is not deducted on a payout.`,
    'Combined unrestricted sending is not used.',
  ];
}
