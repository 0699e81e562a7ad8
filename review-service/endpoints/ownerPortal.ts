/*
 * Gives truck owners a view of their trucks, the money they can ask for, and their payout
 * requests. A request starts at waiting_approval, and the handlers here can cancel it, answer a
 * proposed increase or add a payout destination, with move recording each step and replying with
 * the result of listed. requestsFor limits lookups to the signed-in owner's requests, and
 * checkAvailable compares new amounts with availabilityFor. Handlers wrapped in forOwners pass
 * other users on to the next handler for the path.
 */
import { randomUUID } from 'node:crypto';
import type { Next } from 'hono';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { maskDestinationAccount, validateDestinationDraft } from '@/records/payouts/destinationRules';
import { findInstitution } from '@/records/payouts/institutions';

import { type Call, endpoints, refuse, reply } from '../call';
import { amount, flag, idIn, oneOf, optional, readFields, record, recordAt, text, wrongField } from '../fields';
import { sumOf } from '../listPages';
import { proofOf } from '../payoutProvider';
import { moveOwnerRequest, type OwnerRequest, reservedAmount } from '../records/ownerRequests';
import type { PaymentRequest } from '../records/paymentRequests';
import { liveVehicles } from '../reports/liveVehicles';
import { ownerAccount } from '../reports/ownerAccount';
import { trucksFor } from '../rights';

const REQUESTS = '/truck-owner/payout-requests';
/**
 * While a request has one of these statuses, it can still get a destination and shows a remaining
 * amount.
 */
const OPEN = ['waiting_approval', 'waiting_owner_acceptance', 'authorised'];
const LABELS = { withdrawal: 'Owner withdrawal', personal_expense: 'Personal expense' };
const DESTINATION = record({ institution_code: text, account: text, lookup_name: text, confirm_recipient: flag });

