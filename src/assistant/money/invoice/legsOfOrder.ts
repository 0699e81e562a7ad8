import type { JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { normTruckPlate } from '@/records/trucks/plates';

import { isTown, PLACE_NAMES } from '../../answers/logistics/places';
import { namePlacesIn } from '../../reading/wordAccount';
import type { InvoiceCreateDraft } from './invoiceDraft';
import { isNearDay, isUnbilled, townsOf, withDarInFull } from './legFacts';

type Rows = readonly JsonRecord[];
type Fits = (leg: JsonRecord) => boolean;

const wordsOf = (name: string) => normalizeAssistantText(name).split(' ');
const TOWNS = new Set(PLACE_NAMES.filter(isTown));

/** Also the towns of its letterhead: a paper may name more than those of its trip, but hardly leaves one out. */
function townsNamedIn(paper: string): ReadonlySet<string> {
  const text = withDarInFull(paper).toLowerCase();
  return new Set(namePlacesIn(text, TOWNS).map(({ from, to }) => text.slice(from, to)));
}

export interface LegsOfOrder {
  /** Those that the paper can be of, as far as it says truck, customer, day and towns. */
  readonly legs: Rows;
  /** Where there is none: those that wait for an invoice and differ from it in one thing. */
  readonly alike: Rows;
}

/** A customer orders before the trip is in the books: then any other trip of the truck would be a wrong one. */
export function legsOfOrder(draft: InvoiceCreateDraft, routes: Rows): LegsOfOrder {
  const { orderedBy = '', orderDay, truckPlate, scannedText = '' } = draft;
  const customer = wordsOf(orderedBy);
  const named = townsNamedIn(scannedText);
  const isOfTruck: Fits = (leg) =>
    !truckPlate || normTruckPlate(readTruckFromDashboardRoute(leg)) === normTruckPlate(truckPlate);
  const isOfCustomer: Fits = (leg) => {
    const own = wordsOf(readCustomerFromDashboardRoute(leg));
    return customer.every((word) => own.includes(word));
  };
  const isThen: Fits = (leg) => !orderDay || isNearDay(orderDay, leg);
  const isThere: Fits = (leg) => {
    const towns = townsOf(leg).map((town) => town.toLowerCase());
    return named.size < 2 || towns.every((town) => !isTown(town) || named.has(town));
  };
  const facts = [isOfTruck, isOfCustomer, isThen, isThere];
  const misses = (leg: JsonRecord) => facts.filter((fits) => !fits(leg)).length;
  const legs = routes.filter((leg) => misses(leg) === 0);
  return { legs, alike: legs.length > 0 ? [] : routes.filter((leg) => isUnbilled(leg) && misses(leg) === 1) };
}
