/*
 * Presents requests from several sources as payment requests that stay tied to their originals.
 * gatherOwnRequests selects the requests, a function for each source adapts them, and joined
 * builds an object whose getters and setters work on the source. Approving, paying or stopping
 * such an object therefore moves the source through its own statuses.
 */
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay } from '@/core/time/businessTime';

import type { PayRequest } from './hrBook';
import { type MileageStage, outstandingOf } from './hrMileage';
import { moveOwnerRequest, type OwnerRequest } from './ownerRequests';
import type { PaymentRequest } from './paymentRequests';
import type { Records } from './records';
import { WAIT_PLACES, type WaitRequest } from './waitRequests';

/**
 * Adds the requests of truck owners, drivers and employees to the ones that the office approves and pays. Both lists
 * share the same record, so a change on one side is visible on the other.
 */
export function gatherOwnRequests(records: Records): void {
  const { paymentRequests, ownerRequests, waitRequests, hr } = records;
  // The adapted request keeps the id of its source, so a repeated call adds only what is new and
  // doesn't list a request twice.
  const known = new Set(paymentRequests.map(({ id }) => id));
  const add = <Asked extends { readonly id: string; readonly status: string }>(
    asked: readonly Asked[],
    forOffice: (records: Records, one: Asked) => PaymentRequest,
  ) => {
    for (const one of asked) if (!known.has(one.id)) paymentRequests.push(forOffice(records, one));
  };
  const isOpen = ({ status }: { readonly status: string }) => OPEN.includes(status);
  // Owner requests are added in any status, including settled and rejected ones. The three sources
  // below are filtered by OPEN.
  add(ownerRequests, ofOwner);
  add(hr.payRequests.filter(isOpen), ofEmployee);
  add(waitRequests.filter(isOpen), ofWaiting);
  add(hr.mileage.filter(isOpen), ofStage);
}

/** Only open requests are added. Requests that HR approved before the first call are paid in HR. */
const OPEN: readonly string[] = ['requested', 'waiting_approval', 'waiting_owner_acceptance', 'authorised'];
/**
 * The order matters: joined reads the four as waiting, approved, done and rejected. An owner
 * status outside this list, such as waiting_owner_acceptance, shows up as `stopped`.
 */
const OWNER_STEPS = ['waiting_approval', 'authorised', 'settled', 'rejected'] as const;
const STAFF_STEPS = ['requested', 'approved', 'paid', 'rejected'] as const;

/**
 * These are assigned onto the object with getters and setters. A key such as paid_amount or
 * is_approved would run the setter and change the source request, so pass only plain facts.
 */
type Facts = Pick<PaymentRequest, 'type' | 'payee' | 'requester' | 'purpose'> & Partial<PaymentRequest>;

/**
 * Turns somebody's own request into one for the office. `held` stores the paid amount and the account for the money.
 */
function joined<Status extends string>(
  asked: { readonly id: string; amount: number; status: Status },
  [waiting, approved, done, rejected]: readonly [Status, Status, Status, Status],
  held: Pick<PaymentRequest, 'paid_amount' | 'destination'>,
  facts: Facts,
): PaymentRequest {
  const request = {
    id: asked.id,
    get approved_amount() {
      return asked.amount;
    },
    set approved_amount(amount) {
      asked.amount = amount;
    },
    // Stays true after the payment, since a paid request was approved too.
    get is_approved() {
      return asked.status === approved || asked.status === done;
    },
    // False puts the request back to waiting rather than rejecting it, which is what `stopped`
    // does.
    set is_approved(isApproved) {
      asked.status = isApproved ? approved : waiting;
    },
    get paid_amount() {
      return held.paid_amount;
    },
    // Takes the new total, not the single payment. With an amount of 300,000, setting 100,000
    // keeps the status and setting 300,000 makes the request done.
    set paid_amount(amount) {
      held.paid_amount = amount;
      if (amount >= asked.amount) asked.status = done;
    },
    get destination() {
      return held.destination;
    },
    set destination(account) {
      held.destination = account;
    },
    // The status itself serves as the reason, for example "rejected".
    get stopped() {
      return [waiting, approved, done].includes(asked.status) ? null : asked.status;
    },
    // Any assignment rejects the request, even null, and the given reason isn't kept.
    set stopped(_reason: string | null) {
      asked.status = rejected;
    },
  };
  // This must stay the same object: in a copy, the getters above would no longer follow the original request.
  return Object.assign(request, {
    reference: `RQ-${asked.id.slice(0, 6).toUpperCase()}`,
    currency: 'TZS' as const,
    created_at: new Date().toISOString(),
    supplier_id: null,
    is_quoted: false,
    provider: 'accepts' as const,
    has_own_review: false,
    payment: null,
    ...facts,
  });
}

