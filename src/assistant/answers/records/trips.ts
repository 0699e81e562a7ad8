import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';

import type { Period } from '../../language/periodRanges';
import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { isPlace } from '../../requests/placeRoles';
import { isBorderText, withCountries } from '../logistics/places';
import { loadAllRoutes, loadOpenRoutes } from '../reading/companyLists';
import { daysBetween, isToday } from '../reading/days';
import {
  ARRIVED_STAGE,
  countTrips,
  DELAY_DAYS,
  isCompletedRoute,
  isOpenRoute,
  type RouteFacts,
  routeAgeDays,
} from '../reading/routeFacts';
import { createTruckPersonFinder } from '../reading/truckOwners';
import { createListQuestionHandler } from './createListQuestionHandler';
import type { RecordList } from './recordList';
import type { RecordQuestionHandler } from './recordsAnswer';

const LAST_TRIPS = 3;

interface Trip extends RouteFacts {
  readonly owner: readonly string[];
  /** The company of ours that the truck is registered under. */
  readonly company: readonly string[];
  /**
   * The question is about all trips, not only open ones. Then "loading" also finds trips that were loaded in the past.
   */
  readonly isOfPast: boolean;
}

const isAt = (stage: RegExp) => (trip: Trip) => stage.test(trip.stage);
const CLOSED = ['zilizofungwa', isCompletedRoute] as const;

/** Stages of open trips that questions can ask for. */
export const TRIP_STAGES = [
  'loading',
  'offloading',
  'loaded',
  'offloaded',
  'atBorder',
  'arrived',
  'notArrived',
] as const;

const NOW: readonly string[] = [
  ...['isOpen', 'underWay', 'where', 'late', 'howLong', 'standing', 'notPosted'],
  ...TRIP_STAGES,
];
const AT_PLACE = ['loading', 'offloading', 'atBorder', 'arrived'];
const STATES = [...NOW, 'crossed', 'customers', 'who', 'took'];
/** "Zaidi ya siku 3" (more than 3 days) asks for trucks that have been where they are since then. */
const isForLong = ({ name }: Period) => name.startsWith('zaidi ya');

/** True if the answer also needs closed trips. */
const isOfPast = ({ says, period, number, plate }: RecordQuestionDetails) =>
  // "Trips za T 810 DVD" (trips of this truck) asks for all trips that it has made.
  (plate !== undefined && says.every((said) => !STATES.includes(said))) ||
  number !== undefined ||
  (period !== undefined &&
    !isForLong(period) &&
    !says.some((word) => ['isOpen', 'underWay', 'notPosted'].includes(word))) ||
  // "Which driver has the most trips?" also counts closed trips.
  (['most', 'least'].some((word) => says.includes(word)) && says.every((said) => !NOW.includes(said))) ||
  ['closed', 'expired', 'last', 'average', 'lasts'].some((word) => says.includes(word));

/** "Safari za leo" (today's trips) asks for all trips that are on the road, not only those that began today. */
function ofToday(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { says, period } = asked;
  const isDated = ['began', 'wentOut', 'arrived', 'closed', 'crossed', 'loaded', 'offloaded'].some((word) =>
    says.includes(word),
  );
  return isToday(period) && !isDated ? { ...asked, period: undefined } : asked;
}

/**
 * "Gari za Lubumbashi ziko wapi?" (where are the Lubumbashi trucks?) names a place on their route, not where they are
 * now.
 */
function ofRoad(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { names, says } = asked;
  const isOfRoad = ['goingTo', 'comingFrom'].some((word) => says.includes(word));
  if (!says.includes('where') || isOfRoad || !names.some(({ kind }) => kind === 'place')) return asked;
  return {
    ...asked,
    says: ['trips', ...says.filter((said) => !['trips', 'where', 'trucks', 'arrived'].includes(said))],
  };
}

