import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';

import { paidIn, type SlipsOfDraft } from './slipsOfDraft';

/** What a bank or a wallet took for a payment, out of the account that the books have it in. */
export interface PaymentFee {
  readonly amount: number;
  readonly currency?: string;
  readonly account: string;
  readonly date: string;
}

/** What the slips of a draft say of it. Money that came in never had it, unless it was booked as if it had. */
export function feeOfDraft(draft: JsonRecord, slips: SlipsOfDraft | undefined): PaymentFee | null {
  const items = (slips?.items ?? []).filter(({ hints }) => hints.charges);
  const [slip, another] = items;
  const { currency = 'TZS' } = slip?.hints ?? {};
  const isIncome = draft.kind === 'revenue' || draft.paymentDate !== undefined;
  const { amount: typed, date } = paidIn(draft);
  const booked = typed ?? (currency === 'USD' ? draft.amountUsd : draft.amount);
  const { amount: credited = 0, charges: kept = 0 } = slip?.hints ?? {};
  const isLeft = isIncome ? !another && booked === credited + kept : currency === 'TZS';
  const account = fieldText(draft.fromAccountLabel) || fieldText(draft.accountLabel);
  if (!slip || !isLeft || !account) return null;
  const amount = items.reduce((sum, { hints }) => sum + (hints.charges ?? 0), 0);
  return { amount, currency, account, date: fieldText(date) };
}

/** It is no part of the payment: once that is booked, its user hears how to record the fee, too. */
export function offerFee({ amount, currency = 'TZS', account, date }: PaymentFee) {
  const name = account.split(' · ').at(-1);
  const sum = currency === 'TZS' ? amount : `${currency} ${amount}`;
  const order = `toa ${sum} kutoka ${name}${date && ` tarehe ${date}`} maelezo makato ya benki`;
  const fee = formatMoneyWithCents(amount, currency);
  return { told: `Makato ya ${fee} hayajaandikwa: nayo yametoka ${name}. Kuyaandika: "${order}".`, order };
}
