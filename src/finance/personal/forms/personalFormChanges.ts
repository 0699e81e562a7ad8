import { formatDecimalAmountTyping, formatWholeAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';
import { personalFxTzsFromUsd, personalFxUsdFromTzs } from '@/core/money/exchange';
import { parseFxTzsPerUsd, parsePersonalUsdBookAmount } from '@/core/money/typedAmounts';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

import type { PersonalFinanceForm } from './personalForm';

type Change = Partial<PersonalFinanceForm>;

/**
 * `buildShillingAmountChange`, `buildExchangeRateChange` and `buildDollarAmountChange` recalculate the other amounts,
 * so that they always match.
 */

export function buildShillingAmountChange(form: PersonalFinanceForm, typed: string, inDollars: boolean): Change {
  const amount = formatWholeAmountTyping(typed);
  return { amount, ...(inDollars && dollarsFor({ ...form, amount })) };
}

export function buildExchangeRateChange(form: PersonalFinanceForm, typed: string): Change {
  const exchange_rate_tzs_per_usd = formatDecimalAmountTyping(typed, 6);
  const next = { ...form, exchange_rate_tzs_per_usd };
  const isAmountTyped = parseWholeAmountInput(form.amount) > 0;
  return { exchange_rate_tzs_per_usd, ...(isAmountTyped ? dollarsFor(next) : shillingsFor(next)) };
}

export function buildDollarAmountChange(form: PersonalFinanceForm, typed: string): Change {
  const account_book_amount = formatDecimalAmountTyping(typed, 2);
  return { account_book_amount, ...shillingsFor({ ...form, account_book_amount }) };
}

/**
 * Chooses the account of a new record. With `inDollars`, an expense from a USD account, the USD amount is calculated.
 */
export function buildAccountAndDollarsChange(
  form: PersonalFinanceForm,
  account: ListChoice,
  inDollars: boolean,
): Change {
  return {
    ...buildPersonalAccountChange(account),
    ...(account.id && (inDollars ? dollarsFor(form) : { account_book_amount: '', exchange_rate_tzs_per_usd: '' })),
  };
}

/** A record has either a supplier or an account, so choosing one clears the other. Typing alone clears nothing. */
export function buildPersonalAccountChange({ id, label }: ListChoice): Change {
  return { account_id: id, accountQuery: label, ...(id && { supplier_id: '', supplierQuery: '' }) };
}

export function buildPersonalSupplierChange({ id, label }: ListChoice): Change {
  return { supplier_id: id, supplierQuery: label, ...(id && { account_id: '', accountQuery: '' }) };
}

function dollarsFor({ amount, exchange_rate_tzs_per_usd }: PersonalFinanceForm): Change {
  const dollars = personalFxUsdFromTzs(parseWholeAmountInput(amount), parseFxTzsPerUsd(exchange_rate_tzs_per_usd));
  return dollars ? { account_book_amount: dollars } : {};
}

function shillingsFor({ account_book_amount, exchange_rate_tzs_per_usd }: PersonalFinanceForm): Change {
  const dollars = parsePersonalUsdBookAmount(account_book_amount) ?? 0;
  const amount = personalFxTzsFromUsd(dollars, parseFxTzsPerUsd(exchange_rate_tzs_per_usd));
  return amount ? { amount } : {};
}
