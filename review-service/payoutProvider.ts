import { randomInt } from 'node:crypto';

import { maskDestinationAccount } from '@/records/payouts/destinationRules';
import { findInstitution } from '@/records/payouts/institutions';

import type { PaymentRequest } from './records/paymentRequests';
import type { SelcomAccount } from './records/selcomAccount';

/** What the provider takes for one payout, in TZS. */
export const PROVIDER_FEE = 1_500;

export function outstandingOf({ approved_amount, paid_amount, stopped }: PaymentRequest): number {
  return stopped ? 0 : approved_amount - paid_amount;
}

/** Whether it may have been sent: nobody sends it again. */
export function wasSent({ payment }: PaymentRequest): boolean {
  return payment !== null && payment.state !== 'not_sent';
}

/** Sends a request. Money leaves as soon as the provider takes it, also when it hasn't confirmed it yet. */
export function sendPayout(selcom: SelcomAccount, request: PaymentRequest): void {
  const transaction = `SLC${randomInt(1e9)}`;
  if (request.provider === 'refuses') {
    request.payment = { state: 'not_sent', transaction, checksLeft: 0 };
    return;
  }
  const isConfirmed = request.provider === 'accepts';
  selcom.available -= outstandingOf(request) + PROVIDER_FEE;
  request.payment = { state: isConfirmed ? 'completed' : 'pending', transaction, checksLeft: 2 };
  if (isConfirmed) request.paid_amount = request.approved_amount;
}

/** Asks the provider what became of a request. A slow one knows it after some questions. */
export function checkPayout(request: PaymentRequest): void {
  const { payment } = request;
  if (payment?.state !== 'pending') return;
  payment.checksLeft -= 1;
  if (payment.checksLeft > 0) return;
  payment.state = 'completed';
  request.paid_amount = request.approved_amount;
}

/** The last attempt to pay a request, as every list tells it. */
export function attemptOf({ id, payee, payment }: PaymentRequest) {
  if (!payment) return null;
  const { state, transaction } = payment;
  const told = { id, payee, transId: transaction };
  switch (state) {
    case 'completed':
      return { ...told, paid: true, status: 'completed', providerRef: transaction };
    case 'pending':
      return { ...told, status: 'pending', checkStatus: true, message: 'The provider has not confirmed it yet.' };
    case 'not_sent':
      return { ...told, status: 'not_sent', not_sent: true, message: 'The receiving account refused the payment.' };
  }
}

/** What the server stores once the money has arrived. */
export function proofOf({
  id,
  payee,
  approved_amount,
  payment,
  created_at,
  destination,
}: Pick<PaymentRequest, 'id' | 'payee' | 'approved_amount' | 'payment' | 'created_at' | 'destination'>) {
  return {
    id: `proof-${id}`,
    request_id: id,
    title: 'HARBO payment confirmation',
    disclaimer: 'The provider has confirmed this payout. It is no tax receipt.',
    recipient: payee,
    destination_masked: maskDestinationAccount(destination?.account),
    institution_name: findInstitution(destination?.code)?.name,
    principal: approved_amount,
    fees: PROVIDER_FEE,
    fee_payer: 'Company',
    total_debit: approved_amount + PROVIDER_FEE,
    funding_account: 'Selcom disbursement',
    paid_at: created_at,
    provider_receipt: payment?.transaction,
    trans_id: payment?.transaction,
    money_sent: true,
  };
}
