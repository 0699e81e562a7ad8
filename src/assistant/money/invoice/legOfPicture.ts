import type { JsonRecord } from '@/core/json/jsonRecord';
import { addCalendarDays } from '@/core/time/calendarDays';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { normalizeGoReturnRouteType } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { plateSimilarityScore } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';

import { literally } from '../../language/phrases';
import type { InvoiceCreateDraft } from './invoiceDraft';
import { isNamedIn, isUnbilled, townsOf, withDarInFull } from './legFacts';

type Rows = readonly JsonRecord[];
type Fits = (leg: JsonRecord) => boolean;

/** Many are written while the truck is being loaded. */
const DAYS_BEFORE = 7;
const NEAR_PLATE = 75;
/** "From Dar es Salaam, loaded 04/10/2026, to Lubumbashi" */
const MOST_BETWEEN = 40;

const plain = (text: string) => normalizeAssistantText(withDarInFull(text));

/** "From: Dar es Salaam To: Ndola", "Arusha - Dar es Salaam": one town stands beside the other, or each behind its label. */
function saysWay(paper: string, leg: JsonRecord): boolean {
  const [from = '', to = ''] = townsOf(leg).map((town) => literally(normalizeAssistantText(town)));
  const beside = `\\b${from}\\W{1,5}(?:(?:to|kwenda|hadi|mpaka|a)\\W{1,3})?${to}\\b`;
  const labelled = `\\b(?:from|kutoka)\\W{1,3}${from}\\b.{1,${MOST_BETWEEN}}\\b(?:to|kwenda)\\W{1,3}${to}\\b`;
  return from !== '' && to !== '' && new RegExp(`${beside}|${labelled}`).test(paper);
}

const isNearDay = (day: string, leg: JsonRecord) =>
  dateInRouteRange(day, leg) || dateInRouteRange(addCalendarDays(day, DAYS_BEFORE), leg);

/** Its customer may have had a leg at any time: the paper or its user has to say the way, or a day near it. */
export function fitsPicture(draft: InvoiceCreateDraft, leg: JsonRecord, words: string): boolean {
  const { fromScan, scannedText = '', invoiceDate } = draft;
  const isSaid = townsOf(leg).some(isNamedIn(words)) || saysWay(plain(`${scannedText}\n${words}`), leg);
  return !fromScan || isSaid || isNearDay(invoiceDate, leg);
}

const GOES = /\b(?:kwenda|going)\b/i;
const COMES_BACK = /\b(?:ku|ya )?rudi(?:a)?\b|\breturn\b/i;

function directionSaid(words: string): string {
  const [goes, comesBack] = [GOES.test(words), COMES_BACK.test(words)];
  return goes === comesBack ? '' : goes ? 'going' : 'return';
}

interface LegsOfPicture {
  /** The only one that the paper can be of. */
  readonly leg?: JsonRecord;
  /** The likeliest, where it isn't sure. */
  readonly candidates: Rows;
}

/**
 * The leg that a photographed invoice is of: that of its truck which fits all else that the paper and its user say, the surest
 * first. Its day comes late: it is misread, and often earlier than the truck's.
 */
export function legOfPicture(draft: InvoiceCreateDraft, routes: Rows, words: string): LegsOfPicture {
  const { truckPlate = '', invoiceDate, scannedText = '', scannedCustomerLabel = '' } = draft;
  const legs = routes.filter((leg) => normalizeGoReturnRouteType(leg) !== 'other');
  const paper = plain(`${scannedText}\n${words}`);
  // "TWIGATILES": photos lose blanks.
  const letters = paper.replace(/\s/g, '');
  // "Thomas Urio (Umoja Relief)", above what somebody of Umoja Relief Logistics writes
  const isPrinted = (name: string) => {
    const called = normalizeAssistantText(name).split(' ');
    return letters.includes(called.slice(0, Math.max(2, called.length - 1)).join(''));
  };
  const customers = new Set(
    [...new Set(legs.map(readCustomerFromDashboardRoute))].filter(
      (name) => name && (isPrinted(name) || isNamedIn(`${scannedCustomerLabel} ${words}`)(name)),
    ),
  );
  const direction = directionSaid(words);
  const isOfCustomer: Fits = (leg) => customers.has(readCustomerFromDashboardRoute(leg));
  const isOnWay: Fits = (leg) => saysWay(paper, leg);
  const isNear: Fits = (leg) => isNearDay(invoiceDate, leg);
  const facts: readonly Fits[] = [
    isOfCustomer,
    isOnWay,
    (leg) => normalizeGoReturnRouteType(leg) === direction,
    isNear,
    isUnbilled,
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
  // The way alone tells nothing where the paper names another customer.
  const isSure: Fits = (each) => isOfCustomer(each) || isNear(each) || (customers.size === 0 && isOnWay(each));
  if (leg && !another && isSure(leg)) return { leg, candidates: [leg] };
  if (leg) return { candidates: narrowed(ofTruck) };
  // A plate that can't be read is no other one.
  const others = narrowed(legs.filter((each) => isOfCustomer(each) && isOnWay(each) && isUnbilled(each)));
  if (!truckPlate && others[0] && !others[1]) return { leg: others[0], candidates: others };
  const near = legs.filter(
    (each) =>
      truckPlate && plateSimilarityScore(truckPlate, readTruckFromDashboardRoute(each)) >= NEAR_PLATE && isNear(each),
  );
  return { candidates: [...new Set([...narrowed(near), ...others])] };
}
