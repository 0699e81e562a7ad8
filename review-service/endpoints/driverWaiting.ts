/*
 * Lets a driver see and send two kinds of waiting requests, overstay and loading-wait, which share
 * one waitRequests list. For an overstay the days are worked out by overstayOf, while for a
 * loading wait they are counted from the dates in the form. Both then go through ask, which
 * settles the destination, fixes the amount and stores the request. Reading goes through
 * requestsOf, which separates the kinds and keeps drivers apart, and a record function per kind
 * shapes the answer.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';
import { maskDestinationAccount } from '@/records/payouts/destinationRules';

import { type Call, endpoints, reply } from '../call';
import { day, idIn, optional, orElse, readFields, record, recordIn, text, wrongField } from '../fields';
import { WAIT_PLACES, type WaitRequest } from '../records/waitRequests';

/**
 * Milliseconds in 24 hours, used both to step back from now and to count the days between two
 * dates.
 */
const DAY_MS = 86_400_000;
/** How long ago the test driver arrived at the first place. */
const STANDING_DAYS = 5;

/** Drivers' requests for waiting allowances. The office has to approve and pay them. */
export const driverWaitingEndpoints = endpoints()
  .post('/mileage/overstay/request', async (call) => {
    const { location_id: place } = await readFields(call, { location_id: recordIn(WAIT_PLACES) });
    // overstayOf reports just the first of WAIT_PLACES. Any other valid place is therefore not
    // found here and gets the fallback message below, while a place that was already requested
    // gets the reason from its action.
    const open = overstayOf(call).locations.find(({ id }) => id === place.id);
    if (!open?.action.canRequest)
      throw wrongField('location_id', open?.action.reason ?? "You haven't waited longer than the free days here.");
    const [from, to] = [open.overstayStartDate, businessDay()];
    const request = await ask(call, { kind: 'overstay', place, from, to, days: open.eligibleUnclaimedDays });
    return reply(call, overstayRecord(request), 'Overstay requested.');
  })
  .get('/mileage/loading-wait/mine', (call) => {
    const [first] = WAIT_PLACES;
    const truck = call.var.side.records.trucks.find(({ driver_id }) => driver_id === call.var.account.id);
    return reply(call, {
      locations: WAIT_PLACES.map(({ id, name, dailyRate }) => ({
        id,
        locationName: name,
        ready: true,
        dailyRate,
        dayCountRule: 'both days count',
      })),
      assignments: [
        { id: 'assigned', locationId: first.id, locationName: first.name, truckPlate: truck?.registration_number },
      ],
      requests: requestsOf(call, 'loading-wait').map(loadingWaitRecord),
      trip: { truckPlate: truck?.registration_number, tripNumber: truck?.open_trip_number },
    });
  })
  .post('/mileage/loading-wait/request', async (call) => {
    const sent = await readFields(call, {
      location_id: recordIn(WAIT_PLACES),
      assignment_id: optional(text),
      from_date: day,
      to_date: day,
      note: optional(text),
    });
    const [from, to] = [sent.from_date, sent.to_date];
    // The dates are compared as strings, which gives calendar order because they are written year
    // first. A wait of a single day, with equal dates, passes.
    if (to < from) throw wrongField('to_date', 'The end of the wait is before its start.');
    if (to > businessDay()) throw wrongField('to_date', 'The end of the wait is in the future.');
    // Both the first and the last day count, hence the + 1: from the 3rd to the 5th is a
    // difference of 2 and gives 3 days, and equal dates give 1. Date-only strings are parsed as
    // UTC midnight, so the division leaves no fraction.
    const days = (Date.parse(to) - Date.parse(from)) / DAY_MS + 1;
    const request = await ask(call, { kind: 'loading-wait', place: sent.location_id, from, to, days });
    return reply(call, loadingWaitRecord(request), 'Waiting allowance requested.');
  });

