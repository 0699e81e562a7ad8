import type { Submission } from '@/core/http/submissionMemory';
import type { FundingChannel } from '@/records/funding/fundingSources';
import { readPaymentVerdict, SETTLEMENT_PATH } from '@/records/payouts/payAttempt';

import { obligationRecordName } from '../queue/queueItem';

/** Where the money of a settlement comes from. */
export type SettlementFunding = Extract<
  FundingChannel,
  'selcom_disbursement' | 'supplier_available_funds' | 'cash_bank'
>;

export interface SettlementItem {
  /** The server's name for this kind of debt, such as "stock_order". */
  readonly kind: string;
  readonly id: string;
  /** In whole shillings. */
  readonly amount: number;
}

/** Sent to preview, book or export a settlement. Fields that don't apply are left out. */
export interface SettlementRequest {
  readonly funding: SettlementFunding;
  readonly account_id?: string;
  readonly account_number?: string;
  readonly items: readonly SettlementItem[];
  /** As YYYY-MM-DD. */
  readonly payment_date: string;
  readonly reference?: string;
  /** Only for exports. */
  readonly format?: 'pdf' | 'xlsx';
}

/** Describes a settlement for `submitOnce`. While it is unconfirmed, its items can't be paid in another way. */
export function buildSettlementSubmission(request: SettlementRequest, title: string, newKey: string): Submission {
  const records = request.items.map(obligationRecordName);
  return { path: SETTLEMENT_PATH, content: { ...request }, title, records, newKey, judge: readPaymentVerdict };
}
