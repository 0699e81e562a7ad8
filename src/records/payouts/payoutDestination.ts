import { fieldText, isJsonRecord, isNoValue, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { normalizeSingleEntityRecord } from '../replyRows';
import { institutionDisplayName } from './destinationRules';
import type { PayoutChannel } from './institutions';

/** A saved account that payouts can go to. */
export interface PayoutDestination {
  readonly id: string;
  /** Null if the record has no channel. The account then fits both. */
  readonly channel: PayoutChannel | null;
  readonly nickname: string;
  readonly institutionCode: string;
  readonly institutionName: string;
  /** The full account number. Empty if the list only has the masked one. */
  readonly account: string;
  readonly accountMasked: string;
  readonly holder: string;
  readonly isDefault: boolean;
  readonly isActive: boolean;
  readonly isFavourite: boolean;
  /** What the server says about whether the account was verified. May be empty. */
  readonly verificationLabel: string;
}

const ACCOUNT = fieldList('account_or_msisdn', 'account');
const HOLDER = fieldList('account_holder_name', 'lookup_name');

export function readPayoutDestination(row: JsonRecord): PayoutDestination {
  const channel = fieldText(row.channel);
  const institutionCode = fieldText(row.institution_code);
  const account = firstFilledText(row, ACCOUNT);
  const verification = fieldText(row.verification_label);
  return {
    id: fieldText(row.id),
    channel: channel === 'bank' || channel === 'mobile_money' ? channel : null,
    nickname: fieldText(row.nickname),
    institutionCode,
    institutionName: institutionDisplayName(institutionCode, fieldText(row.institution_name)),
    // Some lists have the masked number in the field for the full one.
    account: /[•*x…]/i.test(account) ? '' : account,
    accountMasked: fieldText(row.account_masked),
    holder: firstFilledText(row, HOLDER),
    isDefault: isYesValue(row.is_default),
    isActive: !isNoValue(row.is_active),
    isFavourite: !isNoValue(row.is_favourite),
    verificationLabel: verification === 'undefined' ? '' : verification,
  };
}

/** The payout accounts in a reply, which is a list or an object that contains one. */
export function readPayoutDestinations(reply: unknown): readonly PayoutDestination[] {
  const list = isJsonRecord(reply) ? (reply.destinations ?? reply.items) : reply;
  return readRecords(list).map(readPayoutDestination);
}

export function readSinglePayoutDestination(reply: unknown): PayoutDestination | null {
  const record = normalizeSingleEntityRecord(reply);
  return record && readPayoutDestination(isJsonRecord(record.destination) ? record.destination : record);
}

export function destinationTitle({ nickname, institutionName }: PayoutDestination): string {
  return nickname || institutionName;
}

export function verificationStatusLabel({ verificationLabel }: PayoutDestination): string {
  return verificationLabel || 'Saved — unverified';
}
