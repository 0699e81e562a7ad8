import { randomInt } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, reply } from '../call';
import { pageOf, sumOf } from '../listPages';
import type { PaymentRequest } from '../records/paymentRequests';
import type { StockOrder } from '../records/stock';

/** What the provider takes for one payout, in TZS. */
export const PROVIDER_FEE = 1_500;

/** What waits to be paid, and how the provider pays approved requests. */
export const paymentQueueEndpoints = endpoints()
  .get('/payments/selcom/settlement/eligible', (call) => {
    const { stockOrders, paymentRequests } = call.var.side.records;
    const rows =
      call.req.query('kind') === 'stock_order'
        ? stockOrders
            .filter(({ unpaid_amount }) => unpaid_amount > 0)
            .sort((a, b) => a.order_date.localeCompare(b.order_date))
            .map((order) => eligibleOrder(call, order))
        : paymentRequests
            .filter((request) => request.type !== 'owner_payout' && request.is_approved && isOwed(request))
            .map((request) => eligibleRequest(call, request));
    const channels = ['supplier_available_funds', 'cash_bank', 'selcom_disbursement'];
    return reply(call, {
      channels: channels.map((id) => ({ id, enabled: true })),
      items: pageOf<object>(call, rows).items,
    });
  })
  .get('/requests-approvals/awaiting-payment', (call) => {
    const { type, include_qa } = call.req.query();
    const requests = call.var.side.records.paymentRequests.filter(
      (request) => (!type || request.type === type) && (include_qa || !request.payee.startsWith('QA TEST')),
    );
    const paid = requests.filter(({ payment }) => payment?.state === 'completed');
    return reply(call, {
      items: pageOf(call, requests.filter(isOwed)).items.map((request) => awaitingRow(call, request)),
      paid_notices: paid.map(({ id, payee, currency, approved_amount, payment }) => {
        return { id, payee, currency, amount: approved_amount, receipt: payment?.transaction };
      }),
    });
  })
  .post('/requests-approvals/awaiting-payment/preview', async (call) => {
    const body = await readBody(call);
    const requests = named(call, body.ids);
    if (body.retry_verification === true) for (const request of requests) request.is_quoted = true;
    const isQuoted = requests.every(({ is_quoted }) => is_quoted);
    const { available } = call.var.side.records.selcom;
    const [first] = requests;
    return reply(call, {
      verified_recipient: isQuoted ? first?.payee : undefined,
      payment_groups: requests.map(({ id, payee, purpose, destination }) => {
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
      explicit_verification_permitted: !isQuoted,
      last_attempt: first && attemptOf(first),
    });
  })
  .post('/requests-approvals/awaiting-payment/execute', async (call) => {
    const body = await readBody(call);
    const requests = named(call, body.ids);
    if (requests.length !== 1 || body.confirm_send !== true) return refuse(call, 422, 'Send one request at a time.');
    const results = requests.map((request) => {
      if (request.payment && request.payment.state !== 'not_sent') {
        return { id: request.id, payee: request.payee, duplicate: true, message: 'This request was sent before.' };
      }
      send(call, request);
      return attemptOf(request);
    });
    return reply(call, { sent: true, results });
  })
  .post('/requests-approvals/awaiting-payment/check-status', async (call) => {
    const requests = named(call, (await readBody(call)).ids);
    for (const request of requests) {
      const { payment } = request;
      if (payment?.state !== 'pending') continue;
      payment.checksLeft -= 1;
      if (payment.checksLeft > 0) continue;
      payment.state = 'completed';
      request.paid_amount = request.approved_amount;
    }
    const results = requests.map((request) => {
      const { id, payee } = request;
      return attemptOf(request) ?? { id, payee, not_sent: true, message: 'Selcom knows no payment of this request.' };
    });
    return reply(call, { results });
  })
  .get('/payments/selcom/proofs', (call) => {
    const paid = call.var.side.records.paymentRequests.filter(({ payment }) => payment?.state === 'completed');
    return reply(call, paid.map(proofOf));
  })
  .get('/truck-owner/payout-requests/:id', (call) => {
    const [request] = named(call, [call.req.param('id')]);
    if (!request) return refuse(call, 404, 'This request no longer exists.');
    const { purpose, created_at, payee, payment } = request;
    return reply(call, {
      purpose,
      attachment_name: null,
      events: [{ id: 1, created_at, action: 'Requested', actor_id: payee }],
      provider_receipt: payment?.state === 'completed' ? payment.transaction : null,
      money_delivered: payment?.state === 'completed',
    });
  });

export function outstandingOf({ approved_amount, paid_amount }: PaymentRequest): number {
  return approved_amount - paid_amount;
}

function isOwed(request: PaymentRequest): boolean {
  return outstandingOf(request) > 0;
}

/** Money leaves as soon as the provider takes a payment, also one that isn't confirmed yet. */
function send(call: Call, request: PaymentRequest): void {
  const { selcom } = call.var.side.records;
  const transaction = `SLC${randomInt(1e9)}`;
  if (request.provider === 'refuses') {
    request.payment = { state: 'not_sent', transaction, checksLeft: 0 };
    return;
  }
  const takesTime = request.provider === 'takes time';
  selcom.available -= outstandingOf(request) + PROVIDER_FEE;
  request.payment = { state: takesTime ? 'pending' : 'completed', transaction, checksLeft: 2 };
  if (!takesTime) request.paid_amount = request.approved_amount;
}

function attemptOf({ id, payee, payment }: PaymentRequest) {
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

function proofOf({ id, payee, approved_amount, payment, created_at }: PaymentRequest) {
  return {
    id: `proof-${id}`,
    request_id: id,
    title: 'Payment confirmation',
    recipient: payee,
    principal: approved_amount,
    fees: PROVIDER_FEE,
    total_debit: approved_amount + PROVIDER_FEE,
    paid_at: created_at,
    provider_receipt: payment?.transaction,
    trans_id: payment?.transaction,
    money_sent: true,
  };
}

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
  return {
    kind: 'payment_request',
    id,
    payee,
    reference,
    purpose,
    description: purpose,
    currency,
    outstanding: outstandingOf(request),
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
    outstanding_amount: outstandingOf(request),
    created_at: request.created_at,
    pay_eligible: request.is_approved,
    pay_ineligible_reason: request.is_approved ? '' : 'Waiting approval',
    requester_id: requester.id,
    requester_role: requester.role,
    supplier_id: request.supplier_id,
    supplier_available: request.supplier_id && supplierFunds(call, request.supplier_id).supplierAvailable,
    destination_institution_code: destination?.code,
    destination_account_fingerprint: destination?.account,
    last_attempt: attemptOf(request),
  };
}

function supplierFunds(call: Call, supplierId: string) {
  const suppliers = call.var.side.records.suppliers.filter(({ id }) => id === supplierId);
  return { supplierId, supplierAvailable: sumOf(suppliers, ({ available_amount }) => available_amount) };
}

function named(call: Call, ids: unknown): readonly PaymentRequest[] {
  const wanted = Array.isArray(ids) ? ids : [];
  return call.var.side.records.paymentRequests.filter(({ id }) => wanted.includes(id));
}
