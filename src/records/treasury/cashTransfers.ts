import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  fieldList,
  fieldTexts,
  firstFilledText,
  firstPresent,
  firstPresentText,
  joinFilled,
} from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoney, formatMoneyWhole } from '@/core/money/moneyText';
import { cutText } from '@/core/text/cutText';

import { normalizeAccountCurrency } from './accountCurrency';
import { transferVoucherDateLabel } from './transferDay';

/** A cash transfer moves money between two of the company's own accounts. */
const SIDES = { from: accountFields('from'), to: accountFields('to') };
const DESCRIPTION = fieldList('description', 'note', 'notes');
const STATUS = fieldList('status');

/** Amount in the currency of the account that sent it. */
const SENT = fieldList('amount', 'total_amount');
/** Amount in the currency of the account that received it. */
const RECEIVED = fieldList('converted_amount');

function accountFields(side: 'from' | 'to') {
  const field = (name: string) => `${side}_${name}`;
  return {
    name: fieldList(
      field('account_name'),
      field('account_label'),
      field('account.account_name'),
      field('account.bank_name'),
      field('bank_account.account_name'),
    ),
    numbers: fieldList(field('bank_name'), field('account_number')),
    currency: fieldList(field('account_currency'), field('account.currency')),
    balance: fieldList(field('account_balance'), field('account_current_balance'), field('current_balance')),
  };
}

type AccountFields = (typeof SIDES)['from'];

function accountDisplayName(transfer: JsonRecord, { name, numbers }: AccountFields): string {
  return firstFilledText(transfer, name) || joinFilled(fieldTexts(transfer, numbers), ' · ');
}

function accountDetailLine(transfer: JsonRecord, account: AccountFields): string {
  const currency = firstFilledText(transfer, account.currency);
  const balance = firstPresentText(transfer, account.balance);
  const hasBalance = balance !== '' && Number.isFinite(amountValue(balance));
  const parts = [accountDisplayName(transfer, account), ...fieldTexts(transfer, account.numbers), currency];
  return joinFilled([...new Set(parts), hasBalance && `Bal ${moneyIn(currency, balance)}`], ' · ');
}

/** Whole shillings, but dollars with cents. */
function moneyIn(currency: string, amount: string, dollars = formatMoney): string {
  const value = amountValue(amount);
  if (!Number.isFinite(value)) return amount;
  return normalizeAccountCurrency(currency) === 'USD' ? dollars(value, 'USD') : formatMoneyWhole(value);
}

/** Such as "CRDB" or "CRDB · 0150". Empty if the transfer says nothing about the account. */
export function cashTransferAccountName(transfer: JsonRecord, side: 'from' | 'to'): string {
  return accountDisplayName(transfer, SIDES[side]);
}

export function cashTransferDescription(transfer: JsonRecord): string {
  return firstFilledText(transfer, DESCRIPTION);
}

/** In the currency of its account. Empty if there is no amount. `dollars` formats dollar amounts. */
export function formatCashTransferAmount(transfer: JsonRecord, dollars = formatMoney): string {
  const isSentKnown = firstPresent(transfer, SENT) !== undefined;
  const amount = firstPresentText(transfer, isSentKnown ? SENT : RECEIVED);
  return amount && moneyIn(firstFilledText(transfer, (isSentKnown ? SIDES.from : SIDES.to).currency), amount, dollars);
}

/** Such as "Petty cash → CRDB · TZS 250,000". */
export function cashTransferListPrimaryLabel(transfer: JsonRecord): string {
  const [from, to] = [SIDES.from, SIDES.to].map((side) => accountDisplayName(transfer, side) || '—');
  return joinFilled([`${from} → ${to}`, formatCashTransferAmount(transfer)], ' · ');
}

export function cashTransferListSecondaryLabel(transfer: JsonRecord): string {
  const from = accountDetailLine(transfer, SIDES.from);
  const to = accountDetailLine(transfer, SIDES.to);
  const parts = [
    from && `From: ${from}`,
    to && `To: ${to}`,
    transferVoucherDateLabel(transfer, ''),
    firstFilledText(transfer, STATUS),
    cutText(cashTransferDescription(transfer), 60),
  ];
  return joinFilled(parts, ' · ') || '—';
}
