/*
 * Answers a driver's questions about his trips, his truck and his allowances. Each list loads its
 * rows from addresses meant for the driver and describes how to filter, match and print them, and
 * createListQuestionHandler turns it into a handler. Trip questions first pass through tellDriven,
 * which changes the words and the period so that the list picks the right trips. The table at the
 * end joins topics to handlers, and several topics share the truck.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';

import { tzs } from '../../reading/answerTexts';
import { loadApiRows } from '../../reading/companyLists';
import { countTrips, readRouteFacts } from '../../reading/routeFacts';
import { createListQuestionHandler } from '../createListQuestionHandler';
import { buildShillingAmount, type RecordList } from '../recordList';
import type { RecordQuestionHandler } from '../recordsAnswer';
import type { OwnQuestionHandlers } from './createOwnQuestionHandler';

const roadOf = ({ initial_location, final_location }: JsonRecord) =>
  `${fieldText(initial_location)} → ${fieldText(final_location)}`;

/** Trips of the driver who asks. The server sends no dates for them. */
const drivenTrips: RecordList<JsonRecord> = {
  title: 'Safari zako',
  isOwn: true,
  moduleId: 'trips',
  // The words are needed while reading, because the order of the routes depends on them. With a
  // route out and a route back, "last" puts the way back first.
  read: async (token, { says }) => {
    const all = await loadApiRows('/trips/drivers/me', token);
    // The newest trip comes first, but its route there comes before its route back. For the last route, we turn them
    // round.
    const waysOf = ({ trip_routes }: JsonRecord) =>
      says.includes('last') ? readRecords(trip_routes).toReversed() : readRecords(trip_routes);
    // The route is spread over its trip, so the route's own status and places win. A trip without
    // routes gives no row.
    return all.flatMap((trip) => waysOf(trip).map((way) => ({ ...trip, ...way })));
  },
  fields: {
    where: { called: '', of: roadOf },
    trailers: { called: 'trailer', of: ({ trailer_registration_number }) => fieldText(trailer_registration_number) },
  },
  only: [
    { isOpen: ['zilizo wazi', isUnderWay], underWay: ['zilizo wazi', isUnderWay] },
    { began: ['', ({ status }) => !/not_started/i.test(fieldText(status))] },
  ],
  of: {
    truck: ({ truck_registration_number }) => [fieldText(truck_registration_number)],
    number: ({ route_number, trip_number }) => [fieldText(route_number), fieldText(trip_number)],
    destination: ({ final_location }) => [fieldText(final_location)],
  },
  // Counts trips and not rows, since one trip may fill a row for each of its routes.
  howMany: (ways) => countTrips(ways.map(readRouteFacts)),
  lineOf: (trip) =>
    joinFilled(
      [
        fieldText(trip.route_number) || fieldText(trip.trip_number),
        roadOf(trip),
        fieldText(trip.truck_registration_number),
        codeToWords(fieldText(trip.status)),
      ],
      ' · ',
    ),
  cellsOf: (trip) => trip,
};

function isUnderWay({ status }: JsonRecord): boolean {
  // Any status without one of these parts counts as under way. The list above uses this function
  // while the module loads, which works because function declarations are hoisted.
  return !/clos|complete|done|cancel|not_started/i.test(fieldText(status));
}

/** Answers questions such as "niko safari gani sasa?" (which trip am I on now?). */
const tellDriven: RecordQuestionHandler = async (token, asked) => {
  // The order of the checks matters. The place of the truck goes to another list, "last" comes
  // before the period because it drops it, and open trips are what remains when nothing else fits.
  const { says, period } = asked;
  // For example "gari yangu iko wapi?" (where is my truck?).
  if (says.includes('where') && says.includes('trucks')) return tellDrivenTruck(token, asked);
  // A trip that hasn't begun can't be the last one.
  if (says.includes('last'))
    return createListQuestionHandler(drivenTrips)(token, { ...asked, says: [...says, 'began'], period: undefined });
  // The rows have no dates to filter by, so all trips are shown and the title says that their
  // dates can't be seen here.
  if (period)
    return createListQuestionHandler({ ...drivenTrips, title: 'Safari zako zote (tarehe zake hazionekani hapa)' })(
      token,
      {
        ...asked,
        period: undefined,
      },
    );
  // These words need finished trips as well, so the filter for open ones isn't added.
  if (['closed', 'count'].some((word) => says.includes(word)))
    return createListQuestionHandler(drivenTrips)(token, asked);
  // The added word selects the isOpen filter, as if the driver had asked for open trips.
  return createListQuestionHandler(drivenTrips)(token, { ...asked, says: [...asked.says, 'isOpen'] });
};

