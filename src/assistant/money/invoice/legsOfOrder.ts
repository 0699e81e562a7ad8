import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { addCalendarDays } from '@/core/time/calendarDays';
import { dateInRouteRange, readRouteInvoiceDate } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { normTruckPlate } from '@/records/trucks/plates';
import { isTown, PLACE_NAMES } from '../../answers/logistics/places';
import type { InvoiceCreateDraft } from './invoiceDraft';
import { isUnbilled, townsOf, withDarInFull } from './legFacts';

type Rows = readonly JsonRecord[];
type Fits = (leg: JsonRecord) => boolean;

const wordsOf = (name: string) => normalizeAssistantText(name).split(' ');
const TOWNS = new Set(PLACE_NAMES.filter(isTown));

/** Also the towns of its letterhead: a paper may name more than those of its trip, but hardly leaves one out. */
function townsNamedIn(paper: string): ReadonlySet<string> {
  const text = withDarInFull(paper).toLowerCase();
  return new Set(namePlacesIn(text, TOWNS).map(({ from, to }) => text.slice(from, to)));
}

/** "P.O. Box 5431, Tanga" */
const ADDRESS = /^.*\b(?:p\.? ?o\.? ?box|s\.?l\.?p|tel|simu|phone)\b.*$/gim;

const DAYS_BEFORE = 14;

/** While the truck was under way, or some time before it left */
function isWrittenFor(leg: JsonRecord, day: string): boolean {
  const start = readRouteInvoiceDate(leg);
  return dateInRouteRange(day, leg) || (day <= start && start <= addCalendarDays(day, DAYS_BEFORE));
}

export interface LegsOfOrder {
  /** Those that the paper can be of, as far as it says truck, customer, day and towns. */
  readonly legs: Rows;
  /** Where the company has no such truck, its plate was misread: those of others that it fits. */
  readonly alike: Rows;
}

/** A customer orders before the trip is in the books: then any other trip of the truck would be a wrong one. */
export function legsOfOrder(draft: InvoiceCreateDraft, routes: Rows): LegsOfOrder {
  const { orderedBy = '', orderDay, truckPlate, scannedText = '' } = draft;
  const customer = wordsOf(orderedBy);
  const named = townsNamedIn(scannedText);
  const ofTrip = [...townsNamedIn(scannedText.replace(ADDRESS, ''))];
  const isOfTruck: Fits = (leg) =>
    !truckPlate || normTruckPlate(readTruckFromDashboardRoute(leg)) === normTruckPlate(truckPlate);
  const isOfCustomer: Fits = (leg) => {
    const own = wordsOf(readCustomerFromDashboardRoute(leg));
    return customer.every((word) => own.includes(word));
  };
  const isThen: Fits = (leg) => !orderDay || isWrittenFor(leg, orderDay);
  const isThere: Fits = (leg) => {
    const towns = townsOf(leg).map((town) => town.toLowerCase());
    // "Destination Lubumbashi", and nothing of where it was loaded
    const isNamedInPart = ofTrip.length > 0 && ofTrip.every((town) => towns.includes(town));
    return named.size < 2 || isNamedInPart || towns.every((town) => !isTown(town) || named.has(town));
  };
  const fitting = routes.filter((leg) => isOfCustomer(leg) && isThen(leg) && isThere(leg));
  const legs = fitting.filter(isOfTruck);
  return { legs, alike: routes.some(isOfTruck) ? [] : fitting.filter(isUnbilled) };
}
