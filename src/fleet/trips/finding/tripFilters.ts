import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { formatLocalYmd } from '@/core/time/deviceDay';
import { parseDateAlone, parseTime } from '@/core/time/parseTime';

import { readTripStableId, readTripTruckId } from '../records/recordIdentity';
import { mergeTripRowsById, tripMatchesSearchQuery, trucksMatchingTripSearch } from './tripSearch';

type Rows = readonly JsonRecord[];

export interface TripFilters {
  /** Exactly as typed. */
  readonly searchText: string;
  readonly statusFilter: 'all' | 'open' | 'closed';
  readonly sortOrder: 'newest' | 'oldest';
  readonly dateRange: 'all' | 'today' | 'month' | 'custom';
  /** YYYY-MM-DD, or empty for no limit. */
  readonly dateFrom: string;
  readonly dateTo: string;
}

export const INITIAL_TRIP_FILTERS: TripFilters = {
  searchText: '',
  statusFilter: 'open',
  sortOrder: 'newest',
  dateRange: 'all',
  dateFrom: '',
  dateTo: '',
};

/** The lists that are searched and filtered. */
export interface TripSearchData {
  readonly trips: Rows;
  readonly trucks: Rows;
  /** All trips of the trucks that match the search, old ones too. */
  readonly truckSearchTrips: Rows;
  readonly customerHaystacks: ReadonlyMap<string, string>;
}

export interface FoundTrips {
  readonly trips: Rows;
  /** Number of trips without the filters. */
  readonly total: number;
}

const DATE = fieldList('trip_date', 'date', 'created_at', 'start_date');
const SORT_DATE = fieldList('created_at', 'trip_date', 'date', 'start_date');
const STATUS = fieldList('status', 'trip_status');
const STATUS_HINTS = { open: 'Open trips only', closed: 'Closed trips only', all: 'All trips' };
const STATUS_WORDS = { open: 'open', closed: 'close', all: '' };

export function tripStatusFilterHint(status: TripFilters['statusFilter'], count: number | string): string {
  return `${STATUS_HINTS[status]} (${count})`;
}

export function parseDateOrNull(text: string): Date | null {
  const date = new Date(parseTime(text));
  return Number.isNaN(date.getTime()) ? null : date;
}

/** Includes the first and the last day, in the time zone of the device. An empty day sets no limit. */
export function dateWithinRange(value: string, from: string, to: string): boolean {
  const date = parseDateOrNull(value);
  if (!date) return false;
  const day = parseDateAlone(value) || formatLocalYmd(date);
  return day >= from && (to === '' || day <= to);
}

const tripFacts = memoizeByObject((trip: JsonRecord) => ({
  date: firstPresentText(trip, DATE),
  time: parseDateOrNull(firstPresentText(trip, SORT_DATE))?.getTime() ?? 0,
  status: firstPresentText(trip, STATUS).toLowerCase(),
}));

export function filterTrips(filters: TripFilters, sources: TripSearchData, now = new Date()): FoundTrips {
  const { searchText, statusFilter, sortOrder, dateRange } = filters;
  const { trips, trucks, truckSearchTrips, customerHaystacks } = sources;
  // The loaded trips come first, because they contain their routes.
  const known = searchText.trim() ? mergeTripRowsById(trips, truckSearchTrips) : trips;
  const namedTrucks = trucksMatchingTripSearch(trucks, searchText).map(({ id }) => fieldText(id) || null);
  const [from, to] = dateBounds(filters, formatLocalYmd(now));
  const found = known.filter((trip) => {
    const { date, status } = tripFacts(trip);
    return (
      status.includes(STATUS_WORDS[statusFilter]) &&
      (dateRange === 'all' || dateWithinRange(date, from, to)) &&
      // A search for a truck finds all trips of this truck, and any other trip that contains the text.
      (namedTrucks.includes(readTripTruckId(trip)) ||
        tripMatchesSearchQuery(trip, searchText, customerHaystacks.get(readTripStableId(trip))))
    );
  });
  const direction = sortOrder === 'newest' ? -1 : 1;
  return {
    trips: found.sort((a, b) => direction * (tripFacts(a).time - tripFacts(b).time)),
    total: known.length,
  };
}

function dateBounds({ dateRange, dateFrom, dateTo }: TripFilters, today: string): readonly [from: string, to: string] {
  if (dateRange === 'today') return [today, today];
  return dateRange === 'month' ? [`${today.slice(0, 8)}01`, today] : [dateFrom, dateTo];
}

/** The same filters for the server, which adds up the money of the trips that match. */
export function buildTripFilterQuery(filters: TripFilters): string {
  return new URLSearchParams({
    status: filters.statusFilter,
    sort: filters.sortOrder,
    dateRange: filters.dateRange,
    from: filters.dateFrom,
    to: filters.dateTo,
    q: filters.searchText,
  }).toString();
}