function ofOwner({ owners }: Records, request: OwnerRequest): PaymentRequest {
  const { id, owner_id, purpose, created_at, is_internal } = request;
  // An owner request has separate requested, proposed and approved amounts and a history of
  // events. This wrapper gives joined the plain amount and status it expects.
  const asked = {
    id,
    get amount() {
      return request.approved_amount ?? request.requested_amount;
    },
    set amount(amount) {
      // If the office offers more than the owner asked for, the owner has to accept it first.
      const isMore = amount > request.requested_amount;
      // For a request of 4,500,000, an offer of 5,000,000 becomes the proposed amount, while
      // 4,000,000 is approved as it is.
      request[isMore ? 'proposed_amount' : 'approved_amount'] = amount;
      // Goes through the setter below, so the change is also recorded in the events.
      if (isMore) asked.status = 'waiting_owner_acceptance';
    },
    get status() {
      return request.status;
    },
    set status(status) {
      // Approving without naming an amount grants what was asked for. An amount that the office
      // has already set is kept.
      if (status === 'authorised') request.approved_amount ??= request.requested_amount;
      moveOwnerRequest(request, status, `The office: ${codeToWords(status)}`);
    },
  };
  // The request itself is passed as `held`, so the paid amount and the chosen account are stored
  // on the owner's record.
  return joined(asked, OWNER_STEPS, request, {
    type: 'owner_payout',
    payee: owners.find((owner) => owner.id === owner_id)?.full_name ?? '',
    requester: { id: owner_id, role: 'Truck Owner' },
    purpose,
    created_at,
    stays_on_ledger: is_internal,
  });
}

/**
 * The paid amount and a newly chosen account live in the object created here. The pay request
 * itself only receives changes of its amount and status.
 */
function ofEmployee(records: Records, request: PayRequest): PaymentRequest {
  const { kind, reason, requestedBy, destinationId } = request;
  const account = records.payoutDestinations.find(({ id }) => id === destinationId);
  // Without a matching payout destination this is null, and an account still has to be chosen.
  const destination = account ? { code: account.institution_code, account: account.account_or_msisdn } : null;
  return joined(
    request,
    STAFF_STEPS,
    { paid_amount: 0, destination },
    {
      ...byUser(records, requestedBy),
      type: kind === 'advance' ? 'salary_advance' : 'salary_payment',
      purpose: reason,
    },
  );
}

/**
 * Both kinds of waiting have the type mileage_overstay and differ in the purpose: 3 days read as
 * "3 nights" for an overstay and as "3 days of loading" otherwise.
 */
function ofWaiting(records: Records, request: WaitRequest): PaymentRequest {
  const { kind, days, locationId, driverId, destination } = request;
  const place = WAIT_PLACES.find(({ id }) => id === locationId)?.name ?? '';
  return joined(
    request,
    STAFF_STEPS,
    { paid_amount: 0, destination },
    {
      ...byUser(records, driverId),
      type: 'mileage_overstay',
      purpose: `${days} ${kind === 'overstay' ? 'nights' : 'days of loading'} at ${place}`,
    },
  );
}

function ofStage({ hr }: Records, stage: MileageStage): PaymentRequest {
  const driver = hr.employees.find(({ id }) => id === stage.employeeId);
  const held = {
    destination: null,
    // Derived from the stage's payments on each read, so payments booked elsewhere count too.
    get paid_amount() {
      return stage.amount - outstandingOf(stage);
    },
    // Turns a new total into a payment of the difference: going from 60,000 to 96,000 adds a
    // payment of 36,000. Assigning a single payment instead of the total would book a wrong sum.
    set paid_amount(amount) {
      const reference = `MIL-${stage.id.slice(0, 6)}-${stage.payments.length + 1}`;
      // The old total is read before the push, while this payment isn't counted yet.
      stage.payments.push({ amount: amount - held.paid_amount, paidOn: businessDay(), reference });
    },
  };
  return joined<MileageStage['status']>(stage, STAFF_STEPS, held, {
    type: 'mileage_overstay',
    payee: driver?.full_name ?? '',
    requester: { id: driver?.user_id ?? stage.employeeId, role: 'Driver' },
    purpose: `${stage.name}, ${stage.location}`,
    supplier_id: stage.supplierId,
  });
}

/**
 * An unknown user gives an empty name and role, but the id is kept.
 */
function byUser({ accounts }: Records, userId: string): Pick<PaymentRequest, 'payee' | 'requester'> {
  const user = accounts.find(({ id }) => id === userId);
  return {
    payee: user ? `${user.first_name} ${user.last_name}` : '',
    requester: { id: userId, role: user?.role_name ?? '' },
  };
}
