import { randomInt, randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';
import { maskDestinationAccount } from '@/records/payouts/destinationRules';
import { findInstitution } from '@/records/payouts/institutions';

import { Refusal } from './call';
import type { PaymentRequest, ProviderPayment } from './records/paymentRequests';
import type { Records } from './records/records';
import type { SelcomAccount, SelcomLine } from './records/selcomAccount';
import { bookRequestPayment, outstandingOf } from './requestPayments';

/** Selcom's fee for one payout, in shillings. */
export const PROVIDER_FEE = 1_500;

/** Whether the payout may have been sent. If so, it must not be sent again. */
export function wasSent({ payment }: PaymentRequest): boolean {
  return payment !== null && payment.state !== 'not_sent';
}

/** Sends a payout. The money leaves at once, even if the provider confirms the payout only later. */
export function sendPayout(records: Records, request: PaymentRequest): void {
  const transaction = `SLC${randomInt(1e9)}`;
  const amount = outstandingOf(records, request);
  if (!request.is_approved || amount === 0) throw new Refusal(422, 'There is nothing to pay.');
  if (request.provider === 'refuses') {
    request.payment = { state: 'not_sent', transaction, amount, checksLeft: 0 };
    return;
  }
  records.selcom.available -= amount + PROVIDER_FEE;
  request.payment = { state: 'pending', transaction, amount, checksLeft: 2 };
  if (request.provider === 'accepts') confirmPayout(records, request, request.payment);
}

/** Asks the provider for the payout's status. A slow provider confirms it only after several checks. */
export function checkPayout(records: Records, request: PaymentRequest): void {
  const { payment } = request;
  if (payment?.state !== 'pending') return;
  payment.checksLeft -= 1;
  if (payment.checksLeft === 0) confirmPayout(records, request, payment);
}

function confirmPayout(records: Records, request: PaymentRequest, payment: ProviderPayment): void {
  const { amount, transaction } = payment;
  payment.state = 'completed';
  bookPayouts(records.selcom, [{ payee: request.payee, amount }], businessDay(), transaction);
  bookRequestPayment(records, request, amount, businessDay());
}

/** Books payouts and their fee in the company's Selcom account. */
export function bookPayouts(
  selcom: SelcomAccount,
  payouts: readonly { readonly payee: string; readonly amount: number }[],
  date: string,
  reference: string,
): void {
  const enter = (line: Pick<SelcomLine, 'transaction_type' | 'amount' | 'recipient'>) => {
    selcom.books -= line.amount;
    selcom.lines.unshift({ id: randomUUID(), date, status: 'completed', direction: 'out', reference, ...line });
  };
  enter({ transaction_type: 'fee', amount: PROVIDER_FEE, recipient: null });
  for (const { payee, amount } of payouts) enter({ transaction_type: 'payout', amount, recipient: payee });
}

/** The last attempt to pay a request, in the form that all lists use. */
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

/** The payment confirmation that exists once the money has arrived. */
export function proofOf({ id, payee, payment, created_at, destination }: PaymentRequest) {
  const amount = payment?.amount ?? 0;
  return {
    id: `proof-${id}`,
    request_id: id,
    title: 'HARBO payment confirmation',
    disclaimer: "The provider has confirmed this payout. It isn't a tax receipt.",
    recipient: payee,
    destination_masked: maskDestinationAccount(destination?.account),
    institution_name: findInstitution(destination?.code)?.name,
    principal: amount,
    fees: PROVIDER_FEE,
    fee_payer: 'Company',
    total_debit: amount + PROVIDER_FEE,
    funding_account: 'Selcom disbursement',
    paid_at: created_at,
    provider_receipt: payment?.transaction,
    trans_id: payment?.transaction,
    money_sent: true,
  };
}
