import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull, amountOrZero, amountValue } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';

import type { DualAmount } from './invoices/invoiceBalance';

/** Fields with a record's amount, the most important first: what is still owed, then the total. */
const AMOUNTS = [
  'unpaid_amount',
  'balance_amount',
  'total_amount',
  'amount',
  'paid_amount',
  'invoice_amount',
  'total',
  'value',
];

/** The amount that a list shows for a record, in whole units. Null if there is none. */
export function readAmountPair(row: JsonRecord, amounts: readonly string[] = AMOUNTS): DualAmount | null {
  const name = amounts.find((field) => amountOrZero(row[field]) !== 0);
  if (name) return { tzs: parseMoneyDigitsOnly(row[name]), usd: parseMoneyDigitsOnly(row[`${name}_usd`]) };
  const saysZero = fieldText(row.amount) !== '' && amountValue(row.amount) === 0;
  return saysZero ? { tzs: 0, usd: parseMoneyDigitsOnly(row.amount_usd) } : null;
}

export function readAmount(row: JsonRecord): number | null {
  return readAmountPair(row)?.tzs ?? null;
}

/** True if the record has a text such as "N/A" in place of an amount. False for a missing amount and a dash. */
export function hasUnreadableAmount(row: JsonRecord): boolean {
  return [...AMOUNTS, 'total_order_price', 'available_amount'].some(
    (name) => /\w/.test(fieldText(row[name])) && amountOrNull(row[name]) === null,
  );
}

/** The first of these amounts that the record has. Some records only have dollars. */
export function readFirstDualAmount(row: JsonRecord, ...names: readonly string[]): DualAmount | null {
  const stated = names.flatMap((name) => {
    const [tzs, usd] = [amountOrNull(row[name]), amountOrNull(row[`${name}_usd`])];
    return tzs === null && usd === null ? [] : [{ tzs: tzs ?? 0, usd: usd ?? 0 }];
  });
  return stated.find(({ tzs, usd }) => tzs !== 0 || usd !== 0) ?? stated[0] ?? null;
}

/** Rounded to a whole amount. 0 if it can't be read. */
export function parseMoneyDigitsOnly(value: unknown): number {
  return Math.round(amountOrZero(value));
}

/** Text that isn't a number stays as it is. */
export function formatStoredAmount(value: unknown, currency?: string): string {
  const text = fieldText(value);
  const amount = amountValue(text);
  return text && Number.isFinite(amount) ? formatMoney(amount, currency) : text;
}

export function formatSupplierBalanceDisplay(value: unknown): string {
  return formatStoredAmount(value) || '-';
}
