import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';

import type { AskedRecords } from '../../requests/assistantAction';
import { isBorderText, withCountries } from '../logistics/places';
import { loadAllRoutes, loadOpenRoutes } from '../reading/companyLists';
import { DELAY_DAYS, HAS_ARRIVED, isCompletedRoute, type RouteFacts, routeAgeDays } from '../reading/routeFacts';
import { readOwnerOf } from '../reading/truckOwners';
import { type RecordList, tellList } from './recordList';
import type { TellRecords } from './recordsAnswer';

const LAST_TRIPS = 3;

interface Trip extends RouteFacts {
  readonly owner: readonly string[];
}

const isAt = (stage: RegExp) => (trip: Trip) => stage.test(trip.stage);
const CLOSED = ['zilizofungwa', isCompletedRoute] as const;

const NOW = [
  'isOpen',
  'underWay',
  'where',
  'late',
  'loading',
  'offloading',
  'atBorder',
  'arrived',
  'notArrived',
  'howLong',
];
const STATES = [...NOW, 'customers', 'who', 'took'];
/** No open trip tells of these. */
const isOfPast = ({ says, period, number, plate }: AskedRecords) =>
  // "Trips za T 810 DVD" are all that it made.
  (plate !== undefined && says.every((said) => !STATES.includes(said))) ||
  number !== undefined ||
  (period !== undefined && !says.some((word) => ['isOpen', 'underWay'].includes(word))) ||
  // "Which driver has the most trips?" counts all of them.
  (['most', 'least'].some((word) => says.includes(word)) && says.every((said) => !NOW.includes(said))) ||
  ['closed', 'expired', 'last'].some((word) => says.includes(word));

/** "Safari za leo" are those on the road, and not only those that began today. */
function ofToday(asked: AskedRecords): AskedRecords {
  const { says, period } = asked;
  const isToday = period?.from === businessDay() && period.to === businessDay();
  const isDated = ['began', 'wentOut', 'arrived', 'closed'].some((word) => says.includes(word));
  return isToday && !isDated ? { ...asked, period: undefined } : asked;
}

/** "Imepakia lini?" asks for the day, and whatever the truck does now. */
function askedForDay(asked: AskedRecords): AskedRecords {
  const isOfOne = asked.plate !== undefined || asked.number !== undefined;
  if (!isOfOne || !asked.says.includes('when')) return asked;
  return { ...asked, says: [...asked.says.filter((said) => !NOW.includes(said)), 'underWay'] };
}

/** Where it is, or where it comes from and goes to; trucks are only where they are. */
function placesOf({ position, from, to }: Trip, says: AskedRecords['says']): readonly string[] {
  const isThere = ['trucks', 'drivers', 'arrived', 'where'].some((word) => says.includes(word));
  return withCountries(isThere ? [position] : [position, from, to]);
}

/** The trips that are open, or that were driven in some days, with where each truck is. */
export const trips: RecordList<Trip> = {
  title: 'Safari',
  moduleId: 'trips',
  async read(token, asked) {
    const [routes, ownerOf] = await Promise.all([
      isOfPast(asked) ? loadAllRoutes(token) : loadOpenRoutes(token),
      readOwnerOf(token, asked),
    ]);
    return routes.map((route) => ({ ...route, owner: ownerOf(route.plate) }));
  },
  meant: (asked) => askedForDay(ofToday(asked)),
  state: (asked) => (isOfPast(asked) ? '' : 'zilizo wazi'),
  only: [
    { closed: CLOSED, expired: CLOSED },
    { late: ['zilizochelewa', (trip) => routeAgeDays(trip, businessDay()) >= DELAY_DAYS] },
    {
      loading: ['zinazopakia', isAt(/^loading/i)],
      offloading: ['zinazoshusha', isAt(/^off-?loading/i)],
      atBorder: ['mpakani', (trip) => isAt(/^border/i)(trip) || isBorderText(trip.position) !== undefined],
      notArrived: ['ambazo hazijafika', (trip) => !isCompletedRoute(trip) && !isAt(HAS_ARRIVED)(trip)],
      notOffloaded: ['ambazo hazijashusha', isAt(/^arriv/i)],
      arrived: ['zilizofika', (trip) => isCompletedRoute(trip) || isAt(HAS_ARRIVED)(trip)],
    },
    { began: ['zilizoanza', () => true], wentOut: ['zilizoanza', () => true] },
  ],
  of: {
    customer: ({ customer, customerId }) => [customer, customerId],
    driver: ({ driver }) => [driver],
    owner: ({ owner }) => owner,
    truck: ({ truck }) => [truck],
    number: ({ number }) => [number, number.split('-')[0] ?? ''],
    place: placesOf,
    origin: ({ from }) => withCountries([from]),
    destination: ({ to }) => withCountries([to]),
    state: ({ stage }) => [stage],
  },
  dayOf: ({ began, ended, arrived, since }, says) =>
    says.includes('howLong')
      ? since
      : says.includes('arrived')
        ? arrived
        : says.includes('closed') || says.includes('expired')
          ? ended
          : began,
  isAged: (says) => ['late', 'howLong', 'longest'].some((word) => says.includes(word)),
  sums: ({ says, names, plate, period }) =>
    says.length === 1 && names.length === 0 && !plate && !period ? ['state'] : [],
  count: (rows) => `${rows.length} · lori ${new Set(rows.map(({ plate }) => plate)).size}`,
  lineOf(trip, says) {
    const { truck, driver, driverPhone, customer, from, to, position, began, status, stage, since, loaded } = trip;
    const isThere = isCompletedRoute(trip) || HAS_ARRIVED.test(stage);
    const arrived = isThere && trip.arrived ? `ilifika ${trip.arrived}` : '';
    const days = says.includes('when') ? [loaded && `ilipakia ${loaded}`, arrived] : [];
    const place = since ? `${position} (${stage}, tangu ${since})` : position;
    const isOpen = /open|active|progress/i.test(status);
    const where = joinFilled([isOpen ? place : '', `safari ilianza ${began}`, ...days, isOpen ? '' : status], ' · ');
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

/** Of whoever has no open trip, the last ones are told. */
export const tellTrips: TellRecords = async (token, asked) => {
  const tell = tellList(trips);
  const open = await tell(token, asked);
  const isNamed = asked.names.length > 0 || asked.plate !== undefined;
  if (open.behind || !isNamed || isOfPast(ofToday(asked)) || asked.says.some((said) => said !== 'trips')) return open;
  const last = await tell(token, { ...asked, period: undefined, says: ['trips', 'last'], first: LAST_TRIPS });
  return { ...last, message: `${open.message}\n\nZa mwisho: ${last.message}` };
};
