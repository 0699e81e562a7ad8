/*
 * Takes one payment request from choosing an account, through the quote, to the payout and its
 * confirmation. giveDestination clears the quote, selcom-preview sets it, and selcom-execute
 * refuses to send without it. wasSent is the turning point: after it holds, the account can't
 * change, the request can't be cancelled, and another execute doesn't send again. Preview, execute
 * and status all answer with ownReview, so the client sees the same shape at each step.
 */
import { findInstitution } from '@/records/payouts/institutions';

import { type Call, endpoints, refuse, reply } from '../call';
import { flag, optional, readFields, record, recordAt, recordIn, text } from '../fields';
import { attemptOf, checkPayout, PROVIDER_FEE, proofOf, sendPayout, wasSent } from '../payoutProvider';
import type { PaymentRequest } from '../records/paymentRequests';
import { outstandingOf } from '../requestPayments';
import { seesRequests } from '../rights';

/** Account holders' names. The last digit of the account number decides which one a look-up finds. */
const HOLDERS = ['ASHA MWAKALINGA', 'JUMA KESSY', 'NEEMA SWAI', 'BARAKA MUSHI', 'REHEMA LEMA'];

export const payoutRequestEndpoints = endpoints()
  .get('/payments/selcom/verification-status', (call) => {
    const { lookupsPaused } = call.var.side.records.selcom;
    return reply(call, {
      explicitVerificationPermitted: !lookupsPaused,
      paused: lookupsPaused,
      supportQuestion: lookupsPaused ? 'Ask Selcom why it has stopped name look-ups for this credential.' : '',
    });
  })
  .post('/truck-owner/payout-lookup', async (call) => {
    const { account } = await readFields(call, { institution_code: text, account: text });
    // A pause is a normal reply with a message for the field, not a refusal, so the form can go on
    // without a name.
    if (call.var.side.records.selcom.lookupsPaused) {
      return reply(call, { lookup_throttled: true, field_message: 'Name look-ups are paused until noon.' });
    }
    // An account that ends in 7 gives 7 % 5 = 2, the third name, so the same number always finds
    // the same holder. If the last character isn't a digit, the index is NaN and lookup_name is
    // undefined.
    return reply(call, { lookup_name: HOLDERS[Number(account.at(-1)) % HOLDERS.length] });
  })
  .patch('/staff-expenses/payment-requests/:id/destination', giveDestination)
  .post('/truck-owner/payout-requests/:id/destination', giveDestination)
  .post('/staff-expenses/payment-requests/:id/cancel', cancel)
  .post('/truck-owner/payout-requests/:id/cancel-authorised', cancel)
  .post('/truck-owner/payout-requests/:id/selcom-preview', async (call) => {
    const request = requestAt(call);
    const { refresh } = await readFields(call, { refresh: flag });
    // Without refresh, the call only shows the current state. A quote is never cleared here, only
    // in giveDestination.
    if (refresh) request.is_quoted = true;
    return reply(call, ownReview(call, request));
  })
  .post('/truck-owner/payout-requests/:id/selcom-execute', (call) => {
    const request = requestAt(call);
    if (!request.is_quoted) return refuse(call, 422, 'Verify the payment first.');
    // A request that was already sent skips the payout and goes on to the answer, so a repeated
    // call shows the current state instead of paying twice. The 504 below depends only on the
    // provider value, so a repeat gets it too.
    if (!wasSent(request)) sendPayout(call.var.side.records, request);
    return request.provider === 'stays silent'
      ? refuse(call, 504, 'The provider did not answer.')
      : reply(call, ownReview(call, request));
  })
  .post('/truck-owner/payout-requests/:id/selcom-status', (call) => {
    const request = requestAt(call);
    checkPayout(call.var.side.records, request);
    return reply(call, ownReview(call, request));
  })
  .get('/truck-owner/payout-requests/:id', (call) => {
    const request = requestAt(call);
    const { purpose, created_at, payee, payment } = request;
    // Tested in place and not with the isDelivered function, which this constant hides: TypeScript
    // narrows payment through the constant, so payment.transaction needs no further check.
    const isDelivered = payment?.state === 'completed';
    return reply(call, {
      purpose,
      attachment_name: null,
      events: [{ id: 1, created_at, action: 'Requested', actor_id: payee }],
      provider_receipt: isDelivered ? payment.transaction : null,
      money_delivered: isDelivered,
    });
  })
  .get('/payments/selcom/proofs', (call) => {
    const { receipt, request_id } = call.req.query();
    const proofs = proofsFor(call);
    // Without a filter, the answer is the whole array. With one, it is an object with a single
    // proof, or null if nothing matches. If both filters are sent, the receipt decides and
    // request_id is ignored.
    if (!receipt && !request_id) return reply(call, proofs);
    const proof = proofs.find((one) => (receipt ? one.provider_receipt === receipt : one.request_id === request_id));
    return reply(call, { proof: proof ?? null });
  })
  .get('/payments/selcom/proofs/:id', (call) => reply(call, recordAt(call, proofsFor(call), 'confirmation')));

