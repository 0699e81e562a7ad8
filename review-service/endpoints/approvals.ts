/*
 * Collects the requests that need approval from several record lists, shows them in one common
 * shape, and lets users approve, reject or settle them. The describe functions build the inbox
 * entries, with eligibility telling whether this user may approve each one. Single and bulk
 * approvals of payment requests both go through approve, which only sets a flag. Payment is a
 * later step: settling an owner's payout needs an approved request with an amount still
 * outstanding. All handlers change the shared records in place, so the next inbox call shows the
 * new state.
 */
import { maskDestinationAccount } from '@/records/payouts/destinationRules';
import type { RequestKind } from '@/records/requests/requestKinds';

import { type Call, endpoints, Refusal, reply } from '../call';
import {
  amount,
  day,
  flag,
  listOf,
  oneOf,
  optional,
  readFields,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import { PROVIDER_FEE, wasSent } from '../payoutProvider';
import type { DieselRequest } from '../records/dieselRequests';
import type { PaymentRequest } from '../records/paymentRequests';
import { lifecycleOf, type StaffExpenseLine, type TransferRequest } from '../records/staffExpenses';
import { bookRequestPayment, outstandingOf } from '../requestPayments';
import { canApprove, seesRequests } from '../rights';
import { pay } from './expensePosting';
import { availabilityFor } from './ownerPortal';
import { moveApprovedTransfer, postLine } from './staffExpenses';

const POSTING_GUIDE = {
  expense_approval: 'Approving records the cost. Its payment needs a separate request.',
  diesel_fuel: "Approving doesn't record a cost yet. Only issued litres are recorded.",
  supplier_transfer: 'Approving moves the money from one supplier to the other.',
};
/**
 * Used both for the 403 reply and as the reason in the inbox, so users read the same words in both
 * places.
 */
const OTHERS_DECIDE = "Your role can't approve these requests.";
/**
 * Covers the statuses of several kinds of request, which is why some labels appear twice: diesel
 * requests start as requested where others start as waiting_approval. A status without an entry
 * here gets an undefined label.
 */
const STATUS_LABELS: Readonly<Record<string, string>> = {
  waiting_approval: 'Awaiting approval',
  requested: 'Awaiting approval',
  approved: 'Approved',
  partially_issued: 'Partly issued',
  issued: 'Issued',
  authorised: 'Approved',
  settled: 'Settled',
  rejected: 'Rejected',
  cancelled: 'Cancelled',
  waiting_owner_acceptance: 'Waiting for the owner',
  paid: 'Paid',
};

/**
 * The least that the inbox needs from an entry: whose it is and whether it still waits. The
 * requester's id is optional because describeDiesel doesn't give one.
 */
interface Listed {
  readonly requester_id?: string;
  readonly current_status: string;
}

/** All requests that need approval, with their status and whether this user can approve them. */
export const approvalEndpoints = endpoints()
  .get('/requests-approvals/inbox', (call) => {
    const { staffExpenses, dieselRequests } = call.var.side.records;
    const showsTests = call.req.query('include_qa') === '1';
    // Payees that start with "QA TEST" are left out unless include_qa is exactly "1". This applies
    // to payment requests only, not to diesel, expenses or transfers.
    const requests = call.var.side.records.paymentRequests.filter(
      ({ payee }) => showsTests || !payee.startsWith('QA TEST'),
    );
    const ofType = (type: PaymentRequest['type']) =>
      requests.filter((request) => request.type === type).map((request) => describeRequest(call, request));
    // The satisfies check below makes the compiler demand a list for every RequestKind, so a new
    // kind can't be forgotten here.
    const categories = {
      salary_payment: ofType('salary_payment'),
      salary_advance: ofType('salary_advance'),
      mileage_overstay: ofType('mileage_overstay'),
      diesel_fuel: dieselRequests.map((request) => describeDiesel(call, request)),
      expense_approval: staffExpenses.lines.map((line) => describeExpense(call, line)),
      supplier_payment: ofType('supplier_payment'),
      supplier_transfer: staffExpenses.transfers.map((transfer) => describeTransfer(call, transfer)),
      owner_payout: ofType('owner_payout'),
    } satisfies Readonly<Record<RequestKind, readonly Listed[]>>;
    // Users who may not see a whole category still get their own requests in it. Diesel entries
    // carry no requester id, so without that right the diesel list is empty.
    const lists = Object.entries<readonly Listed[]>(categories).map(([name, items]): [string, readonly Listed[]] => [
      name,
      seesRequests(call, name) ? items : items.filter(({ requester_id }) => requester_id === call.var.account.id),
    ]);
    // Counts the filtered lists, so a user's counts never include requests that are hidden from
    // them. Both words for waiting are needed, because diesel requests use requested.
    const counts = lists.map(([name, items]) => [
      name,
      items.filter(({ current_status }) => ['waiting_approval', 'requested'].includes(current_status)).length,
    ]);
    return reply(call, {
      categories: Object.fromEntries(lists),
      counts: Object.fromEntries(counts),
      navigation: {
        requester: 'Everybody can send requests.',
        adminHr: 'Management and finance approve requests, but never their own.',
        authorisedPayment: 'Finance pays approved requests.',
      },
      postingGuide: POSTING_GUIDE,
    });
  })
  .post('/requests-approvals/approve-only', async (call) => {
    const request = await readHandedOver(call);
    approve(call, request);
    return reply(call, { id: request.id }, 'Approved. Nothing was paid.');
  })
  .post('/requests-approvals/approve-and-pay-preview', async (call) => {
    // Despite the word preview, the approval takes effect here. A second call for the same request
    // is refused with a 422, because approve no longer finds it waiting.
    const request = await readHandedOver(call);
    approve(call, request);
    return reply(call, {
      approval: { id: request.id },
      preview: { request_id: request.id },
      payment: { note: `${request.reference} is approved. Confirm its payment below.` },
    });
  })
  .post('/requests-approvals/bulk-approve', async (call) => {
    const { paymentRequests, staffExpenses, dieselRequests } = call.var.side.records;
    const { category, ids } = await readFields(call, { category: text, ids: listOf(text) });
    checkDecides(call, category);
    // Only look in the given category, because the user's right to approve was checked for that one.
    const requests = paymentRequests.filter(({ type }) => type === category);
    const lines = category === 'expense_approval' ? staffExpenses.lines : [];
    const transfers = category === 'supplier_transfer' ? staffExpenses.transfers : [];
    const diesels = category === 'diesel_fuel' ? dieselRequests : [];
    // The ids are handled one after another and each sees the changes of those before it. If a
    // payment request's id is sent twice, the second one is reported as already approved.
    const results = ids.map((id) => {
      const request = requests.find((one) => one.id === id);
      const line = lines.find((one) => one.id === id);
      const transfer = transfers.find((one) => one.id === id);
      const diesel = diesels.find((one) => one.id === id);
      // Decided before anything changes. An id that isn't found in the chosen category matches
      // none of these conditions, because undefined is neither false nor a waiting status, so it
      // ends up as not ok.
      const ok =
        (request?.is_approved === false && !request.stopped) ||
        diesel?.status === 'requested' ||
        [line?.status, transfer?.status].includes('waiting_approval');
      if (ok) {
        if (request) approve(call, request);
        if (line) postLine(call, line);
        if (transfer) moveApprovedTransfer(call, transfer);
        // Approving diesel grants the suggested litres in full, since a bulk approval has no field
        // for another quantity.
        if (diesel) Object.assign(diesel, { status: 'approved', approvedLitres: diesel.suggestedLitres });
      }
      // Payment requests give their payee here, lines and transfers their requester. An id that
      // wasn't found leaves the name undefined.
      const requester_name = request?.payee ?? (line ?? transfer)?.requester_name ?? diesel?.requester;
      const refusal = request?.stopped
        ? 'This request was rejected or cancelled.'
        : 'This request was already approved or rejected.';
      return { id, requester_name, ok, message: ok ? 'Money was not sent.' : refusal };
    });
    const succeeded = results.filter(({ ok }) => ok).length;
    // Failed means rejected or cancelled earlier, and it is recognised by the exact message, so
    // the text here must match the one above. Everything else that wasn't approved counts as
    // skipped: of five ids with three approved and one rejected earlier, 5 - 3 - 1 leaves one
    // skipped.
    const failed = results.filter(({ message }) => message === 'This request was rejected or cancelled.').length;
    return reply(call, { succeeded, failed, skipped: ids.length - succeeded - failed, results });
  })
  // HR approves salaries and advances at these two addresses.
  .post('/hr/pay-requests/:id/decide', (call, next) =>
    isAmong(call, 'salary_payment') ? decide(call, 'salary_payment') : next(),
  )
  .post('/hr/advances/:id/decide', (call) => decide(call, 'salary_advance'))
  .post('/mileage/requests/:id/decide', (call, next) =>
    isAmong(call, 'mileage_overstay') ? decide(call, 'mileage_overstay') : next(),
  )
  .post('/mileage/overstay/requests/:id/decide', (call) => decide(call, 'mileage_overstay'))
  .get('/truck-owner/payout-requests', (call) =>
    reply(call, {
      items: payoutsOf(call).map(({ id, requester, destination, stays_on_ledger }) => {
        // Renames accountBalance to ledgerCash for the client and passes the other figures on
        // unchanged.
        const { accountBalance: ledgerCash, ...availability } = availabilityFor(call, requester.id);
        return {
          id,
          kind_label: 'Personal withdrawal',
          payout_details_required: destination === null && !stays_on_ledger,
          payout_destination_label: destination && `${destination.code} ${maskDestinationAccount(destination.account)}`,
          verification_label: destination && 'Confirmed by the owner',
          availability: { ...availability, ledgerCash },
        };
      }),
    }),
  )
  .post('/truck-owner/payout-requests/:id/decide', async (call) => {
    const request = waitingAt(call, payoutsOf(call));
    const { decision, amount: changed } = await readFields(call, {
      decision: oneOf('reject', 'reduce', 'increase'),
      amount: optional(amount),
      reason: text,
    });
    // Rejecting ends the request. A new amount only replaces approved_amount and leaves
    // is_approved alone, so the request still waits for approval afterwards.
    if (decision === 'reject') request.stopped = 'rejected';
    else if (changed === null) throw wrongField('amount', 'Enter the new amount.');
    else request.approved_amount = changed;
    return reply(call, {});
  })
  .post('/truck-owner/payout-requests/:id/settle-preview', async (call) => {
    const request = recordAt(call, payoutsOf(call), 'request');
    const { funding_kind: kind } = await readFields(call, { funding_kind: text });
    // The fee, the total and the shortfall are only known for Selcom payouts. For other kinds the
    // fee and the total are marked as unknown, and the balance and shortfall are null.
    const isSelcom = kind === 'selcom_disbursement';
    const owed = outstandingOf(call.var.side.records, request);
    // Nothing is changed or paid here. If 50,000 were owed with a fee of 1,000 and 40,000 were
    // available, the total would be 51,000 and the shortfall 11,000. With enough money available,
    // Math.max keeps the shortfall at 0 instead of letting it go negative.
    return reply(call, {
      verified_recipient: request.payee,
      principal: owed,
      fees: isSelcom ? { known: true, amount: PROVIDER_FEE } : { known: false },
      total_debit: isSelcom ? { known: true, amount: owed + PROVIDER_FEE } : { known: false },
      live_available_balance: isSelcom ? call.var.side.records.selcom.available : null,
      shortfall: isSelcom ? Math.max(0, owed + PROVIDER_FEE - call.var.side.records.selcom.available) : null,
      blocked: isSelcom && !request.destination ? "The owner hasn't confirmed an account yet." : undefined,
    });
  })
  .post('/truck-owner/payout-requests/:id/settle', async (call) => {
    const { records } = call.var.side;
    const request = recordAt(call, payoutsOf(call), 'request');
    const sent = await readFields(call, {
      payment_date: day,
      funding_kind: oneOf('owner_ledger', 'supplier_available_funds', 'cash_bank'),
      supplier_id: optional(recordIn(records.suppliers)),
      account_id: optional(recordIn(records.bankAccounts)),
      confirm_ledger_only: flag,
    });
    const owed = outstandingOf(records, request);
    // These conditions keep a payout from being settled before its approval, after it was sent
    // through the provider, or once nothing is owed.
    if (!request.is_approved || wasSent(request) || owed <= 0) throw new Refusal(422, 'There is nothing to settle.');
    if (sent.funding_kind !== 'owner_ledger') {
      const isCash = sent.funding_kind === 'cash_bank';
      // Which of the two optional fields is required depends on the funding kind, and the error
      // names the field that the user has to fill in.
      const field = isCash ? 'account_id' : 'supplier_id';
      const source = isCash ? sent.account_id : sent.supplier_id;
      if (!source) throw wrongField(field, 'Choose where the money comes from.');
      // Paying comes before booking, so if pay throws, the request isn't booked as paid. A payout
      // from the owner's ledger skips this step, because it has no supplier or bank account as its
      // source.
      pay(records, [{ source, amount: owed, date: sent.payment_date, purpose: request.purpose }], field);
    } else if (request.destination && !sent.confirm_ledger_only) {
      throw wrongField(
        'confirm_ledger_only',
        'The owner wants this money paid to an account. Confirm that it is only recorded.',
      );
    }
    bookRequestPayment(records, request, owed, sent.payment_date);
    return reply(call, {}, 'Settled.');
  });

function payoutsOf(call: Call): readonly PaymentRequest[] {
  return call.var.side.records.paymentRequests.filter(({ type }) => type === 'owner_payout');
}

/**
 * Finds the request from the address and makes sure that nobody has decided on it yet.
 */
function waitingAt(call: Call, requests: readonly PaymentRequest[]): PaymentRequest {
  const request = recordAt(call, requests, 'request');
  if (request.is_approved || request.stopped) throw new Refusal(422, 'This request was already approved or rejected.');
  return request;
}

/**
 * The field reader turns the id into the record itself, so the returned id is a whole
 * PaymentRequest. The role is checked before the request is handed back, so callers can go
 * straight on to approve.
 */
async function readHandedOver(call: Call): Promise<PaymentRequest> {
  const { category, id } = await readFields(call, {
    category: oneOf('supplier_payment', 'owner_payout'),
    id: recordIn(call.var.side.records.paymentRequests),
  });
  checkDecides(call, category);
  return id;
}

function checkDecides(call: Call, category: string): void {
  if (!canApprove(call, category)) throw new Refusal(403, OTHERS_DECIDE);
}

/**
 * Both checks come before the change, so a refused request stays as it was. Approving only sets
 * the flag; it neither books nor pays anything.
 */
function approve(call: Call, request: PaymentRequest): void {
  if (request.is_approved || request.stopped) throw new Refusal(422, 'This request was already approved or rejected.');
  if (isOwn(call, request.requester.id)) throw new Refusal(403, 'You cannot approve your own request.');
  request.is_approved = true;
}

/**
 * True if a payment request of this type has the id from the address and no HR pay or mileage
 * request shares it. The HR lists win in that case, and the caller treats the request as not its
 * own.
 */
function isAmong(call: Call, type: PaymentRequest['type']): boolean {
  const { paymentRequests, hr } = call.var.side.records;
  const isIt = ({ id }: { readonly id: string }) => id === call.req.param('id');
  return (
    paymentRequests.some((one) => one.type === type && isIt(one)) && ![...hr.payRequests, ...hr.mileage].some(isIt)
  );
}

/**
 * Approves or rejects a request for salary or an advance. Requests that employees have sent to HR are stored elsewhere
 * and get a 404 here.
 */
async function decide(call: Call, type: PaymentRequest['type']) {
  const { decision } = await readFields(call, { decision: oneOf('approved', 'rejected') });
  const own = call.var.side.records.paymentRequests.filter((request) => request.type === type);
  if (!isAmong(call, type)) throw new Refusal(404, 'Pay request not found.');
  const request = waitingAt(call, own);
  // Only approving goes through approve, so the rule about one's own request doesn't apply to
  // rejecting.
  if (decision === 'approved') approve(call, request);
  else request.stopped = 'rejected';
  return reply(call, {});
}

function isOwn({ var: { account } }: Call, requesterId: string): boolean {
  return account.id === requesterId;
}

/** Whether this user can approve the request now, and the reason if not. */
function eligibility(call: Call, category: string, isWaiting: boolean, requesterId = '') {
  // The order decides which reason is shown. A request that no longer waits gets no reason at all,
  // and being the requester is reported before a missing right.
  if (!isWaiting) return { eligible: false, ineligible_reason: '' };
  if (isOwn(call, requesterId)) return { eligible: false, ineligible_reason: 'You cannot approve your own request.' };
  const eligible = canApprove(call, category);
  return { eligible, ineligible_reason: eligible ? '' : OTHERS_DECIDE };
}

/**
 * Keeps the first ten characters of the timestamp, so 2026-03-21T08:15:00Z becomes 2026-03-21.
 * This is the date as written, without conversion to the business timezone.
 */
function madeAt(created_at: string) {
  return { created_at, approval_history: [{ action: 'Requested', at: created_at.slice(0, 10) }] };
}

/**
 * Works out the status from the approval flag, the stop mark and the amounts, because a payment
 * request has no status field that is read here.
 */
function describeRequest(call: Call, request: PaymentRequest) {
  const { id, type, payee, requester, purpose, reference, currency, payment, paid_amount, destination } = request;
  const { records } = call.var.side;
  const asker = records.accounts.find((account) => account.id === requester.id);
  const isDelivered = payment?.state === 'completed';
  // Money that counts as paid without a provider payment was only recorded in the books.
  const isInBooks = paid_amount > 0 && !payment;
  const outstanding = outstandingOf(records, request);
  const isPaid = outstanding === 0;
  // The first match wins: stopped, then not approved, then still owed. An approved request for
  // 80,000 with 30,000 still outstanding is therefore authorised. Once nothing is outstanding, an
  // owner's payout that was only booked is settled, and anything else is paid.
  const status =
    request.stopped ??
    (!request.is_approved
      ? 'waiting_approval'
      : !isPaid
        ? 'authorised'
        : isInBooks && type === 'owner_payout'
          ? 'settled'
          : 'paid');
  // The word "night" in the purpose marks a mileage request as an overstay, so "2 nights at the
  // border" counts while "Night" with a capital doesn't. A pending provider payment shows as
  // processing whatever the status says. The field money_delivered has three states: true once the
  // provider has completed the payment, false if it is only in the books, and undefined if neither
  // holds.
  return {
    id,
    category: type,
    kind: type === 'mileage_overstay' && purpose.includes('night') ? 'overstay' : '',
    display_reference: reference,
    requester_id: requester.id,
    requester_name: asker ? `${asker.first_name} ${asker.last_name}` : payee,
    requester_role: requester.role,
    purpose,
    expense_type: type === 'supplier_payment' ? 'Supplier cost' : '',
    classification_label: purpose.includes('rent') ? 'Rent' : 'Operations',
    supplier_name: type === 'supplier_payment' ? payee : '',
    payee,
    recipient_kind: type === 'supplier_payment' ? (request.recipient_kind ?? 'supplier') : '',
    current_status: status,
    current_status_label: STATUS_LABELS[status],
    payment_state:
      payment?.state === 'pending' ? 'processing' : status === 'authorised' ? 'approved_awaiting_payment' : status,
    ...eligibility(call, type, status === 'waiting_approval', requester.id),
    currency,
    requested_amount: request.approved_amount,
    approved_amount: request.is_approved ? request.approved_amount : 0,
    paid_amount,
    outstanding_amount: outstanding,
    money_delivered: isDelivered ? true : isInBooks ? false : undefined,
    money_sent_amount: isDelivered ? paid_amount : 0,
    ledger_recorded_amount: isInBooks ? paid_amount : undefined,
    payout_destination: destination && `${destination.code} ${maskDestinationAccount(destination.account)}`,
    payout_details_required: type === 'owner_payout' && destination === null && !request.stays_on_ledger,
    named_selcom_execute: request.has_own_review && request.is_approved && !isPaid,
    provider_receipt: isDelivered ? payment.transaction : undefined,
    posting_effect: "Approving doesn't record a cost or send money.",
    ...madeAt(request.created_at),
  };
}

/**
 * The suggested litres and the route number serve as the reference, for example "200 L · R-12".
 */
function describeDiesel(call: Call, request: DieselRequest) {
  const { id, requester, reason, status, route, suggestedLitres, created_at } = request;
  return {
    id,
    display_reference: `${suggestedLitres} L · ${route.route_number}`,
    requester_name: requester,
    requester_role: 'Driver',
    purpose: reason,
    truck: route.truck_registration_number,
    route: route.route_name,
    current_status: status,
    current_status_label: STATUS_LABELS[status],
    ...eligibility(call, 'diesel_fuel', status === 'requested'),
    ...madeAt(created_at),
  };
}

function describeExpense(call: Call, line: StaffExpenseLine) {
  // The status comes from the line together with the recorded expenses, so it can change when the
  // expenses do, without an edit to the line.
  const status = lifecycleOf(line, call.var.side.records.expenses);
  return {
    id: line.id,
    display_reference: `${line.supplier_name} · ${line.expense_date}`,
    requester_id: line.requester_id,
    requester_name: line.requester_name,
    requester_role: 'Supplier Expense Entry',
    purpose: line.item_description,
    expense_type: line.expense_type_name ?? 'Maintenance',
    supplier_name: line.supplier_name,
    recipient_kind: 'supplier',
    truck: line.truck_registration_number,
    route: line.route_label,
    current_status: status,
    ...eligibility(call, 'expense_approval', status === 'waiting_approval', line.requester_id),
    currency: line.currency,
    requested_amount: line.line_total,
    ...madeAt(line.created_at),
  };
}

function describeTransfer(call: Call, transfer: TransferRequest) {
  const { id, requester_id, requester_name, reason, status, from_supplier_name, to_supplier_name } = transfer;
  // A transfer is moved in full or not at all, so its amount is either paid or outstanding. For
  // 300,000 that means paid 300,000 once settled and outstanding 300,000 while only approved. In
  // both cases the approved amount is 300,000, and in any other status all three are 0.
  const paid = status === 'settled' ? transfer.amount : 0;
  const outstanding = status === 'approved' ? transfer.amount : 0;
  return {
    id,
    display_reference: `${from_supplier_name} → ${to_supplier_name}`,
    requester_id,
    requester_name,
    requester_role: 'Supplier Expense Entry',
    purpose: reason,
    supplier_name: to_supplier_name,
    recipient_kind: 'supplier',
    current_status: status,
    ...eligibility(call, 'supplier_transfer', status === 'waiting_approval', requester_id),
    currency: transfer.currency,
    requested_amount: transfer.amount,
    approved_amount: paid + outstanding,
    paid_amount: paid,
    outstanding_amount: outstanding,
    ...madeAt(transfer.created_at),
  };
}
