import type { JsonRecord } from '@/core/json/jsonRecord';
import { addCalendarDays } from '@/core/time/calendarDays';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { normalizeGoReturnRouteType } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { plateSimilarityScore } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';

import { escapeRegExp } from '../../language/phrases';
import type { InvoiceCreateDraft } from './invoiceDraft';
import { createMentionCheck, isUnbilledRoute, readRouteTowns } from './legFacts';

type Rows = readonly JsonRecord[];
type Fits = (leg: JsonRecord) => boolean;

/** Many invoices are written some days before the truck leaves. */
const DAYS_BEFORE = 7;
const NEAR_PLATE = 75;

const plain = (text: string) => normalizeAssistantText(text.replace(/\bdar\b(?! es)/gi, 'Dar es Salaam'));

/**
 * Whether the document names both towns of a leg next to each other: "From: Dar es Salaam To: Ndola", "Arusha - Dar es
 * Salaam".
 */
function saysWay(paper: string, leg: JsonRecord): boolean {
  const [from = '', to = ''] = readRouteTowns(leg).map((town) => escapeRegExp(normalizeAssistantText(town)));
  return (
    from !== '' &&
    to !== '' &&
    new RegExp(`\\b${from}\\W{1,5}(?:(?:to|kwenda|hadi|mpaka|a)\\W{1,3})?${to}\\b`).test(paper)
  );
}

const GOES = /\b(?:kwenda|going)\b/i;
const COMES_BACK = /\b(?:ku|ya )?rudi(?:a)?\b|\breturn\b/i;

function directionSaid(words: string): string {
  const [goes, comesBack] = [GOES.test(words), COMES_BACK.test(words)];
  return goes === comesBack ? '' : goes ? 'going' : 'return';
}

interface LegsOfPicture {
  /** The leg, if only one is possible. */
  readonly leg?: JsonRecord;
  /** The most likely legs, if several are possible. */
  readonly candidates: Rows;
}

/**
 * Finds the leg that a photographed invoice is for, among those of its truck. The most reliable facts come first, the
 * date last: it's often misread, or earlier than the trip.
 */
export function findScannedInvoiceLeg(draft: InvoiceCreateDraft, routes: Rows, words: string): LegsOfPicture {
  const { truckPlate = '', invoiceDate, scannedText = '', scannedCustomerLabel = '' } = draft;
  const legs = routes.filter((leg) => normalizeGoReturnRouteType(leg) !== 'other');
  const paper = plain(`${scannedText}\n${words}`);
  const customers = new Set(
    [...new Set(legs.map(readCustomerFromDashboardRoute))].filter(
      (name) =>
        name &&
        (paper.includes(normalizeAssistantText(name)) || createMentionCheck(`${scannedCustomerLabel} ${words}`)(name)),
    ),
  );
  const direction = directionSaid(words);
  const isOfCustomer: Fits = (leg) => customers.has(readCustomerFromDashboardRoute(leg));
  const isOnWay: Fits = (leg) => saysWay(paper, leg);
  const isNear: Fits = (leg) =>
    dateInRouteRange(invoiceDate, leg) || dateInRouteRange(addCalendarDays(invoiceDate, DAYS_BEFORE), leg);
  const facts: readonly Fits[] = [
    isOfCustomer,
    isOnWay,
    (leg) => normalizeGoReturnRouteType(leg) === direction,
    isNear,
    isUnbilledRoute,
    (leg) => dateInRouteRange(invoiceDate, leg),
  ];
  const narrowed = (among: Rows) =>
    facts.reduce((left, fits) => {
      const fitting = left.filter(fits);
      return fitting.length > 0 ? fitting : left;
    }, among);

  const ofTruck = truckPlate
    ? legs.filter((leg) => normTruckPlate(readTruckFromDashboardRoute(leg)) === normTruckPlate(truckPlate))
    : [];
  const [leg, another] = narrowed(ofTruck);
  const isSure: Fits = (each) => isOfCustomer(each) || isOnWay(each) || isNear(each);
  if (leg && !another && isSure(leg)) return { leg, candidates: [leg] };
  if (leg) return { candidates: narrowed(ofTruck) };
  // If there is no readable plate, the leg may be one of any truck.
  const others = narrowed(legs.filter((each) => isOfCustomer(each) && isOnWay(each) && isUnbilledRoute(each)));
  if (!truckPlate && others[0] && !others[1]) return { leg: others[0], candidates: others };
  const near = legs.filter(
    (each) =>
      truckPlate && plateSimilarityScore(truckPlate, readTruckFromDashboardRoute(each)) >= NEAR_PLATE && isNear(each),
  );
  return { candidates: [...new Set([...narrowed(near), ...others])] };
}