function requestAt(call: Call): PaymentRequest {
  return recordAt(call, call.var.side.records.paymentRequests, 'request');
}

/** Payment confirmations for requests that the user can see. */
function proofsFor(call: Call) {
  const { paymentRequests } = call.var.side.records;
  // Filters before mapping, so proofOf only gets requests whose payment is completed.
  return paymentRequests.filter((request) => isDelivered(request) && seesRequests(call, request.type)).map(proofOf);
}

function isDelivered({ payment }: PaymentRequest): boolean {
  return payment?.state === 'completed';
}

/** Sets the account for a request. If it replaces another account, the request must be approved again. */
async function giveDestination(call: Call) {
  const request = requestAt(call);
  if (wasSent(request)) return refuse(call, 422, 'This request was already sent.');
  const { payoutDestinations } = call.var.side.records;
  const { saved_destination_id: saved, destination: typed } = await readFields(call, {
    saved_destination_id: optional(recordIn(payoutDestinations)),
    destination: optional(record({ institution_code: text, account: text })),
  });
  // A saved destination wins over a typed one, for both the account and the institution. If
  // neither was sent, both values are empty and the check below refuses the call.
  const account = saved?.account_or_msisdn ?? typed?.account ?? '';
  const institution = findInstitution(saved?.institution_code ?? typed?.institution_code ?? '');
  // Saved accounts are tested like typed ones: 8 to 18 digits and nothing else. 0712345678 passes,
  // but the same number with spaces or a plus sign doesn't.
  if (!institution || !/^\d{8,18}$/.test(account)) return refuse(call, 422, "This account can't receive payments.");
  // True whenever the request already had a destination. The numbers aren't compared, so sending
  // the same account again also withdraws the approval. The first destination leaves the approval
  // as it is.
  const isOther = request.destination !== null;
  if (isOther) request.is_approved = false;
  request.destination = { code: institution.code, account };
  // The quote was made for the earlier account, so it can't carry over. selcom-execute refuses
  // until a new preview sets it again.
  request.is_quoted = false;
  return reply(call, { approval_invalidated: isOther });
}

async function cancel(call: Call) {
  const request = requestAt(call);
  if (wasSent(request)) return refuse(call, 422, 'This request was already sent.');
  // The reason is read before the state changes, so a form that fails its checks leaves the
  // request open.
  await readFields(call, { reason: text });
  request.stopped = 'rejected';
  return reply(call, {}, 'Request cancelled.');
}

function ownReview(call: Call, request: PaymentRequest) {
  const { payee, purpose, payment, is_quoted, is_approved, destination, approved_amount } = request;
  const attempt = attemptOf(request);
  // When nothing is outstanding, the zero falls through to approved_amount. A fully paid request
  // therefore still shows its amount in the review instead of 0.
  const owed = outstandingOf(call.var.side.records, request) || approved_amount;
  // Until there is a quote, the fee and the total debit are marked as unknown and carry no amount,
  // so they can't be taken for zero.
  const known = (amount: number) => ({ known: is_quoted, amount: is_quoted ? amount : undefined });
  // Only pending and not_sent give a workflow state, and the latter is reported as failed. A
  // completed payment has no workflow state and shows in money_sent instead.
  return {
    payment_workflow_state:
      payment?.state === 'pending' ? 'pending' : payment?.state === 'not_sent' ? 'failed' : undefined,
    money_sent: isDelivered(request),
    quote_complete: is_quoted,
    named_send_authorised: is_approved,
    note: attempt && 'message' in attempt ? attempt.message : undefined,
    requester_name: payee,
    recipient_name: payee.toUpperCase(),
    recipient_account: destination?.account,
    outstanding: owed,
    fees: known(PROVIDER_FEE),
    total_debit: known(owed + PROVIDER_FEE),
    live_available_balance: call.var.side.records.selcom.available,
    purpose,
  };
}
