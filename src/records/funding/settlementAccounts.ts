import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';

import { isDisbursementLabel } from './disbursementAccount';
import { type FundingSource, namesCash } from './fundingSources';

const NUMBER = fieldList('account_number', 'accountNumber');
const NAME = fieldList('account_name', 'accountName', 'bank_name');
const BANK = fieldList('bank_name', 'bankName');
const BALANCE = fieldList('current_balance', 'currentBalance', 'balance');

/** The accounts that can settle what is owed, cash first. The account at Selcom pays through Selcom only. */
export function settlementAccounts(rows: readonly JsonRecord[]): readonly FundingSource[] {
  const accounts = rows.map(readAccount).filter(({ id, name, accountLabel }) => {
    return id !== '' && !isDisbursementLabel(`${accountLabel} ${name}`);
  });
  return [...accounts.filter(({ kind }) => kind === 'cash'), ...accounts.filter(({ kind }) => kind === 'bank')];
}

function readAccount(row: JsonRecord) {
  const name = firstFilledText(row, NAME) || 'Account';
  return {
    id: fieldText(row.id),
    name,
    kind: namesCash(`${name} ${fieldText(row.bank_name)}`) ? 'cash' : 'bank',
    currency: fieldText(row.currency) || 'TZS',
    available: Math.round(readableAmount(firstPresent(row, BALANCE))),
    bankName: firstFilledText(row, BANK),
    accountLabel: firstFilledText(row, NUMBER),
  } as const;
}
