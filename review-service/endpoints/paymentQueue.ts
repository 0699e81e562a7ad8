/*
 * Builds the lists of what is still to be paid and takes requests through preview, execution and
 * status check. The steps share state through the request records: preview can set is_quoted,
 * execute passes a request to sendPayout, and check-status runs checkPayout before it reads the
 * attempt. What is owed on a request comes from outstandingOf, while seesRequests and canSendMoney
 * decide which rows a user gets and whether they are marked as payable.
 */
import { type Call, endpoints, refuse, reply } from '../call';
import { flag, listOf, readFields, recordIn } from '../fields';
import { pageOf, sumOf } from '../listPages';
import { attemptOf, checkPayout, PROVIDER_FEE, sendPayout, wasSent } from '../payoutProvider';
import type { PaymentRequest } from '../records/paymentRequests';
import type { StockOrder } from '../records/stock';
import { outstandingOf } from '../requestPayments';
import { canSendMoney, seesRequests } from '../rights';

/** Unpaid orders and approved requests, and their payment through Selcom. */
export const paymentQueueEndpoints = endpoints()
  .get('/payments/selcom/settlement/eligible', (call) => {
    const { stockOrders } = call.var.side.records;
    // The filter makes a new array, so the in-place sort by order_date doesn't reorder the stored
    // stock orders. The seesRequests test doesn't depend on the order: a user without the right to
    // see supplier payments gets no orders at all.
    const rows =
      call.req.query('kind') === 'stock_order'
        ? stockOrders
            .filter(({ unpaid_amount }) => unpaid_amount > 0 && seesRequests(call, 'supplier_payment'))
            .sort((a, b) => a.order_date.localeCompare(b.order_date))
            .map((order) => eligibleOrder(call, order))
        : requestsFor(call)
            .filter((request) => isSettled(request) && request.is_approved && isOwed(call, request))
            .map((request) => eligibleRequest(call, request));
    const channels = ['supplier_available_funds', 'cash_bank', 'selcom_disbursement'];
    // The reason depends on the user and not on the row, so it is worked out once. An empty note
    // makes batchEligible true on every item.
    const note = whyNotPaid(call);
    return reply(call, {
      channels: channels.map((id) => ({ id, enabled: true })),
      items: pageOf<object>(call, rows).items.map((row) => ({ ...row, batchEligible: !note, note })),
    });
  })
  .get('/requests-approvals/awaiting-payment', (call) => {
    const { type, include_qa } = call.req.query();
    // Without a type, requests of all types pass. The include_qa value is the raw query text, so
    // any non-empty value keeps the payees that start with "QA TEST".
    const requests = requestsFor(call).filter(
      (request) => (!type || request.type === type) && (include_qa || !request.payee.startsWith('QA TEST')),
    );
    // Both lists come from the same filtered requests but are tested separately: one by the
    // outstanding amount, the other by the payment's state. Only the owed list is paged.
    const owed = requests.filter((request) => isOwed(call, request));
    const paid = requests.filter(({ payment }) => payment?.state === 'completed');
    return reply(call, {
      items: pageOf(call, owed).items.map((request) => awaitingRow(call, request)),
      paid_notices: paid.map(({ id, payee, currency, payment }) => {
        return { id, payee, currency, amount: payment?.amount, receipt: payment?.transaction };
      }),
    });
  })
  .post('/requests-approvals/awaiting-payment/preview', async (call) => {
    const { ids: requests, retry_verification: isAsked } = await readFields(call, {
      ...namedRequests(call),
      retry_verification: flag,
    });
    const { available, lookupsPaused } = call.var.side.records.selcom;
    // A quote is set only on demand and only while look-ups are running. While they are paused,
    // requests that were quoted earlier keep their quote, so the preview can still be complete.
    if (isAsked && !lookupsPaused) {
      for (const request of requests) request.is_quoted = true;
    }
    // One request without a quote makes the whole preview incomplete. An empty list counts as
    // quoted, but can_execute stays false because it also needs exactly one request.
    const isQuoted = requests.every(({ is_quoted }) => is_quoted);
    const [first] = requests;
    return reply(call, {
      verified_recipient: isQuoted ? first?.payee : undefined,
      payment_groups: requests.map(({ id, payee, purpose, destination }) => {
        // Replaces each digit that has three more digits right after it, so the last three stay
        // readable: 0712345678 becomes •••••••678. A request without a destination gives
        // undefined.
        const masked = destination?.account.replace(/\d(?=\d{3})/g, '•');
        return { key: id, requester_name: payee, reason: purpose, masked_destination: masked };
      }),
      fees: isQuoted ? { known: true, amount: PROVIDER_FEE * requests.length } : { known: false },
      available_funds: available,
      fee_payer_label: 'Company',
      quote_complete: isQuoted,
      can_execute: isQuoted && requests.length === 1,
      selcom_configured: true,
      live_selcom_send: false,
      sandbox_process_enabled: true,
      explicit_verification_permitted: !isQuoted && !lookupsPaused,
      lookup_throttled: !isQuoted && lookupsPaused,
      last_attempt: first && attemptOf(first),
    });
  })
  .post('/requests-approvals/awaiting-payment/execute', async (call) => {
    const { ids: requests, confirm_send } = await readFields(call, { ...namedRequests(call), confirm_send: flag });
    // The preview accepts several requests, but sending takes exactly one, and confirm_send must
    // be set. Both are checked before any money moves.
    if (requests.length !== 1 || !confirm_send) return refuse(call, 422, 'Send one request at a time.');
    // A request that was already sent is answered as a duplicate and never reaches sendPayout, so
    // repeating the call doesn't pay it twice.
    const results = requests.map((request) => {
      if (wasSent(request)) {
        return { id: request.id, payee: request.payee, duplicate: true, message: 'This request was already sent.' };
      }
      sendPayout(call.var.side.records, request);
      return attemptOf(request);
    });
    // This is tested after sendPayout has run, so a 504 doesn't mean that nothing happened. The
    // request keeps whatever state sendPayout gave it, and check-status can then be used to learn
    // the outcome.
    const isSilent = requests.some(({ provider }) => provider === 'stays silent');
    return isSilent ? refuse(call, 504, 'The provider did not answer.') : reply(call, { sent: true, results });
  })
  .post('/requests-approvals/awaiting-payment/check-status', async (call) => {
    const { ids: requests } = await readFields(call, namedRequests(call));
    // All requests are checked before the results are built, so that attemptOf reads the updated
    // state. A request without an attempt gets a not_sent row instead of being left out.
    for (const request of requests) checkPayout(call.var.side.records, request);
    const results = requests.map((request) => {
      const { id, payee } = request;
      return attemptOf(request) ?? { id, payee, not_sent: true, message: 'Selcom has no payment for this request.' };
    });
    return reply(call, { results });
  });

