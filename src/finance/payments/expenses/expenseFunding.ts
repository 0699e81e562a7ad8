import { parseFxTzsPerUsd } from '@/core/money/typedAmounts';
import { isDisbursementLabel } from '@/records/funding/disbursementAccount';
import {
  type AmountInput,
  type ExpenseFundingContext,
  type ExpensePaymentDraft,
  type InferredFunding,
  inferFundingFromExpense,
  toWholeAmount,
} from '@/records/funding/expensePaymentDraft';
import { expensePaymentReviewLines, type ReviewLine } from '@/records/funding/expensePaymentTexts';
import { formatAvailableBalance, fundingPickerOptions } from '@/records/funding/fundingPicker';
import {
  type FundingCurrency,
  type FundingSource,
  fundingSourceCurrency,
  fundingUnavailableReason,
} from '@/records/funding/fundingSources';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { SupplierSelectedBalance } from '../supplier-funds/supplierSelectedBalance';

export interface ExpenseFacts {
  readonly expenseAmount?: AmountInput;
  /** "usd" for an expense in dollars. Any other value means shillings. */
  readonly expenseCurrency?: string;
  readonly exchangeRateTzsPerUsd?: AmountInput;
  /** The supplier and the account that are named in the expense, with their labels. */
  readonly expenseSupplierId?: string;
  readonly expenseSupplierLabel?: string;
  readonly expenseAccountId?: string;
  readonly expenseAccountLabel?: string;
  readonly ownerLabel?: string;
  readonly description?: string;
}

export interface ExpenseFunding {
  readonly currency: FundingCurrency;
  /** The amount that this payment takes from its source. */
  readonly needed: number;
  readonly carried: InferredFunding | null;
  readonly offered: readonly FundingSource[];
  /** Null if no source is chosen. */
  readonly source: FundingSource | null;
  /** Why the chosen source can't pay. Null if it can, or if its balance is unknown. */
  readonly reason: string | null;
}

export function buildFundingContext(facts: ExpenseFacts): ExpenseFundingContext {
  return {
    supplierId: facts.expenseSupplierId,
    supplierLabel: facts.expenseSupplierLabel,
    accountId: facts.expenseAccountId,
    accountLabel: facts.expenseAccountLabel,
    expenseAmount: facts.expenseAmount,
  };
}

export function buildExpenseFunding(
  draft: ExpensePaymentDraft,
  sources: readonly FundingSource[],
  facts: ExpenseFacts,
  balance: SupplierSelectedBalance | null,
): ExpenseFunding {
  const currency = facts.expenseCurrency === 'usd' ? 'USD' : 'TZS';
  const needed = toWholeAmount(draft.amount) || toWholeAmount(facts.expenseAmount) || 0;
  const carried = inferFundingFromExpense(buildFundingContext(facts));
  const offered = sources.filter((source) => isOffered(source, draft.funding));
  const source = chosenSource(draft, [...offered, ...sources], carried, currency, balance);
  const isKnown = source !== null && Number.isFinite(source.available) && balance?.status !== 'error';
  return {
    currency,
    needed,
    carried,
    offered,
    source,
    reason: isKnown ? fundingUnavailableReason(source, needed, currency) : null,
  };
}

/** Leaves out the company's account at Selcom, because nobody can pay from it by hand. */
function isOffered({ kind, name, accountLabel = '' }: FundingSource, channel: ExpensePaymentDraft['funding']): boolean {
  if (isDisbursementLabel(`${accountLabel} ${name}`)) return false;
  if (channel === 'supplier_available_funds') return kind === 'supplier';
  return channel !== 'selcom_disbursement' && kind !== 'supplier';
}

/** The source that is chosen in the draft, with its latest balance if we have one. */
function chosenSource(
  { sourceId, sourceQuery, funding }: ExpensePaymentDraft,
  sources: readonly FundingSource[],
  carried: InferredFunding | null,
  currency: FundingCurrency,
  balance: SupplierSelectedBalance | null,
): FundingSource | null {
  if (!sourceId) return null;
  const listed = sources.find(({ id }) => id === sourceId) ?? {
    id: sourceId,
    name: sourceQuery || carried?.sourceQuery || 'Selected source',
    kind: funding === 'bank' || funding === 'cash' ? funding : 'supplier',
    currency,
    available: Number.NaN,
  };
  const book = balance?.status === 'ready' ? spendable(balance, currency) : null;
  return {
    ...listed,
    currency: book === null ? fundingSourceCurrency(listed.currency || currency) : currency,
    available: book ?? listed.available,
    allowNegativeExpensePayments: balance?.allowNegativeExpensePayments || listed.allowNegativeExpensePayments,
  };
}

/** If the server sends no dollar amount, the supplier has no dollars. A missing shilling amount is unknown. */
function spendable({ usd, tzs }: SupplierSelectedBalance, currency: FundingCurrency): number | null {
  return currency === 'USD' ? (usd.available ?? 0) : tzs.available;
}

const CARRIED_SUBTITLE = 'Funding source selected above';

export function supplierFundingOptions({
  offered,
  needed,
  currency,
  carried,
}: ExpenseFunding): readonly TypeaheadOption[] {
  const options = new Map<string, TypeaheadOption>();
  for (const source of offered) {
    const reason = fundingUnavailableReason(source, needed, currency);
    options.set(source.id, {
      id: source.id,
      label: source.name,
      subtitle: reason ?? `${fundingSourceCurrency(source.currency)} · ${formatAvailableBalance(source)}`,
      selectable: reason === null,
    });
  }
  if (carried?.channel === 'supplier') {
    const { sourceId: id, sourceQuery: label } = carried;
    options.set(id, { id, subtitle: CARRIED_SUBTITLE, selectable: true, ...options.get(id), label });
  }
  return [...options.values()];
}

export function accountFundingOptions({
  offered,
  needed,
  currency,
  carried,
}: ExpenseFunding): readonly TypeaheadOption[] {
  const options = fundingPickerOptions(offered).map((option): TypeaheadOption => {
    const source = offered.find(({ id }) => id === option.id) ?? null;
    const reason = fundingUnavailableReason(source, needed, currency);
    return { ...option, subtitle: reason ?? option.subtitle, selectable: reason === null };
  });
  if (!carried || carried.channel === 'supplier' || options.some(({ id }) => id === carried.sourceId)) return options;
  return [{ id: carried.sourceId, label: carried.sourceQuery, subtitle: CARRIED_SUBTITLE }, ...options];
}

export function fundingReviewLines(
  draft: ExpensePaymentDraft,
  facts: ExpenseFacts,
  { source, currency, needed }: ExpenseFunding,
): readonly ReviewLine[] {
  // A balance in another currency can't be compared with this payment.
  const before = source && source.currency === currency ? Math.round(source.available) : null;
  return expensePaymentReviewLines({
    owner: facts.ownerLabel,
    description: facts.description,
    expenseAmount: facts.expenseAmount,
    paymentAmount: draft.amount,
    payFrom: draft.sourceQuery || (source?.name ?? ''),
    payDate: draft.payDate,
    expenseCurrency: currency,
    exchangeRateTzsPerUsd: parseFxTzsPerUsd(String(facts.exchangeRateTzsPerUsd ?? '')),
    supplierAvailableBefore: before,
    supplierAvailableAfter: before === null ? null : before - needed,
    allowNegativeExpensePayments: source?.allowNegativeExpensePayments,
  });
}
