import type { Submission } from '@/core/http/submissionMemory';
import type { FundingChannel } from '@/records/funding/fundingSources';
import { judgePayment, SETTLEMENT_PATH } from '@/records/payouts/payAttempt';

import { obligationRecord } from '../queue/queueItem';

/** Where the money of a settlement comes from. */
export type SettlementFunding = Extract<
  FundingChannel,
  'selcom_disbursement' | 'supplier_available_funds' | 'cash_bank'
>;

export interface SettlementItem {
  /** What is paid, in the server's words, such as "stock_order". */
  readonly kind: string;
  readonly id: string;
  /** In whole shillings. */
  readonly amount: number;
}

/** The body that previews, books and exports a settlement. Fields that don't apply are left out. */
export interface SettlementRequest {
  readonly funding: SettlementFunding;
  readonly account_id?: string;
  /** The number of the chosen account. */
  readonly account_number?: string;
  readonly items: readonly SettlementItem[];
  /** As YYYY-MM-DD. */
  readonly payment_date: string;
  readonly reference?: string;
  /** For an export. */
  readonly format?: 'pdf' | 'xlsx';
}

/** A settlement as it is booked. What it pays stays together until the server has answered clearly. */
export function settlementSubmission(request: SettlementRequest, title: string, newKey: string): Submission {
  const records = request.items.map(obligationRecord);
  return { path: SETTLEMENT_PATH, content: { ...request }, title, records, newKey, judge: judgePayment };
}
