import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { fundingSourceCurrency } from '@/records/funding/fundingSources';

import type { FundingKind } from './fundingLists';

/** What a dollar account pays for salaries in shillings, as it is typed. */
export interface DollarEntry {
  readonly amount: string;
  /** Shillings for a dollar. */
  readonly rate: string;
}

/** Cents count. */
function readDollars({ amount, rate }: DollarEntry): { readonly amount: number; readonly rate: number } | null {
  const read = { amount: parseAmountInput(amount), rate: parseAmountInput(rate) };
  return read.amount > 0 && read.rate > 0 ? read : null;
}

/** Why a dollar account can't pay this total yet; empty when it can. */
export function salaryUsdFundingIssue(currency: string | undefined, totalTzs: number, entry: DollarEntry): string {
  if (fundingSourceCurrency(currency) !== 'USD' || totalTzs <= 0) return '';
  const dollars = readDollars(entry);
  if (!dollars) {
    return 'A USD account cannot fund a TZS salary unless the source amount, exchange rate, and TZS amount are recorded.';
  }
  // 100.10 times 2,500 is a trace below 250,250.
  const converted = Math.round(Number((dollars.amount * dollars.rate).toFixed(4)));
  if (converted === Math.round(totalTzs)) return '';
  return `The TZS amount must equal the USD source amount times the exchange rate (${formatMoneyWhole(converted)}).`;
}

/** What a batch says of the dollars; nothing for an account in shillings. */
export function salaryUsdFundingFields(currency: string | undefined, entry: DollarEntry) {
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
  /** In shillings; 0 when the books have it already. */
  readonly total: number;
}

/** Why an account in shillings can't pay a total; empty when it can. Just enough is enough. */
export function fundingBalanceIssue({ kind, currency, available, total }: Deduction): string {
  if (total <= 0 || fundingSourceCurrency(currency) === 'USD' || !(total > Math.round(available))) return '';
  return `${BALANCES[kind]} is ${formatMoneyWhole(available)}. This batch total is ${formatMoneyWhole(total)}.`;
}