/** "Gari zilizotoka Kasumbalesa" (trucks that have left Kasumbalesa) have crossed the border there. */
function whatCrossed(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { says, names } = asked;
  const [border] = names.filter(({ kind, name }) => kind === 'origin' && isBorderText(name));
  // "Kafika wapi?" (where has he got to?) asks for the position.
  if (['arrived', 'where'].every((word) => says.some((said) => said === word)) && !asked.period)
    return { ...asked, says: says.filter((said) => said !== 'arrived') };
  // "Zinashusha zaidi ya siku 1" (have been unloading for more than a day) doesn't count from the start of the trip.
  if (
    asked.period &&
    isForLong(asked.period) &&
    (AT_PLACE.some((said) => says.includes(said)) || names.some(({ kind }) => kind === 'place')) &&
    !says.includes('howLong')
  )
    return whatCrossed({ ...asked, says: [...says, 'howLong'] });
  // "Ilichukua siku ngapi?" (how many days did it take?) asks about a closed trip.
  if (says.includes('took') && says.includes('howLong'))
    return whatCrossed({ ...asked, says: [...says.filter((said) => said !== 'took'), 'closed'] });
  // "T 103 DQC imefika Tunduma?" (has it reached Tunduma?) asks whether the truck is there, even if its trip ends
  // elsewhere.
  const there = names.find(({ kind }) => kind === 'place');
  if (says.includes('arrived') && there && !asked.period && (isOfOne(asked) || isBorderText(there.name)))
    return whatCrossed({ ...asked, says: says.map((said) => (said === 'arrived' ? 'where' : said)) });
  // In "zimefika ila hazijashusha" (have arrived, but not unloaded), the second word says more, so "arrived" is
  // removed.
  if (says.includes('arrived') && ['atBorder', 'notOffloaded'].some((said) => says.includes(said)))
    return whatCrossed({ ...asked, says: says.filter((said) => said !== 'arrived') });
  // The user has asked "imeshusha?" (has it unloaded?), and then "bado, siyo?" (not yet, right?).
  if (says.includes('offloaded') && says.includes('notOffloaded'))
    return whatCrossed({ ...asked, says: says.filter((said) => said !== 'offloaded') });
  if (says.includes('crossed')) return { ...asked, says: says.filter((said) => said !== 'atBorder') };
  // "Zimelala mpakani" (have spent the night at the border) asks for all trucks there, however long they have stood.
  if (says.includes('standing') && says.some((said) => AT_PLACE.includes(said)))
    return { ...asked, says: says.filter((said) => said !== 'standing') };
  // "Tano zimekwama Kasumbalesa" (five are stuck in Kasumbalesa) asks for all trucks there, and for how many days they
  // have been there.
  if (says.includes('standing') && names.some(({ kind }) => kind === 'place'))
    return { ...asked, says: [...says.filter((said) => said !== 'standing'), 'where', 'howLong'] };
  if (!border) return asked;
  return {
    ...asked,
    says: [...says.filter((said) => !['wentOut', 'comingFrom', 'atBorder'].includes(said)), 'crossed'],
    names: names.map((name) => (name === border ? { ...name, kind: 'place' } : name)),
  };
}

/**
 * "Hazijasasishwa tangu tarehe 18" (not updated since the 18th) finds trucks whose last position is from that day or
 * earlier.
 */
function untilWhenPosted(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { says, period } = asked;
  if (!says.includes('notPosted')) return asked;
  return {
    ...asked,
    says: says.filter((said) => said !== 'where' && said !== 'trucks'),
    period: period && !isToday(period) ? { ...period, from: '', to: period.from } : undefined,
  };
}

/** "Yupo Rusumo, anaenda wapi?" (he is in Rusumo, where is he going?) names no destination, so it asks for one. */
function askedForRoad(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { says, names } = asked;
  const isAsked = (said: string, kind: string) => says.includes(said) && !names.some((name) => name.kind === kind);
  const isOfRoad = isAsked('goingTo', 'destination') || isAsked('comingFrom', 'origin');
  return isOfRoad && !says.includes('where') ? { ...asked, says: [...says, 'where'] } : asked;
}

const isOfOne = ({ plate, number, names }: RecordQuestionDetails) =>
  plate !== undefined || number !== undefined || names.some(({ kind }) => kind === 'driver');

/** "Ilifika Tunduma lini?" (when did it reach Tunduma?) asks for a date, so neither the place nor the stage filters. */
function askedForDay(asked: RecordQuestionDetails): RecordQuestionDetails {
  if (!isOfOne(asked) || !asked.says.includes('when')) return asked;
  const says = asked.says.filter((said) => !NOW.includes(said) && said !== 'crossed');
  return { ...asked, says: [...says, 'underWay'], names: asked.names.filter(({ kind }) => !isPlace(kind)) };
}

/** When the truck reached the border and when it left. */
function daysAtBorder({ reachedBorder, leftBorder, leavesBorder }: Trip, says: RecordQuestionDetails['says']): string {
  const left = leftBorder ? `iliondoka ${leftBorder}` : 'bado inaonyeshwa hapo';
  const planned = !leftBorder && leavesBorder && `kuondoka ${leavesBorder}`;
  return joinFilled([says.includes('arrived') && `ilifika ${reachedBorder}`, planned, left], ', ');
}

