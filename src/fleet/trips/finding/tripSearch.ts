/*
 * Decides which trips and trucks a typed text means, and loads the trips of the trucks it names.
 * Texts are compared twice, as typed in lower case and in a compact form, so that spacing makes no
 * difference. Customer names come from the routes as extra text per trip. The same truck ranking
 * serves the loading here and the filter in filterTrips, so both must get the same query to agree
 * on the trucks.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, fieldTexts, firstPresentText } from '@/core/json/recordFields';
import { dedupeRows } from '@/core/server-calls/listCalls';
import { normalizeSearchCompact } from '@/records/matching/looseSearch';
import type { RowsById } from '../data/tripRoutes';
import { fetchTripsForTruckLite } from '../data/tripsPayload';
import { type NamesById, readRouteCustomerLabel } from './tripSummaries';

type Rows = readonly JsonRecord[];

const SEARCHED = fieldList(
  'trip_number',
  'trip_name',
  'trip_code',
  'description',
  'truck_registration_number',
  'registration_number',
  'truck_registration_name',
  'registration_name',
  'truck.registration_number',
  'truck.registration_name',
  'customer_name',
  'going_customer_name',
  'return_customer_name',
  'customer.customer_name',
  'customer.name',
  'status',
  'trip_status',
);
const INVOICE_CUSTOMER = fieldList(
  'invoice_customer_name',
  'invoice.customer_name',
  'invoice.customer.customer_name',
  'invoice.customer.name',
);
const TRIP_ID = fieldList('id', 'trip_id');
const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;
const MOST_TRUCKS = 2;

export const normalizeTripSearchHaystack = memoizeByObject((trip: JsonRecord) =>
  fieldTexts(trip, SEARCHED).filter(Boolean).join(' ').toLowerCase(),
);
const compactHaystack = memoizeByObject((trip: JsonRecord) =>
  normalizeSearchCompact(normalizeTripSearchHaystack(trip)),
);

/** The customers of each trip's routes, because the trip's own row doesn't name them. */
export function buildTripCustomerSearchHaystackByTripId(
  routesByTrip: RowsById,
  customerNames: NamesById,
): ReadonlyMap<string, string> {
  const texts = new Map<string, string>();
  for (const [tripId, routes] of routesByTrip) {
    // A set, because the going and return routes often share a customer, and the invoice may name
    // the same one again.
    const names = new Set(
      routes.flatMap((route) => [
        readRouteCustomerLabel(route, customerNames),
        firstPresentText(route, INVOICE_CUSTOMER),
      ]),
    );
    // Routes without a known customer give ''. Without this line, a trip with only such routes
    // would get an empty entry.
    names.delete('');
    if (names.size > 0) texts.set(tripId, [...names].join(' ').toLowerCase());
  }
  return texts;
}

/** Spaces don't matter: "t123abc" finds "T 123 ABC". */
export function tripMatchesSearchQuery(trip: JsonRecord, query: string, extraText = ''): boolean {
  const wanted = query.trim().toLowerCase();
  // An empty or blank search keeps every trip, so filterTrips needs no special case for it.
  if (wanted === '') return true;
  const extra = extraText.trim().toLowerCase();
  if (`${normalizeTripSearchHaystack(trip)} ${extra}`.includes(wanted)) return true;
  return (compactHaystack(trip) + normalizeSearchCompact(extra)).includes(normalizeSearchCompact(wanted));
}

interface TruckText {
  readonly id: string;
  readonly texts: readonly string[];
  readonly compact: readonly string[];
}

/** The plate, the registration name, and both together. */
const truckText = memoizeByObject((truck: JsonRecord): TruckText => {
  const plate = fieldText(truck.registration_number).toLowerCase();
  const name = fieldText(truck.registration_name).toLowerCase();
  // The joined text lets a search hold the plate and the name at once. The trim removes the space
  // that is left when one of them is missing.
  const texts = [plate, name, `${plate} ${name}`.trim()];
  return { id: fieldText(truck.id).toLowerCase(), texts, compact: texts.map(normalizeSearchCompact) };
});

/** The trucks that a search text may mean, the best match first. */
export function trucksMatchingTripSearch(trucks: Rows, query: string): Rows {
  const wanted = query.trim().toLowerCase();
  const compact = normalizeSearchCompact(wanted);
  // One letter would fit too many trucks, and an empty text is contained in every other, so both
  // name none.
  if (compact.length < 2) return [];
  // The sort is stable, so trucks with equal scores keep the order of the list before the cut to
  // MOST_TRUCKS.
  return trucks
    .map((truck) => ({ truck, score: truckScore(truckText(truck), wanted, compact) }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .slice(0, MOST_TRUCKS)
    .map(({ truck }) => truck);
}

/**
 * Ranks a full id over an exact plate or name, then text found as typed, then text found only
 * without spaces. For the plate "X T 123", the search "t 123" scores 75 and "t123" scores 60. A
 * score of 0 drops the truck.
 */
function truckScore({ id, texts, compact: [plate, name, both] }: TruckText, wanted: string, compact: string): number {
  if (UUID.test(wanted) && wanted === id) return 100;
  if (plate === compact || name === compact) return 90;
  if (texts.some((text) => text.includes(wanted))) return 75;
  return [plate, name, both].some((text) => text?.includes(compact)) ? 60 : 0;
}

/** Loads one truck after the other, so that a search never takes up all requests to the server. */
export async function fetchTripsForTruckSearch(token: string, trucks: Rows, query: string): Promise<Rows> {
  // If one call fails, the whole search rejects, and the lists that were already loaded are not
  // returned.
  const lists: Rows[] = [];
  for (const truck of trucksMatchingTripSearch(trucks, query)) {
    lists.push(await fetchTripsForTruckLite(token, fieldText(truck.id)));
  }
  return mergeTripRowsById(...lists);
}

/**
 * The order of the lists matters: filterTrips passes the loaded rows first to keep those that
 * contain their routes.
 */
export function mergeTripRowsById(...lists: readonly Rows[]): Rows {
  return dedupeRows(lists.flat(), (trip) => firstPresentText(trip, TRIP_ID));
}
