/*
 * Describes trips as a list of records that questions can be asked of: how the words are
 * understood, which routes are read, how they are sifted, grouped and counted, and how they are
 * worded. Much hangs on whether the question is of the past. If it is, read loads all routes and
 * marks each row with isOfPast, and tests such as those for loading then go by recorded days;
 * otherwise it loads the open routes, and they go by the present stage. The tests need the marks
 * that read puts on the rows, so rows from elsewhere won't do.
 */
import { endsMeant, withCountries } from '@/assistant/answers/logistics/places';
import { loadAllRoutes, loadOpenRoutes } from '@/assistant/answers/reading/companyLists';
import { daysBetween } from '@/assistant/answers/reading/days';
import {
  DELAY_DAYS,
  HAS_ARRIVED,
  isCompletedRoute,
  isOpenRoute,
  routeAgeDays,
} from '@/assistant/answers/reading/routeFacts';
import { readPersonOf } from '@/assistant/answers/reading/truckOwners';
import { tripOf, tripsBefore } from '@/assistant/answers/records/costs-invoices/expenses';
import type { RecordList } from '@/assistant/answers/records/recordList';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { businessDay } from '@/core/time/businessTime';
import { crossedOn, dayOfTrip, whenAsked } from './roadDays';
import { briefOfTrip, isAtBorder, lineOfTrip, placesOf, stayOf, type Trip, whereAsked } from './tripFacts';
import { isOfPast, ON_ITS_ROAD, TRIP_STAGES, TRIP_WORDS, tripsMeant } from './tripsMeant';

/**
 * Gives back a test of a trip, so that it can stand in the table of filters as it is, as it does
 * for notOffloaded. The patterns written out here have no g flag: with one, test would remember
 * its position between calls and pass over some trips.
 */
const isAt = (stage: RegExp) => (trip: Trip) => stage.test(trip.stage);
/** Whoever is still at it has a day for it, and isn't done; a closed trip keeps its last stage. */
const isAtWork = (trip: Trip, stage: RegExp) => !isCompletedRoute(trip) && isAt(stage)(trip);
/**
 * Closed and expired mean the same of a trip, so both words share one label and one test. Without
 * as const the pair would widen to an array of either, and no longer fit as a label followed by
 * its test.
 */
const CLOSED = ['zilizofungwa', isCompletedRoute] as const;

/** Asked when it did, whoever still loads is told with that. */
const hasLeft = (trip: Trip, says: AskedRecords['says']) =>
  trip.isOfPast || says.includes('when') || !isAt(/^loading/i)(trip);

/** Who loaded yesterday did so then, though he may still be at it. "Zimeshapakia?" of the rows asks how they stand now. */
const hasLoaded = (trip: Trip, says: AskedRecords['says']) =>
  trip.loaded !== '' &&
  (!isAtWork(trip, /^loading/i) ||
    (trip.isOfPast && says.some((said) => said !== 'loaded') && trip.loaded < businessDay()));

const STUCK_DAYS = 2;
/**
 * A trip with no day in since can't be measured and is never taken for stuck, so that is checked
 * before the days are counted. The label of standing is built from the same STUCK_DAYS, and
 * follows if the number changes.
 */
const isStuck = ({ since }: Trip) => since !== '' && daysBetween(since, businessDay()) >= STUCK_DAYS;

/** "Safari za Dar" are all that have to do with it: how many are there, and how many go there, is told of them. */
function roadsTo(trips: readonly Trip[], names: AskedRecords['names'], says: AskedRecords['says']): readonly string[] {
  // Only a question with exactly one name of the kind place gets the line: with two, it would be
  // unclear which of them the numbers belong to.
  const [place, another] = names.filter(({ kind }) => kind === 'place');
  const isOfRoad = says.every((said) => ['trips', 'count', 'which'].includes(said));
  if (!place || another || !isOfRoad || trips.some((trip) => trip.isOfPast)) return [];
  // A trip counts if the place is among the names that withCountries gives for the chosen end. The
  // three counts may overlap, and needn't add up to the number of trips: one that still stands in
  // the town it sets out from is counted both as there and as coming from there.
  const counted = (of: (trip: Trip) => string) =>
    trips.filter((trip) => withCountries([of(trip)]).some((own) => own === place.name)).length;
  // The order of the three readers must match that of the names on the left, since the counts are
  // handed out by position alone.
  const [there, to, from] = [({ position }: Trip) => position, ({ to }: Trip) => to, ({ from }: Trip) => from].map(
    counted,
  );
  // A single one tells by itself where it is, unless somebody takes it for one that is there.
  if (trips.length < 2 && there !== 0) return [];
  return [`• Zilizopo hapo sasa: ${there} · za kwenda: ${to} · za kutoka: ${from}`];
}

