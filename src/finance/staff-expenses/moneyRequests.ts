import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { codeToWords } from '@/core/text/codeToWords';
import {
  type ExpensePaymentDraft,
  emptyExpensePayment,
  expensePaymentPayload,
} from '@/records/funding/expensePaymentDraft';

import { formatWholeOrZero, type StaffExpenseLine } from './staffExpenseLine';

/** A request for a full or partial payment of a booked expense. */
export interface PaymentRequest {
  readonly id: string;
  readonly supplierName: string;
  readonly amount: number;
  readonly currency: string;
  readonly status: string;
  readonly createdBy: string;
  readonly postedExpenseId: string;
  /** True if the payment was sent through Selcom, even if unconfirmed. Nobody may settle the request by hand then. */
  readonly isSent: boolean;
}

/** A request to move money from one supplier's funds to another's. */
export interface TransferRequest {
  readonly id: string;
  readonly from: string;
  readonly to: string;
  readonly amount: number;
  readonly currency: string;
  readonly status: string;
  readonly channel: string;
  readonly reason: string;
}

export interface MoneyRequests {
  readonly payments: readonly PaymentRequest[];
  readonly transfers: readonly TransferRequest[];
}

export async function fetchMoneyRequests(token: string): Promise<MoneyRequests> {
  const reply = await fetchAuthedResource('/staff-expenses/inbox', token);
  const { payment_requests, transfer_requests } = isJsonRecord(reply) ? reply : {};
  return {
    payments: readRecords(payment_requests).map(readPaymentRequest),
    transfers: readRecords(transfer_requests).map(readTransferRequest),
  };
}

export function readPaymentRequest(row: JsonRecord): PaymentRequest {
  return {
    id: fieldText(row.id),
    supplierName: fieldText(row.supplier_name),
    amount: amountValue(row.amount),
    currency: fieldText(row.currency),
    status: fieldText(row.status),
    createdBy: fieldText(row.created_by),
    postedExpenseId: fieldText(row.posted_expense_id),
    isSent: ['processing', 'paid'].includes(fieldText(row.payment_state)),
  };
}

function readTransferRequest(row: JsonRecord): TransferRequest {
  return {
    id: fieldText(row.id),
    from: fieldText(row.from_supplier_name),
    to: fieldText(row.to_supplier_name),
    amount: amountValue(row.amount),
    currency: fieldText(row.currency),
    status: fieldText(row.status),
    channel: fieldText(row.channel),
    reason: fieldText(row.reason),
  };
}

/** True if the request is approved and no payment was sent for it. */
export function canSettlePaymentRequest({ status, isSent }: PaymentRequest): boolean {
  return status === 'authorised' && !isSent;
}

/** Tells a user who got no answer how the request stands now. */
export function requestStatusMessage(
  requests: readonly { readonly id: string; readonly status: string }[],
  id: string,
) {
  const request = requests.find((one) => one.id === id);
  return request ? `The request is ${codeToWords(request.status)} now.` : 'The request is no longer listed.';
}

/** How a line is to be paid, as the user has typed it. */
export type PaymentDraft = ExpensePaymentDraft;

/** The payment form of a line. The payment date is today unless the user has chosen another. */
export function paymentDraft(typed: PaymentDraft | undefined, today: string): PaymentDraft {
  return typed
    ? { ...typed, payDate: typed.payDate || today }
    : { ...emptyExpensePayment(today), intent: 'request_payment' };
}

const CHANNELS: Partial<Readonly<Record<PaymentDraft['funding'], string>>> = {
  selcom_disbursement: 'mobile_money',
  bank: 'bank',
};

export function paymentKeyParts({ id }: StaffExpenseLine, { amount }: PaymentDraft): readonly string[] {
  return ['later-pay', id, amount];
}

export function buildPaymentRequestBody(line: StaffExpenseLine, draft: PaymentDraft): JsonRecord {
  return {
    staff_expense_entry_id: line.id,
    ...(line.postedExpenseId && { posted_expense_id: line.postedExpenseId }),
    ...(line.postedExpenseKind && { posted_expense_kind: line.postedExpenseKind }),
    amount: parseAmountInput(draft.amount),
    payout_channel: CHANNELS[draft.funding] ?? 'internal',
    // The expense is already in the books, so only its payment is requested.
    ...expensePaymentPayload({ ...draft, intent: 'request_payment' }),
  };
}

export function matchesPaymentRequest({ postedExpenseId, amount }: PaymentRequest, body: JsonRecord): boolean {
  return postedExpenseId === fieldText(body.posted_expense_id) && amount === body.amount;
}

/** How many installments of this amount may already be paid. The server no longer lists paid requests. */
export function estimatePaidInstallments({ total, unpaid }: StaffExpenseLine, amount: number): number {
  return amount > 0 ? Math.max(0, Math.floor((total - unpaid) / amount)) || 0 : 0;
}

export interface TransferForm {
  readonly from: string;
  readonly to: string;
  readonly amount: string;
  readonly reason: string;
  readonly channel: 'internal' | 'selcom';
}

export const EMPTY_TRANSFER_FORM: TransferForm = { from: '', to: '', amount: '', reason: '', channel: 'internal' };

export function buildTransferRequestBody({ from, to, amount, reason, channel }: TransferForm): JsonRecord {
  return { from_supplier_id: from, to_supplier_id: to, amount: parseAmountInput(amount), reason, channel };
}

export function transferKeyParts({ from, to, amount, reason }: TransferForm): readonly string[] {
  return [from, to, amount, reason];
}

export function formatAmountWithCurrency({
  amount,
  currency,
}: {
  readonly amount: number;
  readonly currency: string;
}): string {
  return `${formatWholeOrZero(amount)} ${currency}`.trim();
}