/** The driver's allowance for waiting longer than the free days. */
export function overstayOf(call: Call) {
  // With 3 free days, for example, a stay of 5 days leaves 2 eligible days, and the overstay
  // starts 2 days ago. One earlier overstay request, whatever its status, brings the eligible days
  // to 0 and so blocks a second one.
  const [place] = WAIT_PLACES;
  const requests = requestsOf(call, 'overstay');
  const eligible = requests.length > 0 ? 0 : STANDING_DAYS - place.freeDays;
  const daysAgo = (days: number) => businessDay(Date.now() - days * DAY_MS);
  const reason = eligible > 0 ? '' : 'You have already requested all days until today.';
  return {
    locations: [
      {
        id: place.id,
        name: place.name,
        arrival: daysAgo(STANDING_DAYS),
        freeWaitingDays: place.freeDays,
        counting: 'calendar_day',
        overstayStartDate: daysAgo(STANDING_DAYS - place.freeDays),
        eligibleUnclaimedDays: eligible,
        rate: place.dailyRate,
        amount: eligible * place.dailyRate,
        requestStatus: requests[0]?.status ?? 'not_requested',
        action: { canRequest: eligible > 0, reason },
      },
    ],
    requests: requests.map(overstayRecord),
    action: { canRequest: eligible > 0, reason },
  };
}

/**
 * Carries the whole place instead of its id, because ask needs the daily rate as well.
 */
interface Asked extends Pick<WaitRequest, 'kind' | 'from' | 'to' | 'days'> {
  readonly place: (typeof WAIT_PLACES)[number];
}

/**
 * Reads the destination from the same form whose other fields the endpoint has already read, so
 * both kinds of request accept the same two ways to name it.
 */
async function ask(call: Call, { place, ...asked }: Asked): Promise<WaitRequest> {
  const { payoutDestinations, waitRequests } = call.var.side.records;
  // Both the field check and the lookup below use this list, so a destination saved by another
  // account is never picked.
  const own = payoutDestinations.filter(({ owner_id }) => owner_id === call.var.account.id);
  const sent = await readFields(call, {
    saved_destination_id: optional(idIn(own)),
    destination: optional(record({ institution_code: text, account_or_msisdn: text, nickname: orElse(text, '') })),
  });
  const saved = own.find(({ id }) => id === sent.saved_destination_id);
  // A saved destination wins if the form sends a typed one too.
  const to = saved ?? sent.destination;
  if (!to) throw wrongField('saved_destination_id', 'Choose where to receive the money.');
  // The amount is fixed now from days and rate: 3 days at 50,000 give 150,000. A later change of
  // the rate doesn't touch requests that are already stored.
  const request: WaitRequest = {
    id: randomUUID(),
    driverId: call.var.account.id,
    locationId: place.id,
    amount: asked.days * place.dailyRate,
    destination: { code: to.institution_code, account: to.account_or_msisdn },
    status: 'requested',
    ...asked,
  };
  // New requests go to the front. overstayOf relies on this when it takes the status of
  // requests[0] as the latest one.
  waitRequests.unshift(request);
  return request;
}

function requestsOf(call: Call, kind: WaitRequest['kind']): readonly WaitRequest[] {
  const { side, account } = call.var;
  return side.records.waitRequests.filter((request) => request.kind === kind && request.driverId === account.id);
}

function placeOf({ locationId }: WaitRequest): string {
  return WAIT_PLACES.find(({ id }) => id === locationId)?.name ?? '';
}

/**
 * The approved amount stays filled in once the request is paid. For 150,000, approved and paid are
 * 0 and 0 at first, 150,000 and 0 after approval, and 150,000 twice after payment.
 */
function decidedAmounts({ amount, status }: WaitRequest) {
  return {
    approved_amount: status === 'approved' || status === 'paid' ? amount : 0,
    paid_amount: status === 'paid' ? amount : 0,
  };
}

function overstayRecord(request: WaitRequest) {
  const { id, kind, locationId, amount, status } = request;
  return { id, kind, locationId, name: placeOf(request), amount, ...decidedAmounts(request), status };
}

/**
 * remaining_amount is what is approved but not yet paid, so it is 0 both before approval and after
 * payment. The account number leaves here only in masked form.
 */
function loadingWaitRecord(request: WaitRequest) {
  const { id, from, to, days, amount, status, destination } = request;
  return {
    id,
    location: placeOf(request),
    from,
    to,
    days,
    amount,
    requested_amount: amount,
    ...decidedAmounts(request),
    remaining_amount: status === 'approved' ? amount : 0,
    currency: 'TZS',
    status,
    officeReview: true,
    receive_destination: { account_masked: maskDestinationAccount(destination.account) },
  };
}
