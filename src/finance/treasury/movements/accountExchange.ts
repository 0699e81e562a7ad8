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

/** What becomes of an amount on its way from one account to another, or to a supplier. */
export interface AccountExchange {
  readonly from: AccountCurrency | null;
  readonly to: AccountCurrency | null;
  readonly type: ExchangeType | null;
  /** Both currencies are known and differ. */
  readonly needsRate: boolean;
  /** Shillings for one dollar, as typed; null where none is needed or given. */
  readonly rate: number | null;
  /** What arrives; null until amount and rate are there. */
  readonly converted: number | null;
}

export function exchangeOf(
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

/** The fields that tell the server of the exchange. The rate goes out whole; the conversion was done with the typed one. */
export function exchangeFields({ type, rate, converted }: AccountExchange): JsonRecord {
  return {
    ...(type && { exchange_type: type }),
    ...(converted !== null && { converted_amount: converted }),
    ...(rate !== null && { rate: Math.round(rate) }),
  };
}

/** Why an exchange can't be booked, or null. Whole units may leave nothing of a small amount. */
export function emptyExchangeError({ to, converted }: AccountExchange): string | null {
  return to && converted === 0 ? `At this rate the receiver would get ${formatMoneyWhole(0, to)}. Enter more.` : null;
}

export function arrivingText({ to, converted }: AccountExchange): string {
  return to && converted !== null ? `${to} account receives ${formatMoneyWhole(converted, to)}` : '';
}

export function formatRateTyping(text: string): string {
  return formatDecimalAmountTyping(text, 6);
}