/** All requests that the user can see, including those that somebody else pays. */
function requestsFor(call: Call): readonly PaymentRequest[] {
  return call.var.side.records.paymentRequests.filter(({ type }) => seesRequests(call, type));
}

/** The reason why the user can't pay. Empty if they can. */
function whyNotPaid(call: Call): string {
  return canSendMoney(call) ? '' : 'Only finance can pay this.';
}

/** Truck owners' requests are paid elsewhere, except those with their own review screen. */
function isSettled({ type, has_own_review }: PaymentRequest): boolean {
  return type !== 'owner_payout' || has_own_review;
}

/**
 * Both queues use this test, so a request drops out of them as soon as outstandingOf reaches zero,
 * whatever its payment state says.
 */
function isOwed(call: Call, request: PaymentRequest): boolean {
  return outstandingOf(call.var.side.records, request) > 0;
}

/**
 * Uses the same keys for outstanding, paid and original amounts as eligibleRequest, so a client
 * can show both kinds of row in one way. Orders are always given in TZS.
 */
function eligibleOrder(call: Call, order: StockOrder) {
  return {
    kind: 'stock_order',
    id: order.id,
    reference: order.order_number,
    payee: order.supplier.supplier_name,
    currency: 'TZS',
    outstanding: order.unpaid_amount,
    paid: order.paid_amount,
    original: order.total_order_price,
    orderDate: order.order_date,
    description: order.description,
    ...supplierFunds(call, order.supplier_id),
  };
}

function eligibleRequest(call: Call, request: PaymentRequest) {
  const { id, payee, reference, purpose, currency, approved_amount, paid_amount, requester, destination } = request;
  // Every type other than owner_payout is reported as payment_request, and requestType keeps the
  // exact one. If there is no supplier_id, the last spread adds nothing, so the supplier keys are
  // absent rather than empty.
  return {
    kind: request.type === 'owner_payout' ? 'owner_payout' : 'payment_request',
    namedSelcom: request.has_own_review,
    id,
    payee,
    reference,
    purpose,
    description: purpose,
    currency,
    outstanding: outstandingOf(call.var.side.records, request),
    paid: paid_amount,
    original: approved_amount,
    requestType: request.type,
    requesterId: requester.id,
    requesterRole: requester.role,
    institutionCode: destination?.code,
    destinationFingerprint: destination?.account,
    lastAttempt: attemptOf(request),
    ...(request.supplier_id && supplierFunds(call, request.supplier_id)),
  };
}

function awaitingRow(call: Call, request: PaymentRequest) {
  const { id, type, payee, reference, purpose, currency, approved_amount, paid_amount, requester, destination } =
    request;
  // Approval comes first: an unapproved request says "Waiting approval" even to a user who
  // couldn't pay it anyway. An approved one gets the user's own reason, and an empty reason makes
  // pay_eligible true.
  const reason = request.is_approved ? whyNotPaid(call) : 'Waiting approval';
  return {
    id,
    category: type,
    payee,
    display_reference: reference,
    purpose,
    currency,
    requested_amount: approved_amount,
    approved_amount,
    paid_amount,
    outstanding_amount: outstandingOf(call.var.side.records, request),
    created_at: request.created_at,
    pay_eligible: !reason,
    pay_ineligible_reason: reason,
    requester_id: requester.id,
    requester_role: requester.role,
    supplier_id: request.supplier_id,
    supplier_available: request.supplier_id && supplierFunds(call, request.supplier_id).supplierAvailable,
    destination_institution_code: destination?.code,
    destination_account_fingerprint: destination?.account,
    last_attempt: attemptOf(request),
  };
}

/**
 * Filters and sums instead of finding one supplier, so an id without a match leaves an empty list
 * to add up and not an undefined supplier to read from.
 */
function supplierFunds(call: Call, supplierId: string) {
  const suppliers = call.var.side.records.suppliers.filter(({ id }) => id === supplierId);
  return { supplierId, supplierAvailable: sumOf(suppliers, ({ available_amount }) => available_amount) };
}

/**
 * The field is called ids in the form, but recordIn turns each id into its payment request. This
 * is why the handlers rename it to requests and work on the records directly.
 */
function namedRequests(call: Call) {
  return { ids: listOf(recordIn(call.var.side.records.paymentRequests)) };
}
