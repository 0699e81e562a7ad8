import type { FundingChannel } from '@/records/funding/fundingSources';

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
  /** Names the settlement that is booked: the server books it once, however often it arrives. */
  readonly client_request_key?: string;
  /** For an export. */
  readonly format?: 'pdf' | 'xlsx';
}
