import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { RecordName } from '@/core/http/openSubmission';
import type { Submission } from '@/core/http/submissionMemory';

import {
  type BillMark,
  type BillPart,
  paymentTitle,
  readUnifiedPaymentResult,
  type UnifiedPaymentRequest,
} from './billPayment';

export const BILL_PAYMENTS = '/hr/payroll/unified-payments';

const RECORDS: Readonly<Record<BillPart['kind'], 'monthly-expense' | 'personal-expense' | 'rent'>> = {
  monthly_expense: 'monthly-expense',
  personal_expense: 'personal-expense',
  rent: 'rent',
};

const recordsOf = (parts: readonly BillPart[]): readonly RecordName[] =>
  parts.map(({ kind, id }) => `${RECORDS[kind]}:${id}` as const);

/** A payment of bills, and their rows in the list, which later show whether it was recorded. */
export interface BillsPaid {
  readonly payment: UnifiedPaymentRequest;
  readonly rows: readonly BillMark[];
  /** The month whose list has these bills. Empty for bills that belong to no month. */
  readonly month: string;
}

export function billSubmission(token: string, { payment, rows, month }: BillsPaid): Submission {
  return {
    path: BILL_PAYMENTS,
    content: { ...payment, rows, month },
    title: paymentTitle(payment.extras.map(({ amount }) => amount)),
    records: recordsOf(payment.extras),
    // For this request, the server only looks for the key in the body.
    send: ({ idempotencyKey }) =>
      mutateAuthedResource(
        'POST',
        BILL_PAYMENTS,
        token,
        { confirm: true, ...payment, client_request_key: idempotencyKey },
        { sentOnce: true, max429Retries: 0 },
      ),
    judge: (answer) => (readUnifiedPaymentResult(answer).isWritten ? 'booked' : 'refused'),
  };
}
