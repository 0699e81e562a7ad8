import { fieldText } from '@/core/json/jsonRecord';
import { memoizeLast } from '@/core/json/memoizeLast';
import { parseAmountInput } from '@/core/money/amountTyping';
import { createTypedRequest, type TypedRequest } from '@/core/requests/typedRequest';
import {
  type ReceiveDestinationChoice,
  readReceiveDestination,
  receiveDestinationBody,
} from '@/records/payouts/receiveDestination';

export interface PayRequestDraft {
  readonly kind: 'advance' | 'salary';
  readonly amount: string;
  readonly reason: string;
  /** Always null in the HR module, which doesn't ask for a destination. */
  readonly destination: ReceiveDestinationChoice;
}

export const PAY_REQUESTS_PATH = '/hr/pay-requests';

/** The user's draft of a request for an advance or salary. */
export const typedPayRequest: (token: string) => TypedRequest<PayRequestDraft> = memoizeLast((token: string) =>
  createTypedRequest<PayRequestDraft>(token, {
    name: 'harbo.payRequest',
    path: PAY_REQUESTS_PATH,
    empty: { kind: 'advance', amount: '', reason: '', destination: null },
    readDraft: ({ kind, amount, reason, destination }) => ({
      kind: kind === 'salary' ? kind : 'advance',
      amount: fieldText(amount),
      reason: fieldText(reason),
      destination: readReceiveDestination(destination),
    }),
    leftOf: (sent) => ({ ...sent, amount: '', reason: '' }),
    contentOf: ({ kind, amount, reason, destination }) => ({
      kind,
      amount: parseAmountInput(amount),
      reason,
      ...receiveDestinationBody(destination),
    }),
    sent: [
      'Ombi limetumwa. HR italikagua. Bado hujalipwa.',
      'Request sent. HR will review it. You have not been paid yet.',
    ],
    failed: ['Ombi halikutumwa. Jaribu tena.', 'Request was not submitted.'],
  }),
);