/** Truck owners' own trucks, money and requests. At some of these paths, the office gets other answers. */
export const ownerPortalEndpoints = endpoints()
  .get('/truck-owner/command-center', (call) => {
    const { routes, truckDocuments, pickLists } = call.var.side.records;
    const trucks = trucksFor(call);
    const { vehicles } = liveVehicles(call.var.side.records, true, trucks);
    const rows = trucks.map((truck) => {
      const route = routes.find(({ truck_id, status }) => truck_id === truck.id && status === 'open');
      const vehicle = vehicles.find(({ name }) => name === truck.registration_number);
      // The end of the name decides whether a document type is for the trailer. A truck without a
      // trailer skips those types, so they don't show up as missing.
      const lines = pickLists.documentTypes
        .filter(({ name }) => truck.trailer_id || !name.endsWith('TRAILER'))
        .map(({ id, name }) => ({
          key: id,
          scope: name.endsWith('TRAILER') ? 'trailer' : 'truck',
          trailerLabel: truck.trailer_registration_number,
          label: name,
          state:
            truckDocuments.find(({ truck_id, document_type_id }) => truck_id === truck.id && document_type_id === id)
              ?.status ?? 'missing',
        }));
      const count = (state: string) => lines.filter((line) => line.state === state).length;
      // The first state found in this order sets the badge, worst first. With one expired and two
      // expiring documents, it reads "1 expired".
      const kind = ['missing', 'expired', 'expiring'].find((state) => count(state) > 0) ?? 'valid';
      return {
        id: truck.id,
        registration: truck.registration_number,
        driver: truck.driver_name,
        route: route?.route_name ?? null,
        trailer: truck.trailer_id ? { registration: truck.trailer_registration_number } : null,
        gps: vehicle
          ? {
              location: vehicle.locationLabel,
              speed: `${vehicle.speed} km/h`,
              updatedAt: vehicle.lastUpdate,
              status: vehicle.status,
            }
          : { status: 'unavailable' },
        documentBadge: { kind, label: kind === 'valid' ? 'Documents valid' : `${count(kind)} ${kind}` },
        documents: { lines },
        active: truck.is_active,
      };
    });
    return reply(call, {
      trucks: rows,
      operationalTrucks: rows.filter(({ active }) => active),
      costAllocation: trucks.length > 0 ? [{ id: 'office', registration: 'SHARED YARD' }] : [],
    });
  })
  .get('/truck-owner/payout-availability', (call) => reply(call, availabilityFor(call)))
  .get(
    REQUESTS,
    forOwners((call) => {
      const key = call.req.query('client_request_id');
      const own = requestsFor(call);
      // Without a key, the whole list is returned. With one, the app can ask whether a certain
      // request was stored, and an unknown key gives found: false instead of an error.
      if (key === undefined) {
        return reply(call, { items: own.map((one) => listed(call, one)), availability: availabilityFor(call) });
      }
      const found = own.find(({ client_request_id }) => client_request_id === key);
      return reply(call, { found: found !== undefined, item: found ? listed(call, found) : null });
    }),
  )
  .post(REQUESTS, async (call) => {
    const { ownerRequests } = call.var.side.records;
    const sent = await readFields(call, {
      client_request_id: text,
      kind: oneOf('withdrawal', 'personal_expense'),
      amount,
      purpose: text,
      attachment_name: optional(text),
      payout_channel: oneOf('bank', 'mobile_money', 'later', 'internal'),
      truck_id: optional(idIn(trucksFor(call))),
      destination: optional(DESTINATION),
    });
    const { client_request_id, kind, purpose, attachment_name, payout_channel, truck_id, destination } = sent;
    // Sending the same client_request_id again returns the first request and stores nothing. This
    // comes before checkAvailable, so a repeat still gets its id when the money is no longer
    // available. Keys are compared within one owner's requests, so two owners can use the same
    // one.
    const earlier = requestsFor(call).find((one) => one.client_request_id === client_request_id);
    if (earlier) return reply(call, { id: earlier.id, duplicate: true });
    checkAvailable(call, sent.amount);
    // For "later" and "internal", the destination stays null even if one was sent. A "later"
    // request can get one through the destination endpoint.
    const isPaidOut = payout_channel === 'bank' || payout_channel === 'mobile_money';
    const created_at = new Date().toISOString();
    // checkedDestination can throw while this object is being built, so a bad destination leaves
    // nothing in the list.
    const request: OwnerRequest = {
      id: randomUUID(),
      owner_id: call.var.account.id,
      client_request_id,
      kind,
      status: 'waiting_approval',
      purpose,
      requested_amount: sent.amount,
      approved_amount: null,
      proposed_amount: null,
      paid_amount: 0,
      destination: isPaidOut ? checkedDestination(payout_channel, destination) : null,
      is_internal: payout_channel === 'internal',
      truck_id,
      attachment_name,
      created_at,
      events: [{ id: 1, action: 'Requested', created_at }],
    };
    ownerRequests.unshift(request);
    return reply(call, { id: request.id, duplicate: false });
  })
  .get(
    `${REQUESTS}/:id`,
    forOwners((call) => {
      const request = requestAt(call);
      const { id, attachment_name, events, status } = request;
      // The expense's client_request_id holds the id of the owner request, not the key that the
      // app sent as client_request_id.
      const paid = call.var.side.records.personalExpenses.find(({ client_request_id }) => client_request_id === id);
      return reply(call, {
        ...listed(call, request),
        attachment_name,
        events,
        settlement_personal_expense_id: status === 'settled' ? paid?.id : null,
      });
    }),
  )
  .post(
    `${REQUESTS}/:id/cancel`,
    forOwners((call) => {
      const request = requestAt(call);
      // Covers both waiting statuses. Once a request is authorised, the owner can't cancel it.
      if (!request.status.startsWith('waiting')) return refuse(call, 422, 'This request can no longer be cancelled.');
      return move(call, request, 'cancelled', 'Cancelled by the owner');
    }),
  )
  .post(
    `${REQUESTS}/:id/accept-increase`,
    forOwners(async (call) => {
      const request = requestAt(call);
      const { accept } = await readFields(call, { accept: flag });
      const { proposed_amount } = request;
      if (request.status !== 'waiting_owner_acceptance' || !proposed_amount) {
        return refuse(call, 422, 'There is no higher amount for you to accept.');
      }
      // Only the extra money has to be available: with 500 reserved and 700 proposed, that is 200.
      // The check comes before any change, so if it fails, the proposal stays open and can be
      // answered again.
      if (accept) checkAvailable(call, proposed_amount - reservedAmount(request));
      // The proposal is cleared for either answer. After a refusal, approved_amount stays as it
      // was and the request goes back to waiting_approval.
      request.proposed_amount = null;
      if (!accept) return move(call, request, 'waiting_approval', 'Increase declined');
      request.approved_amount = proposed_amount;
      return move(call, request, 'authorised', 'Increase accepted');
    }),
  )
  .post(
    `${REQUESTS}/:id/destination`,
    forOwners(async (call) => {
      const request = requestAt(call);
      const { payout_channel, destination } = await readFields(call, {
        payout_channel: oneOf('bank', 'mobile_money'),
        destination: DESTINATION,
      });
      if (!OPEN.includes(request.status)) return refuse(call, 422, 'This request is closed.');
      request.destination = checkedDestination(payout_channel, destination);
      // The status is passed on unchanged. Going through move records the action and gives the
      // usual reply.
      return move(call, request, request.status, 'Payout destination added');
    }),
  )
  .get(
    '/payments/selcom/proofs',
    forOwners((call) => {
      const own = requestsFor(call).find(({ id }) => id === call.req.query('request_id'));
      // The proof is null if the request isn't the owner's or its payout hasn't completed.
      const paid = own && deliveredPayout(call, own);
      return reply(call, { proof: paid ? proofOf(paid) : null });
    }),
  );

