import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatDecimalAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';
import {
  computeCashTransferConvertedAmount,
  deriveCashTransferExchangeType,
  type ExchangeType,
} from '@/core/money/exchange';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { parseFxTzsPerUsd } from '@/core/money/typedAmounts';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

/** How an amount is converted between two accounts, or for a supplier's funds. */
export interface AccountExchange {
  readonly from: AccountCurrency | null;
  readonly to: AccountCurrency | null;
  readonly type: ExchangeType | null;
  /** True if both currencies are known and differ. */
  readonly needsRate: boolean;
  /** TZS for 1 USD, as the user has typed it. Null if no rate is needed or typed. */
  readonly rate: number | null;
  /** The amount that the receiver gets. Null until both amount and rate are typed. */
  readonly converted: number | null;
}

export function calculateAccountExchange(
  from: AccountCurrency | null,
  to: AccountCurrency | null,
  typedAmount: string,
  typedRate: string,
): AccountExchange {
  const type = deriveCashTransferExchangeType(from, to);
  const needsRate = type !== null && from !== to;
  const rate = needsRate ? parseFxTzsPerUsd(typedRate) : null;
  const amount = parseWholeAmountInput(typedAmount);
  const converted = rate !== null && amount > 0 ? computeCashTransferConvertedAmount(amount, rate, type) : null;
  return { from, to, type, needsRate, rate, converted };
}

/** The fields for the conversion. The server takes only whole rates, but `converted_amount` uses the exact one. */
export function buildExchangeFields({ type, rate, converted }: AccountExchange): JsonRecord {
  return {
    ...(type && { exchange_type: type }),
    ...(converted !== null && { converted_amount: converted }),
    ...(rate !== null && { rate: Math.round(rate) }),
  };
}

/** An error if the converted amount rounds to 0, otherwise null. */
export function convertedAmountError({ to, converted }: AccountExchange): string | null {
  return to && converted === 0
    ? `At this rate the receiver would get ${formatMoneyWhole(0, to)}. Enter a larger amount.`
    : null;
}

export function formatConvertedAmount({ to, converted }: AccountExchange): string {
  return to && converted !== null ? `${to} account receives ${formatMoneyWhole(converted, to)}` : '';
}

export function formatRateTyping(text: string): string {
  return formatDecimalAmountTyping(text, 6);
}