/** There and back is one trip. */
const tripsIn = (rows: readonly Trip[]) => new Set(rows.map(({ number, id }) => tripOf(number) || id)).size;

/** The trips that are open, or that were driven in some days, with where each truck is. */
export const trips: RecordList<Trip> = {
  title: 'Safari',
  fields: {
    where: { called: '', besides: ['goingTo', 'comingFrom', 'standing', 'underWay', 'arrived'], of: whereAsked },
    drivers: { called: 'dereva', by: ['who'], of: ({ driver }) => driver },
    contact: { called: 'simu', of: ({ driverPhone }) => driverPhone },
    customers: { called: 'mteja', of: ({ customer }) => customer },
    trucks: { called: 'lori', of: ({ truck }) => truck },
    // No trip tells it.
    cargo: { called: 'aina ya mzigo', of: () => '' },
    when: { called: '', besides: [...TRIP_STAGES, 'began', 'wentOut', 'crossed', 'closed'], of: whenAsked },
    howLong: { called: '', besides: ['took', 'lasts', 'standing', 'underWay'], of: stayOf },
  },
  moduleId: 'trips',
  // Whether the past is meant is settled once, before loading, and put on each row, so that the
  // filters agree with what was loaded. Take a trip loaded on 2026-10-17 that now stands at a
  // border: asked of the past it passes the filter for loading, as its day is filled, but among
  // open trips it doesn't, as its stage is another. If the routes can't be loaded, the whole read
  // fails.
  async read(token, asked) {
    const isPast = isOfPast(asked);
    const [routes, ownerOf, companyOf] = await Promise.all([
      isPast ? loadAllRoutes(token) : loadOpenRoutes(token),
      readPersonOf('owner', token, asked),
      readPersonOf('company', token, asked),
    ]);
    // Worked out only when asked for; otherwise the set is empty and isBefore is false on each
    // row. The word tripBefore also makes the question one of the past, so tripsBefore gets all
    // routes here and not just the open ones.
    const before = asked.says.includes('tripBefore') ? tripsBefore(routes) : new Set();
    return routes.map((route) => ({
      ...route,
      isBefore: before.has(tripOf(route.number)),
      owner: ownerOf(route.plate),
      company: companyOf(route.plate),
      isOfPast: isPast,
    }));
  },
  meant: tripsMeant,
  state: (asked) => (isOfPast(asked) ? '' : 'zilizo wazi'),
  only: [
    { closed: CLOSED, expired: CLOSED },
    {
      late: [`siku ${DELAY_DAYS} au zaidi`, (trip) => routeAgeDays(trip, businessDay()) >= DELAY_DAYS],
      standing: [`zilizokaa mahali pamoja siku ${STUCK_DAYS} au zaidi`, isStuck],
    },
    {
      loading: ['zinazopakia', (trip) => (trip.isOfPast ? trip.loaded !== '' : isAt(/^loading/i)(trip))],
      offloading: ['zinazoshusha', (trip) => (trip.isOfPast ? trip.offloaded !== '' : isAt(/^off-?loading/i)(trip))],
      loaded: ['zilizopakia', hasLoaded],
      offloaded: ['zilizoshusha', (trip) => trip.offloaded !== '' && !isAtWork(trip, /^off-?loading/i)],
      crossed: ['zilizovuka mpaka', (trip) => crossedOn(trip) !== ''],
      cameToBorder: ['zilizofika mpakani', ({ reachedBorder }) => reachedBorder !== ''],
      atBorder: ['mpakani', isAtBorder],
      notArrived: ['ambazo hazijafika', (trip) => !isCompletedRoute(trip) && !isAt(HAS_ARRIVED)(trip)],
      notOffloaded: ['ambazo hazijashusha', isAt(/^arriv/i)],
      arrived: [
        'zilizofika',
        (trip, says) =>
          isCompletedRoute(trip) ||
          isAt(HAS_ARRIVED)(trip) ||
          (says.includes(ON_ITS_ROAD) && trip.position !== trip.from),
      ],
    },
    { passed: ['zilizopita', () => true] },
    { tripBefore: ['iliyopita', ({ isBefore }) => isBefore] },
    { returning: ['za kurudi', ({ isReturn }) => isReturn] },
    {
      noTrailer: ['bila trailer', ({ trailer }) => !trailer],
      hasTrailer: ['zenye trailer', ({ trailer }) => trailer !== ''],
    },
    { notPosted: ['ambazo position haijasasishwa', ({ posted }) => posted < businessDay()] },
    { began: ['zilizoanza', () => true], wentOut: ['zilizoanza', hasLeft] },
    { noInvoice: ['bila invoice', ({ invoice }) => !invoice] },
  ],
  of: {
    customer: ({ customer, customerId }) => [customer, customerId],
    driver: ({ driver, driverPhone }) => [driver, driverPhone],
    owner: ({ owner }) => owner,
    company: ({ company }) => company,
    truck: ({ truck, trailer }) => [truck, trailer],
    // A trip is found by its full number, by the part that there and back have in common, or by
    // its invoice.
    number: ({ number, invoice }) => [number, tripOf(number), invoice],
    way: ({ from, to }) => [`${from} → ${to}`],
    place: placesOf,
    origin: ({ from }) => withCountries([from]),
    destination: ({ from, to }, says) => endsMeant(from, to, says),
    state: ({ stage }) => [stage],
  },
  ofShown: { invoices: { called: 'invoice', of: ({ invoice }) => invoice || 'bado' } },
  dayOf: dayOfTrip,
  // An open trip has no length yet and gives undefined, not 0, which would read as a trip that
  // took no time.
  daysOf: (trip) => (isCompletedRoute(trip) ? daysBetween(trip.began, trip.ended) : undefined),
  isAged: (says) => ['late', 'howLong', 'longest', 'standing', 'notArrived'].some((word) => says.includes(word)),
  // A bare question is summed by stage: with trips as its only word, and no name, plate or period,
  // it gives state. One word such as atBorder isn't summed so, as it has chosen the stage already;
  // together with count or each it is summed by place, unless who, which or howLong ask for the
  // trips themselves.
  sums({ says, names, plate, period }) {
    const isOfAll = says.length === 1 && names.length === 0 && !plate && !period;
    // Those at the border are all in the same state.
    if (isOfAll && !TRIP_STAGES.some((stage) => says.includes(stage))) return ['state'];
    // "Kila mpaka ngapi?"
    const isOfBorders = says.includes('atBorder') && !['who', 'which', 'howLong'].some((word) => says.includes(word));
    return isOfBorders && ['count', 'each'].some((word) => says.includes(word)) ? ['place'] : [];
  },
  // "T 457 DRK lina safari?" asks for one that goes on.
  more: (rows, { plate, number, period, says, names }) => [
    ...roadsTo(rows, names, says),
    ...(says.includes('arrives') && !rows.some((trip) => trip.isOfPast)
      ? ['• Siku ya kufika haiandikwi kwenye mfumo.']
      : []),
    ...(says.includes('late') ? ['• Siku ya kufika haiandikwi kwenye mfumo: hizi ndizo zilizo wazi muda mrefu.'] : []),
    ...(plate && !number && !period && says.every((said) => !TRIP_WORDS.includes(said)) && !rows.some(isOpenRoute)
      ? ['• Sasa hakuna safari wazi.']
      : []),
  ],
  howMany: tripsIn,
  count(rows) {
    // Rows are legs, and there and back share one trip. Six rows that make four trips with three
    // trucks give "4 (njia 6, kwenda na kurudi) · lori 3"; where each row is its own trip, the
    // brackets are left out. The name trips hides the exported list inside this method.
    const trips = tripsIn(rows);
    const ways = trips < rows.length ? ` (njia ${rows.length}, kwenda na kurudi)` : '';
    return `${trips}${ways} · lori ${new Set(rows.map(({ plate }) => plate)).size}`;
  },
  lineOf: lineOfTrip,
  // The day is passed in for closed trips only to be shown; an open one shows its position
  // instead.
  briefOf: (trip, says) => briefOfTrip(trip, says, dayOfTrip(trip, says)),
  cellsOf: ({ number, truck, driver, customer, from, to, position, began, status }) => ({
    route_number: number,
    truck,
    driver_name: driver,
    customer_name: customer,
    initial_location: from,
    final_location: to,
    current_position: position,
    start_date: began,
    status,
  }),
};
