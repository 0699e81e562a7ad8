import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrZero, amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { readSupplierId } from '../suppliers/supplierNames';

/** Where the money for a payment comes from. Each form offers only some of these. */
export type FundingChannel =
  | 'supplier_available_funds'
  | 'bank'
  | 'cash'
  /** A bank or cash account. Settlements don't distinguish the two. */
  | 'cash_bank'
  /** The company's account at Selcom. The payout is sent in a later step. */
  | 'selcom_disbursement'
  /** Recorded in a truck owner's ledger. No money moves. */
  | 'owner_ledger';

export type FundingCurrency = 'TZS' | 'USD';

/** A supplier's funds or an account that a payment can come from. */
export interface FundingSource {
  readonly id: string;
  readonly name: string;
  readonly kind: 'supplier' | 'bank' | 'cash';
  readonly currency: string;
  /** What can be spent, in `currency`. NaN if the record's figure can't be read. */
  readonly available: number;
  readonly bankName?: string;
  /** Empty for petty cash and the like. */
  readonly accountLabel?: string;
  /** The supplier's balance may go below zero to pay the company's expenses. */
  readonly allowNegativeExpensePayments?: boolean;
}

const SUPPLIER_NAME = fieldList('supplier_name', 'name');
const SUPPLIER_FUNDS = fieldList('available_amount', 'available', 'available_balance');
const SUPPLIER_DOLLARS = fieldList('available_amount_usd');
const ACCOUNT_NAME = fieldList('account_name', 'name');
const BANK_NAME = fieldList('bank_name', 'bankName');
const ACCOUNT_NUMBER = fieldList('account_number', 'accountNumber');
const ACCOUNT_BALANCE = fieldList('current_balance', 'balance', 'available');

/** The suppliers and accounts that could pay an expense. For suppliers, only funds in its currency count. */
export function rowsToFundingSources(
  suppliers: readonly JsonRecord[],
  accounts: readonly JsonRecord[],
  { expenseCurrency = 'tzs' }: { readonly expenseCurrency?: string } = {},
): readonly FundingSource[] {
  const currency = expenseCurrency.toLowerCase() === 'usd' ? 'USD' : 'TZS';
  return [...suppliers.map((row) => supplierSource(row, currency)), ...accounts.map(accountSource)].filter(
    ({ id }) => id !== '',
  );
}

function supplierSource(row: JsonRecord, currency: FundingCurrency): FundingSource {
  const funds = firstPresent(row, currency === 'USD' ? SUPPLIER_DOLLARS : SUPPLIER_FUNDS);
  return {
    id: readSupplierId(row),
    name: firstFilledText(row, SUPPLIER_NAME) || 'Supplier',
    kind: 'supplier',
    currency,
    available: Math.round(amountValue(funds)),
  };
}

function accountSource(row: JsonRecord): FundingSource {
  const name = firstFilledText(row, ACCOUNT_NAME) || 'Account';
  const bankName = firstFilledText(row, BANK_NAME);
  return {
    id: fieldText(row.id),
    name,
    kind: mentionsCash(`${name} ${bankName}`) ? 'cash' : 'bank',
    currency: fieldText(row.currency) || 'TZS',
    available: Math.round(amountValue(firstPresent(row, ACCOUNT_BALANCE))),
    bankName,
    accountLabel: firstFilledText(row, ACCOUNT_NUMBER),
  };
}

/** Cash boxes are recorded as accounts, so only their names tell. */
export function mentionsCash(text: string): boolean {
  return text.toLowerCase().includes('cash');
}

export function fundingSourceCurrency(currency: string | null | undefined): FundingCurrency {
  return currency?.trim().toUpperCase() === 'USD' ? 'USD' : 'TZS';
}

/** Why a source can't pay an amount, or null if it can. */
export function fundingUnavailableReason(
  source: FundingSource | null,
  neededAmount: number,
  expenseCurrency: FundingCurrency = 'TZS',
): string | null {
  if (!source?.id) return null;
  const name = source.name.trim() || 'This source';
  const currency = fundingSourceCurrency(source.currency);
  if (currency !== expenseCurrency) return `${name} is ${currency}; this expense is ${expenseCurrency}.`;
  const available = Math.round(amountOrZero(source.available));
  const needed = Math.round(amountOrZero(neededAmount));
  if (needed <= 0 || available >= needed || source.allowNegativeExpensePayments) return null;
  return `${name} has ${formatMoneyWhole(available, currency)} available; this payment needs ${formatMoneyWhole(needed, currency)}.`;
}
