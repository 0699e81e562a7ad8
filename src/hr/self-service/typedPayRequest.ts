import { fieldText } from '@/core/json/jsonRecord';
import { keepWhile } from '@/core/json/keepWhile';
import { parseAmountInput } from '@/core/money/amountTyping';
import { createTypedRequest, type TypedRequest } from '@/core/requests/typedRequest';
import {
  type ReceiveDestinationChoice,
  readReceiveDestination,
  receiveDestinationBody,
} from '@/records/payouts/receiveDestination';

export interface PayDraft {
  readonly kind: 'advance' | 'salary';
  readonly amount: string;
  readonly reason: string;
  /** Null in HR's own module: there, HR knows where the money goes. */
  readonly destination: ReceiveDestinationChoice;
}

export const PAY_REQUESTS = '/hr/pay-requests';

/** The user's request for an advance or for salary, as he types it. */
export const typedPayRequest: (token: string) => TypedRequest<PayDraft> = keepWhile((token: string) =>
  createTypedRequest<PayDraft>(token, {
    name: 'harbo.payRequest',
    path: PAY_REQUESTS,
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
    sent: ['Ombi limetumwa. HR italiangalia; bado hujalipwa.', 'Request sent. HR reviews it; nothing was paid.'],
    failed: ['Ombi halikutumwa. Jaribu tena.', 'Request was not submitted.'],
  }),
);
