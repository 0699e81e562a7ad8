import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { Submission } from '@/core/http/submissionMemory';
import type { RecordName } from '@/core/http/unconfirmedSubmission';

import {
  type BillPaidAmount,
  type BillPaymentItem,
  billPaymentTitle,
  readUnifiedPaymentResult,
  type UnifiedPaymentRequest,
} from './billPayment';

export const BILL_PAYMENTS_PATH = '/hr/payroll/unified-payments';

const RECORDS: Readonly<Record<BillPaymentItem['kind'], 'monthly-expense' | 'personal-expense' | 'rent'>> = {
  monthly_expense: 'monthly-expense',
  personal_expense: 'personal-expense',
  rent: 'rent',
};

const recordsOf = (parts: readonly BillPaymentItem[]): readonly RecordName[] =>
  parts.map(({ kind, id }) => `${RECORDS[kind]}:${id}` as const);

/** A payment of bills, and their rows in the list, which later show whether it was recorded. */
export interface BillPaymentDetails {
  readonly payment: UnifiedPaymentRequest;
  readonly rows: readonly BillPaidAmount[];
  /** The month whose list has these bills. Empty for bills that belong to no month. */
  readonly month: string;
}

export function buildBillSubmission(token: string, { payment, rows, month }: BillPaymentDetails): Submission {
  return {
    path: BILL_PAYMENTS_PATH,
    content: { ...payment, rows, month },
    title: billPaymentTitle(payment.extras.map(({ amount }) => amount)),
    records: recordsOf(payment.extras),
    // For this request, the server only looks for the key in the body.
    send: ({ idempotencyKey }) =>
      mutateAuthedResource(
        'POST',
        BILL_PAYMENTS_PATH,
        token,
        { confirm: true, ...payment, client_request_key: idempotencyKey },
        { skipAutoRetry: true, max429Retries: 0 },
      ),
    judge: (answer) => (readUnifiedPaymentResult(answer).isWritten ? 'booked' : 'refused'),
  };
}