/** Answers truck owners only. For all others, the office's endpoint at the same path answers. */
function forOwners(answer: (call: Call) => Response | Promise<Response>) {
  // Hono runs matching handlers in the order they were registered, so the office's endpoints must
  // be registered after these for next() to reach them. Promise.resolve gives direct and async
  // answers the same type.
  return (call: Call, next: Next) =>
    call.var.account.role_names.includes('Truck Owner') ? Promise.resolve(answer(call)) : next();
}

function requestsFor({ var: { account, side } }: Call): readonly OwnerRequest[] {
  return side.records.ownerRequests.filter(({ owner_id }) => owner_id === account.id);
}

function requestAt(call: Call): OwnerRequest {
  // Searching only the owner's own requests makes another owner's request id look like an unknown
  // one.
  return recordAt(call, requestsFor(call), 'request');
}

function move(call: Call, request: OwnerRequest, status: OwnerRequest['status'], action: string) {
  moveOwnerRequest(request, status, action);
  return reply(call, listed(call, request));
}

/** How much money an owner can request. Uses the same figures as the office's report. */
export function availabilityFor(call: Call, ownerId = call.var.account.id) {
  const { records } = call.var.side;
  const owner = records.owners.find(({ id }) => id === ownerId);
  const account = owner && ownerAccount(records, owner, {});
  const reserved = account?.reserved_for_requests ?? 0;
  const waiting = records.ownerRequests.filter(
    ({ owner_id, status }) => owner_id === ownerId && status.startsWith('waiting'),
  );
  const reservedPending = sumOf(waiting, reservedAmount);
  return {
    accountBalance: (account?.full_available_balance_tzs ?? 0) + reserved,
    reservedForRequests: reserved,
    reservedPending,
    approvedUnpaid: reserved - reservedPending,
    outstanding_employee_loans_total_tzs: account?.outstanding_employee_loans_total_tzs ?? 0,
    availableToRequest: account?.available_to_request ?? 0,
    unavailable: owner === undefined,
    currency: 'TZS',
    refreshed_at: new Date().toISOString(),
  };
}

function checkAvailable(call: Call, amount: number): void {
  const { availableToRequest } = availabilityFor(call);
  if (amount > availableToRequest) {
    throw wrongField('amount', `Available to request is ${formatMoneyWhole(availableToRequest)}.`);
  }
}

function checkedDestination(
  channel: 'bank' | 'mobile_money',
  destination: {
    readonly institution_code: string;
    readonly account: string;
    readonly lookup_name: string;
    readonly confirm_recipient: boolean;
  } | null,
): OwnerRequest['destination'] {
  // A missing destination fails here as well, because confirm_recipient is then undefined.
  if (!destination?.confirm_recipient) throw wrongField('destination', 'Confirm the recipient first.');
  const { institution_code, account, lookup_name: name } = destination;
  const check = validateDestinationDraft(channel, institution_code, account, name);
  if (!check.ok) throw wrongField('destination', check.message);
  // The check can return the account in another form than the one sent. Such a number is refused
  // and not quietly changed, so what is stored is exactly what the owner confirmed.
  if (check.account !== account) throw wrongField('destination', "The account number isn't in the provider's format.");
  return { code: check.institution.code, account, name };
}

function listed(call: Call, request: OwnerRequest) {
  const { destination, kind, approved_amount, requested_amount, paid_amount, status } = request;
  const truck = call.var.side.records.trucks.find(({ id }) => id === request.truck_id);
  // The label shows the account number in masked form. Without a destination it stays null.
  const label = destination && [
    ...(destination.name ? [destination.name] : []),
    findInstitution(destination.code)?.name,
    maskDestinationAccount(destination.account),
  ];
  // The remaining amount starts from the approved amount, or from the requested one until there is
  // an approval: 900 approved and 400 paid leaves 500. It is 0 for closed requests. Payout details
  // are asked for only if money has to leave the ledger and no destination is set.
  return {
    id: request.id,
    status,
    kind,
    kind_label: LABELS[kind],
    purpose: request.purpose,
    requested_amount,
    approved_amount,
    proposed_amount: request.proposed_amount,
    paid_amount,
    remaining_amount: OPEN.includes(status) ? (approved_amount ?? requested_amount) - paid_amount : 0,
    payout_details_required: !destination && !request.is_internal,
    payout_destination_label: label?.join(' · ') ?? null,
    verification_label: request.is_internal ? 'Stays on your ledger' : null,
    truck_registration: truck?.registration_number ?? null,
    money_delivered: deliveredPayout(call, request) !== undefined,
  };
}

/**
 * The payout for an owner's request, once the money has arrived. Undefined if the request was only settled in the
 * books.
 */
function deliveredPayout(call: Call, { id }: OwnerRequest): PaymentRequest | undefined {
  // A payout carries the same id as the owner request it pays, so no separate link is stored.
  return call.var.side.records.paymentRequests.find((one) => one.id === id && one.payment?.state === 'completed');
}
