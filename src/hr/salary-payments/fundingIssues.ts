import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { fundingSourceCurrency } from '@/records/funding/fundingSources';

import type { FundingKind } from '../funding/fundingLists';

/** What the user has typed to pay salaries in shillings from a dollar account. */
export interface DollarPaymentDraft {
  readonly amount: string;
  /** Shillings per dollar. */
  readonly rate: string;
}

/** Amount and rate as numbers, with cents. Null unless both are above zero. */
function readDollars({ amount, rate }: DollarPaymentDraft): { readonly amount: number; readonly rate: number } | null {
  const read = { amount: parseAmountInput(amount), rate: parseAmountInput(rate) };
  return read.amount > 0 && read.rate > 0 ? read : null;
}

/** Why a dollar account can't pay this total yet. Empty if it can. */
export function salaryUsdFundingIssue(
  currency: string | undefined,
  totalTzs: number,
  entry: DollarPaymentDraft,
): string {
  if (fundingSourceCurrency(currency) !== 'USD' || totalTzs <= 0) return '';
  const dollars = readDollars(entry);
  if (!dollars) {
    return 'A USD account cannot fund a TZS salary unless the source amount, exchange rate, and TZS amount are recorded.';
  }
  // Without `toFixed`, 100.10 times 2,500 is slightly less than 250,250.
  const converted = Math.round(Number((dollars.amount * dollars.rate).toFixed(4)));
  if (converted === Math.round(totalTzs)) return '';
  return `The TZS amount must equal the USD source amount times the exchange rate (${formatMoneyWhole(converted)}).`;
}

/** The dollar fields of a batch. None for an account in shillings. */
export function salaryUsdFundingFields(currency: string | undefined, entry: DollarPaymentDraft) {
  const dollars = fundingSourceCurrency(currency) === 'USD' ? readDollars(entry) : null;
  return dollars ? { source_amount: dollars.amount, exchange_rate: dollars.rate } : {};
}

const BALANCES: Readonly<Record<FundingKind, string>> = {
  bank: 'Bank available balance',
  cash: 'Cash available balance',
  supplier: 'Supplier available balance',
};

interface Deduction {
  readonly kind: FundingKind;
  readonly currency: string;
  readonly available: number;
  /** In shillings. 0 if the money is already in the books as spent. */
  readonly total: number;
}

/** Says so if an account in shillings doesn't have enough for the total. Otherwise empty. */
export function fundingBalanceIssue({ kind, currency, available, total }: Deduction): string {
  if (total <= 0 || fundingSourceCurrency(currency) === 'USD' || !(total > Math.round(available))) return '';
  return `${BALANCES[kind]} is ${formatMoneyWhole(available)}. This batch total is ${formatMoneyWhole(total)}.`;
}