/** Answers "when?" with the date of what the question mentions, or of the arrival at the place that it names. */
function whenAsked(trip: Trip, says: RecordQuestionDetails['says'], question: RecordQuestionDetails): string {
  const placeOfKind = (...kinds: readonly string[]) =>
    question.names.find(({ kind }) => kinds.includes(kind))?.name.toLowerCase();
  const place = placeOfKind('place');
  const came = question.says.includes('arrived') || says.includes('where');
  const { position, since, border, reachedBorder, to, arrived } = trip;
  const hasLeft = ['wentOut', 'crossed', 'comingFrom'].some((said) => question.says.some((word) => word === said));
  if (hasLeft && border && placeOfKind('place', 'origin') === border.toLowerCase())
    return daysAtBorder(trip, question.says);
  if (!place || !came) return trips.dayOf?.(trip, question.says) || 'bado';
  const days = [
    [border, reachedBorder],
    [to, arrived],
    [position, since],
  ] as const;
  const day = days.find(([at, on]) => on && at.toLowerCase() === place)?.[1];
  return day ?? 'bado haijafika huko';
}

/** Places that a trip is found by. For questions about where a truck is, only its position counts. */
function placesOf({ position, from, to, border }: Trip, says: RecordQuestionDetails['says']): readonly string[] {
  if (says.includes('crossed')) return withCountries([border]);
  // "Mzigo wa Bujumbura upo border gani?" (at which border is the cargo for Bujumbura?) names the destination, not the
  // position.
  const asksBorder = says.includes('atBorder') && says.includes('which');
  const isThere = !asksBorder && ['trucks', 'drivers', 'arrived', 'where'].some((word) => says.includes(word));
  return withCountries(isThere ? [position] : [position, from, to]);
}

/** For example "Tunduma (Border, tangu 2026-10-17)" (since 17 October). */
const placeOf = ({ position, stage, since }: Trip) =>
  since ? `${position} (${stage}, tangu ${since})` : joinFilled([position, stage], ', ');

/** Answers questions such as "anaenda wapi, na amefika wapi?" (where is he going, and where is he now?). */
const whereAsked = (trip: Trip, says: RecordQuestionDetails['says']) =>
  joinFilled(
    [
      says.includes('comingFrom') && `kutoka ${trip.from}`,
      says.includes('goingTo') && `kwenda ${trip.to}`,
      isCompletedRoute(trip) ? `ilifika ${trip.to} ${trip.arrived}`.trim() : placeOf(trip),
    ],
    ' · ',
  );

/** How long the truck has been in one place or on the road. For a closed trip, how long it took. */
function stayOf(trip: Trip): string {
  if (isCompletedRoute(trip)) return `ilichukua siku ${daysBetween(trip.began, trip.ended)}`;
  const { since, began, position } = trip;
  return since
    ? `${position} tangu ${since}, siku ${daysBetween(since, businessDay())}`
    : `safarini tangu ${began}, siku ${daysBetween(began, businessDay())}`;
}

const STUCK_DAYS = 2;
const isStuck = ({ since }: Trip) => since !== '' && daysBetween(since, businessDay()) >= STUCK_DAYS;

/** The date that a question is about if it contains one of these words. */
const DAYS: readonly (readonly [word: string, dayOf: (trip: Trip) => string])[] = [
  ['notPosted', ({ posted }) => posted],
  ['howLong', ({ since }) => since],
  ['standing', ({ since }) => since],
  ['atBorder', ({ isOfPast: isPast, since, began }) => (isPast ? began : since || began)],
  ['crossed', ({ leftBorder }) => leftBorder],
  // "Zilizorudi jana" (which returned yesterday) asks for trips that ended yesterday.
  ['returning', (trip) => (!trip.isOfPast ? trip.began : isCompletedRoute(trip) ? trip.ended : '')],
  ['arrived', ({ arrived }) => arrived],
  ['closed', ({ ended }) => ended],
  ['expired', ({ ended }) => ended],
  ['loaded', ({ loaded }) => loaded],
  ['offloaded', ({ offloaded }) => offloaded],
  ['loading', ({ isOfPast: isPast, loaded, began }) => (isPast ? loaded : began)],
  ['offloading', ({ isOfPast: isPast, offloaded, began }) => (isPast ? offloaded : began)],
  ['wentOut', ({ departed, began }) => departed || began],
];