/** The truck of the driver who asks, and where it is now. */
const drivenTruck: RecordList<JsonRecord> = {
  title: 'Lori lako',
  none: 'hujapangiwa lori kwa sasa',
  moduleId: 'trucks',
  async read(token) {
    // Both requests run at once, and the results keep the order of the addresses. If one of them
    // fails, the whole read fails.
    const [vehicles, assigned] = await Promise.all(
      ['/fleet/vehicles', '/tracking/assigned-truck'].map((address) =>
        fetchAuthedResource(address, token, { priority: true }),
      ),
    );
    const gps = isJsonRecord(assigned) ? assigned : {};
    const trucks = isJsonRecord(vehicles) ? readRecords(vehicles.trucks) : [];
    const own = trucks.filter(({ registration_number }) => registration_number === gps.plate);
    // A truck found in the fleet is merged with its position, whose fields win. If the plate isn't
    // in the fleet, the position alone makes the row, with the plate as its registration number.
    // With neither, the list is empty.
    return own.length > 0 || !fieldText(gps.plate)
      ? own.map((truck) => ({ ...truck, ...gps }))
      : [{ ...gps, registration_number: gps.plate }];
  },
  fields: {
    owners: { called: 'mmiliki', of: ({ owner_name }) => fieldText(owner_name) },
    trailers: { called: 'trailer', of: ({ trailer_number }) => fieldText(trailer_number) || 'hakuna' },
    companies: { called: 'kampuni', of: ({ registration_name }) => fieldText(registration_name) },
    where: { called: '', of: ({ placeName }) => fieldText(placeName) },
    trucks: { called: '', of: ({ registration_number }) => fieldText(registration_number) },
  },
  of: { truck: ({ registration_number }) => [fieldText(registration_number)] },
  // The labels for trailer and owner appear only together with a value, so no label stands alone.
  lineOf: ({ registration_number, trailer_number, owner_name, placeName, movement, lastGpsLabel }) =>
    joinFilled(
      [
        fieldText(registration_number),
        fieldText(trailer_number) && `trailer ${fieldText(trailer_number)}`,
        fieldText(owner_name) && `mmiliki ${fieldText(owner_name)}`,
        ...[placeName, movement, lastGpsLabel].map(fieldText),
      ],
      ' · ',
    ),
  cellsOf: (truck) => truck,
};
/**
 * The function tellDriven uses this constant although it stands further up. That works because it
 * is read when a question comes in, after the module has loaded.
 */
const tellDrivenTruck = createListQuestionHandler(drivenTruck);

/** For example "Paid" or "Due now". */
const standingOf = ({ display, status, requestStatus }: JsonRecord) =>
  codeToWords(fieldText(display) || fieldText(status) || fieldText(requestStatus));
/**
 * Only a null or missing entitlement falls back to the amount. An entitlement of 0 stays 0.
 */
const amountOf = ({ entitlement, amount }: JsonRecord) => amountOrZero(entitlement ?? amount);

/** The driver's allowances for each stage of a trip and for waiting. */
const mileage: RecordList<JsonRecord> = {
  title: 'Posho yako ya safari',
  isOwn: true,
  moduleId: 'hr',
  async read(token) {
    const reply = await fetchAuthedResource('/mileage/mine', token, { priority: true });
    const mine = isJsonRecord(reply) ? reply : {};
    // The waiting part may be missing, and the optional access keeps that from throwing.
    const waits = readRecords(nestedRecord(mine, 'overstay')?.locations);
    // Puts the trip number on each row, because it comes once for the whole reply and the match by
    // number works on rows.
    return [...readRecords(mine.stages), ...waits].map((row) => ({ ...row, trip: mine.tripNumber }));
  },
  only: [
    { atBorder: ['ya mpakani', (row) => /border|mpaka/i.test(fieldText(row.name))] },
    {
      paid: ['iliyolipwa', ({ status }) => status === 'paid'],
      unpaid: ['ambayo haijalipwa', ({ status }) => status !== 'paid'],
    },
  ],
  of: { number: ({ trip }) => [fieldText(trip)], place: ({ location }) => [fieldText(location)] },
  moneyOf: (row) => buildShillingAmount(amountOf(row)),
  lineOf: (row) =>
    joinFilled([fieldText(row.name), fieldText(row.location), tzs(amountOf(row)), standingOf(row)], ' · '),
  cellsOf: (row) => row,
};

/** Drivers can't see their truck's documents in the app, so the answer refers them to the office. */
const tellPapers: RecordQuestionHandler = async () => ({
  message: 'Hapa sioni tarehe za hati za lori lako. Piga simu ofisini wakuambie.',
});

/**
 * Questions about the trailer or the owner go to the truck, whose rows hold both. Expenses here
 * means the driver's allowances.
 */
export const DRIVER_QUESTION_HANDLERS: OwnQuestionHandlers = {
  trips: tellDriven,
  trucks: tellDrivenTruck,
  trailers: tellDrivenTruck,
  owners: tellDrivenTruck,
  expenses: createListQuestionHandler(mileage),
  papers: tellPapers,
};
