import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { FundingSource } from '@/records/funding/fundingSources';
import { counted, sumOf } from './payrollAmounts';

/** What a payment says of one bill. */
export interface BillPart {
  readonly kind: 'monthly_expense' | 'personal_expense' | 'rent';
  readonly id: string;
  readonly amount: number;
  readonly expected_outstanding: number;
  readonly beneficiary: string;
  readonly classification: string;
}

/** A bill that is about to be paid, and where its list tells what became of it. */
export interface BillToPay {
  readonly part: BillPart;
  readonly row: BillMark;
}

/** `paid` grows by every payment, from wherever the list counts. */
export interface BillMark {
  readonly id: string;
  readonly paid: number;
}

/** What the server is asked to review, and then to record: only `confirm` differs. Its key comes on top. */
export type UnifiedPaymentRequest = {
  readonly paid_on: string;
  readonly batch_reference: string;
  readonly funding_kind: FundingSource['kind'];
  readonly funding_id: string;
  readonly extras: readonly BillPart[];
};

export interface UnifiedPaymentResult {
  readonly isBlocked: boolean;
  readonly blockReason: string;
  readonly total: number;
  readonly fundingName: string;
  /** False when a confirmation recorded nothing. */
  readonly isWritten: boolean;
}

export function readUnifiedPaymentResult(reply: unknown): UnifiedPaymentResult {
  const answer = isJsonRecord(reply) ? reply : {};
  return {
    isBlocked: answer.blocked === true,
    blockReason: fieldText(answer.blockReason),
    total: amountOrNull(answer.combinedTotal) ?? 0,
    fundingName: fieldText(answer.fundingName),
    isWritten: answer.wrote !== false && answer.blocked !== true,
  };
}

/** Names a payment by what its bills were paid. */
export function paymentTitle(amounts: readonly number[]): string {
  return `${counted(amounts.length, 'bill')}, ${formatMoneyWhole(sumOf(amounts, (amount) => amount))}`;
}

export function totalOf(bills: readonly BillToPay[]): number {
  return sumOf(bills, ({ part }) => part.amount);
}