/** Trips, with where each truck is. Contains only open trips, unless the question needs closed ones. */
export const trips: RecordList<Trip> = {
  title: 'Safari',
  fields: {
    where: { called: '', of: whereAsked },
    drivers: { called: 'dereva', by: ['who'], of: ({ driver }) => driver },
    contact: { called: 'simu', of: ({ driverPhone }) => driverPhone },
    customers: { called: 'mteja', of: ({ customer }) => customer },
    trucks: { called: 'lori', of: ({ truck }) => truck },
    when: { called: '', of: whenAsked },
    howLong: { called: '', of: stayOf },
  },
  moduleId: 'trips',
  async read(token, asked) {
    const isPast = isOfPast(asked);
    const [routes, ownerOf, companyOf] = await Promise.all([
      isPast ? loadAllRoutes(token) : loadOpenRoutes(token),
      createTruckPersonFinder('owner', token, asked),
      createTruckPersonFinder('company', token, asked),
    ]);
    return routes.map((route) => ({
      ...route,
      owner: ownerOf(route.plate),
      company: companyOf(route.plate),
      isOfPast: isPast,
    }));
  },
  meant: (asked) => askedForDay(ofToday(whatCrossed(ofRoad(askedForRoad(untilWhenPosted(asked)))))),
  state: (asked) => (isOfPast(asked) ? '' : 'zilizo wazi'),
  only: [
    { closed: CLOSED, expired: CLOSED },
    {
      late: ['zilizochelewa', (trip) => routeAgeDays(trip, businessDay()) >= DELAY_DAYS],
      standing: [`zilizokaa mahali pamoja siku ${STUCK_DAYS} au zaidi`, isStuck],
    },
    {
      loading: ['zinazopakia', (trip) => (trip.isOfPast ? trip.loaded !== '' : isAt(/^loading/i)(trip))],
      offloading: ['zinazoshusha', (trip) => (trip.isOfPast ? trip.offloaded !== '' : isAt(/^off-?loading/i)(trip))],
      loaded: ['zilizopakia', ({ loaded }) => loaded !== ''],
      offloaded: ['zilizoshusha', ({ offloaded }) => offloaded !== ''],
      crossed: ['zilizovuka mpaka', ({ leftBorder }) => leftBorder !== ''],
      atBorder: ['mpakani', (trip) => isAt(/^border/i)(trip) || isBorderText(trip.position) !== undefined],
      notArrived: ['ambazo hazijafika', (trip) => !isCompletedRoute(trip) && !isAt(ARRIVED_STAGE)(trip)],
      notOffloaded: ['ambazo hazijashusha', isAt(/^arriv/i)],
      arrived: ['zilizofika', (trip) => isCompletedRoute(trip) || isAt(ARRIVED_STAGE)(trip)],
    },
    { returning: ['za kurudi', ({ isReturn }) => isReturn] },
    { notPosted: ['ambazo position haijasasishwa', ({ posted }) => posted < businessDay()] },
    { began: ['zilizoanza', () => true], wentOut: ['zilizoanza', () => true] },
  ],
  of: {
    customer: ({ customer, customerId }) => [customer, customerId],
    driver: ({ driver, driverPhone }) => [driver, driverPhone],
    owner: ({ owner }) => owner,
    company: ({ company }) => company,
    truck: ({ truck }) => [truck],
    number: ({ number, invoice }) => [number, number.split('-')[0] ?? '', invoice],
    place: placesOf,
    origin: ({ from }) => withCountries([from]),
    destination: ({ to }) => withCountries([to]),
    state: ({ stage }) => [stage],
  },
  dayOf: (trip, says) => DAYS.find(([word]) => says.includes(word))?.[1](trip) ?? trip.began,
  daysOf: (trip) => (isCompletedRoute(trip) ? daysBetween(trip.began, trip.ended) : undefined),
  isAged: (says) => ['late', 'howLong', 'longest', 'standing'].some((word) => says.includes(word)),
  sums({ says, names, plate, period }) {
    if (says.length === 1 && names.length === 0 && !plate && !period) return ['state'];
    // "Kila mpaka ngapi?" (how many at each border?) asks for a total per border.
    const isOfBorders = says.includes('atBorder') && !['who', 'which', 'howLong'].some((word) => says.includes(word));
    return isOfBorders && ['count', 'each'].some((word) => says.includes(word)) ? ['place'] : [];
  },
  // "T 457 DRK lina safari?" (does it have a trip?) asks for an open trip.
  more: (rows, { plate, number, period, says }) =>
    plate && !number && !period && says.every((said) => !STATES.includes(said)) && !rows.some(isOpenRoute)
      ? ['• Sasa hakuna safari wazi.']
      : [],
  howMany: countTrips,
  count(rows) {
    const ways = countTrips(rows) < rows.length ? ` (njia ${rows.length}, kwenda na kurudi)` : '';
    return `${countTrips(rows)}${ways} · lori ${new Set(rows.map(({ plate }) => plate)).size}`;
  },
  lineOf(trip, says) {
    const {
      number,
      truck,
      driver,
      driverPhone,
      customer,
      from,
      to,
      position,
      began,
      status,
      stage,
      since,
      loaded,
      posted,
    } = trip;
    const isThere = isCompletedRoute(trip) || ARRIVED_STAGE.test(stage);
    const arrived = isThere && trip.arrived ? `ilifika ${trip.arrived}` : '';
    const departed = trip.departed && `iliondoka ${trip.departed}`;
    const crossed = trip.leftBorder && `ilivuka ${trip.border} ${trip.leftBorder}`;
    const isOfDays = ['when', 'crossed', 'wentOut', 'loaded', 'offloaded'].some((word) => says.includes(word));
    const days = isOfDays ? [loaded && `ilipakia ${loaded}`, departed, crossed, arrived] : [];
    const place = joinFilled(
      [since ? placeOf(trip) : position, says.includes('notPosted') && posted && `position ya ${posted}`],
      ' · ',
    );
    const isOpen = /open|active|progress/i.test(status);
    const where = joinFilled(
      [
        isOpen ? place : '',
        `${joinFilled(['safari', number.split('-')[0]], ' ')} ilianza ${began}`,
        ...days,
        isOpen ? '' : status,
      ],
      ' · ',
    );
    const who = driver && ` · dereva ${joinFilled([driver, driverPhone], ' ')}`;
    return `${truck || 'Lori'} · ${customer || '—'} · ${from || '—'} → ${to || '—'} · ${where || '—'}${who}`;
  },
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

const WHEREVER = ['isOpen', 'underWay', 'where', 'howLong'];

/**
 * A wider question for when no trip matches: where the truck or person is now, or which trucks go to or from the place.
 */
function askedElse(asked: RecordQuestionDetails): RecordQuestionDetails | null {
  const { names, says, plate } = asked;
  const people = names.filter(({ kind }) => ['driver', 'owner', 'customer'].includes(kind));
  const isOfSomebody = people.length > 0 || plate !== undefined;
  // In "Rashid Sabuni amefika Mwanza?" (has he reached Mwanza?), the wider question leaves out Mwanza.
  const isChosen = says.some((said) => said !== 'trips') || people.length < names.length;
  if (!isChosen || names.length + (plate ? 1 : 0) === 0) return null;
  const places = names.map((name) => (name.kind === 'origin' ? { ...name, kind: 'place' as const } : name));
  return isOfSomebody
    ? { ...asked, period: undefined, says: ['trips', 'underWay'], names: people }
    : { ...asked, period: undefined, says: ['trips'], names: places };
}

/** If the named truck or person has no open trip, the answer lists the last trips. */
export const answerTripQuestion: RecordQuestionHandler = async (token, asked) => {
  const tell = createListQuestionHandler(trips);
  const open = await tell(token, asked);
  // "Ilitoka lini?" (when did it leave?) may be about a truck that is already back.
  const asksWhen = asked.plate !== undefined && asked.period === undefined && asked.says.includes('when');
  if (open.behind || (isOfPast(ofToday(asked)) && !asksWhen)) return open;
  const others = asksWhen ? null : askedElse(asked);
  const told = others && (await tell(token, others));
  // If the question asks for a stage or a route, the answer first says that no trip matches.
  const isOfRoad =
    others !== null && others.names.length < asked.names.length && asked.says.every((said) => said === 'trips');
  const isOfState =
    isOfRoad || asked.says.some((said) => said === 'crossed' || (NOW.includes(said) && !WHEREVER.includes(said)));
  // If the truck isn't at the place in the question, the answer says so first.
  const isOfOtherPlace = others !== null && asked.says.includes('where') && others.names.length < asked.names.length;
  if (told?.behind)
    return isOfState || isOfOtherPlace ? { ...told, message: `${open.message}\n\n${told.message}` } : told;
  const isNamed = asked.names.length > 0 || asked.plate !== undefined;
  // "T 125 DEF imeshusha?" (has it unloaded?) may be about a truck that has no open trip.
  const whose = others?.says.includes('underWay') ? others : null;
  if (!isNamed || (!asksWhen && !whose && asked.says.some((said) => said !== 'trips'))) return open;
  const says = ['trips', 'last', ...(asksWhen ? asked.says : [])];
  const last = await tell(token, { ...(whose ?? asked), period: undefined, says, first: asksWhen ? 1 : LAST_TRIPS });
  return { ...last, message: `${open.message}\n\nZa mwisho: ${last.message}` };
};
