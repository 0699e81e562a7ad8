import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';
import type { RequestSummaryKind, RequestSummarySource } from '@/records/requests/requestSummary';

import { type HrText, hrWordsToSwahili } from './hrWords';

/** An employee's request to HR for money. It doesn't pay anything by itself. */
export interface HrPayRequest {
  readonly id: string;
  readonly kind: string;
  readonly amount: number;
  readonly status: string;
  readonly reason: string;
  /** Id of the user who made the request. */
  readonly requestedBy: string;
}

export function readPayRequest(row: JsonRecord): HrPayRequest {
  return {
    id: fieldText(row.id),
    kind: fieldText(row.kind),
    amount: amountOrZero(row.amount),
    status: fieldText(row.status),
    reason: fieldText(row.reason),
    requestedBy: fieldText(row.requested_by),
  };
}

export function payRequestLine({ kind, amount, status }: HrPayRequest, t: HrText): string {
  const words = (code: string) => t(hrWordsToSwahili(code), code);
  return `${words(kind)} · ${formatWholeShillings(amount)} · ${words(status)}`;
}

/** A summary of the request for sharing. HR doesn't send money itself, so the summary never looks like a receipt. */
export function hrShareRow(request: HrPayRequest, requester: string): RequestSummarySource {
  const { id, reason, amount, status } = request;
  const isSettled = status === 'paid' || status === 'recorded';
  const settled = isSettled ? amount : 0;
  return {
    id,
    display_reference: id,
    requester_name: requester || 'Requester',
    purpose: reason,
    currency: 'TZS',
    requested_amount: amount,
    approved_amount: isSettled || status === 'approved' ? amount : 0,
    paid_amount: settled,
    outstanding_amount: amount - settled,
    current_status_label: status,
    money_delivered: false,
    ledger_recorded_amount: settled,
    money_sent_amount: 0,
  };
}

export function hrShareCategory({ kind }: HrPayRequest): RequestSummaryKind {
  return kind === 'advance' ? 'salary_advance' : 'salary_payment';
}
