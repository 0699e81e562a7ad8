import { fieldText, isJsonRecord, isNoValue, isYesValue } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { countWithNoun } from '@/core/text/countWithNoun';
import type { FundingSource } from '@/records/funding/fundingSources';
import { sumWholeShillings } from './payrollAmounts';

/** One bill in the request for a payment. */
export interface BillPaymentItem {
  readonly kind: 'monthly_expense' | 'personal_expense' | 'rent';
  readonly id: string;
  readonly amount: number;
  readonly expected_outstanding: number;
  readonly beneficiary: string;
  readonly classification: string;
}

/** A bill to pay, and its row in the list, which later shows whether it was paid. */
export interface BillToPay {
  readonly part: BillPaymentItem;
  readonly row: BillPaidAmount;
}

/** Compared before and after a payment: `paid` rises with each one. Its starting point doesn't matter. */
export interface BillPaidAmount {
  readonly id: string;
  readonly paid: number;
}

/** Sent for a review first, and then with `confirm` to record the payment. */
export type UnifiedPaymentRequest = {
  readonly paid_on: string;
  readonly batch_reference: string;
  readonly funding_kind: FundingSource['kind'];
  readonly funding_id: string;
  readonly extras: readonly BillPaymentItem[];
};

export interface UnifiedPaymentResult {
  readonly isBlocked: boolean;
  readonly blockReason: string;
  readonly total: number;
  readonly fundingName: string;
  readonly isWritten: boolean;
}

export function readUnifiedPaymentResult(reply: unknown): UnifiedPaymentResult {
  const answer = isJsonRecord(reply) ? reply : {};
  return {
    isBlocked: isYesValue(answer.blocked),
    blockReason: fieldText(answer.blockReason),
    total: amountOrNull(answer.combinedTotal) ?? 0,
    fundingName: fieldText(answer.fundingName),
    isWritten: !isNoValue(answer.wrote) && !isYesValue(answer.blocked),
  };
}

export function billPaymentTitle(amounts: readonly number[]): string {
  return `${countWithNoun(amounts.length, 'bill')}, ${formatMoneyWhole(sumWholeShillings(amounts, (amount) => amount))}`;
}

export function sumBillsToPay(bills: readonly BillToPay[]): number {
  return sumWholeShillings(bills, ({ part }) => part.amount);
}
