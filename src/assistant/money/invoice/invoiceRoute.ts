import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { readRouteInvoiceDate } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import {
  readCustomerFromDashboardRoute,
  readInvoiceRouteCaption,
  readTruckFromDashboardRoute,
  readTruckRegistrationNameLabelFromRoute,
} from '@/records/routes/routeRows';
import { normTruckPlate } from '@/records/trucks/plates';

import { findOnlyMentionedName } from '../../reading/findUnexplainedWords';
import { findScannedInvoiceLeg } from './findScannedInvoiceLeg';
import type { InvoiceCreateDraft } from './invoiceDraft';
import { createMentionCheck, isUnbilledRoute, readRouteTowns } from './legFacts';

type Rows = readonly JsonRecord[];

const ID = fieldList('id', 'route_id');
const NUMBER = fieldList('route_number');
const TYPE = fieldList('route_type');
const MOST_OFFERED = 5;
const CLEAR_LEAD = 15;

const routeId = (route: JsonRecord) => firstPresentText(route, ID);

/** Includes the number and the date, because a truck may have several routes for the same customer. */
export function routeDisplayLabel(route: JsonRecord): string {
  const number = firstPresentText(route, NUMBER);
  const facts = [
    readCustomerFromDashboardRoute(route),
    readTruckFromDashboardRoute(route),
    firstPresentText(route, TYPE),
    number && `route ${number}`,
    readRouteInvoiceDate(route),
  ];
  return joinFilled(facts, ' · ') || routeId(route).slice(0, 8) || 'route';
}

export function routeMatchHints(routes: Rows, count = MOST_OFFERED): string {
  return routes.slice(0, count).map(routeDisplayLabel).join('; ');
}

interface RoutePick {
  readonly route: JsonRecord | null;
  /** The best match comes first. */
  readonly candidates: Rows;
}

function textScore(route: JsonRecord, query: string): number {
  const customer = normalizeAssistantText(readCustomerFromDashboardRoute(route));
  const number = normalizeAssistantText(firstPresentText(route, NUMBER));
  const caption = normalizeAssistantText(readInvoiceRouteCaption(route));
  return (
    (customer && (customer.includes(query) || query.includes(customer)) ? 80 : 0) +
    (number.includes(query) ? 70 : 0) +
    (caption.includes(query) ? 50 : 0)
  );
}

function hasPlate(route: JsonRecord, plate: string): boolean {
  const own = normTruckPlate(readTruckFromDashboardRoute(route));
  return own !== '' && own.includes(normTruckPlate(plate));
}

/** The route that fits all given facts: customer, truck and number. */
export function pickBestRoute(
  routes: Rows,
  { routeQuery, truckPlate, routeNumber }: Pick<InvoiceCreateDraft, 'routeQuery' | 'truckPlate' | 'routeNumber'>,
): RoutePick {
  const query = normalizeAssistantText(routeQuery);
  const number = normalizeAssistantText(routeNumber);
  const found = routes
    .filter((route) => !truckPlate || hasPlate(route, truckPlate))
    .filter((route) => !number || normalizeAssistantText(firstPresentText(route, NUMBER)).includes(number))
    .map((route) => ({ route, score: query ? textScore(route, query) : 1 }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score);
  const exact = number
    ? found.filter(({ route }) => normalizeAssistantText(firstPresentText(route, NUMBER)) === number)
    : [];
  const [first, second] = exact.length > 0 ? exact : found;
  if (first && (!second || first.score - second.score >= CLEAR_LEAD)) {
    return { route: first.route, candidates: [first.route] };
  }
  return { route: null, candidates: found.slice(0, MOST_OFFERED).map(({ route }) => route) };
}

/** Prefers routes without an invoice. Routes that have one count only if no other fits. */
function pickUnbilled(routes: Rows, pick: (among: Rows) => RoutePick): RoutePick {
  const unbilled = pick(routes.filter(isUnbilledRoute));
  return unbilled.candidates.length > 0 ? unbilled : pick(routes);
}

/** Only the routes that start or end in the towns of the text: "safari ya Kigali" (the Kigali trip). */
function legsBetween(routes: Rows, words: string): Rows {
  const towns = [...new Set(routes.flatMap(readRouteTowns))].filter(createMentionCheck(words));
  const fitting = routes.filter((route) => towns.every((town) => readRouteTowns(route).includes(town)));
  return fitting.length > 0 ? fitting : routes;
}

/** Customers and towns in the text that don't belong to the route. */
function contradicting(route: JsonRecord, routes: Rows, words: string): readonly string[] {
  const factsOf = (each: JsonRecord) => [readCustomerFromDashboardRoute(each), ...readRouteTowns(each)].filter(Boolean);
  const own = factsOf(route);
  return [...new Set(routes.flatMap(factsOf))].filter((name) => !own.includes(name)).filter(createMentionCheck(words));
}

export interface RouteResolution {
  readonly draft: InvoiceCreateDraft;
  readonly error?: string;
  /** Labels for the answer buttons. */
  readonly names?: readonly string[];
}

function onRoute(draft: InvoiceCreateDraft, route: JsonRecord): RouteResolution {
  return {
    draft: {
      ...draft,
      routeId: routeId(route),
      routeLabel: routeDisplayLabel(route),
      routeCustomerLabel: readCustomerFromDashboardRoute(route) || undefined,
      routeTowns: joinFilled(readRouteTowns(route), ' · ') || undefined,
      routePersonLabel: readTruckRegistrationNameLabelFromRoute(route) || undefined,
      offeredRoutes: undefined,
    },
  };
}

function offering(draft: InvoiceCreateDraft, routes: Rows, error?: string): RouteResolution {
  const offeredRoutes = routes
    .slice(0, MOST_OFFERED)
    .map((route) => ({ id: routeId(route), label: routeDisplayLabel(route) }));
  return { draft: { ...draft, offeredRoutes }, error, names: offeredRoutes.map(({ label }) => label) };
}

/** The plate on a picture may be misread, so a route of another truck is only offered, not chosen. */
function routeOfPicture(draft: InvoiceCreateDraft, routes: Rows, words: string): RouteResolution {
  const { truckPlate, invoiceDate: date } = draft;
  const { leg, candidates } = findScannedInvoiceLeg(draft, routes, words);
  const others = leg ? contradicting(leg, routes, words) : [];
  if (leg && others.length === 0) return onRoute(draft, leg);
  const where = `kwa ${truckPlate ? `lori ${truckPlate}` : 'invoice hii, lori halisomeki,'} tarehe ${date}.`;
  if (leg) {
    const error = `${others.join(', ')} haipo kwenye route ya picha, ambayo ni ${routeDisplayLabel(leg)}. Ipi ni sahihi? Andika mteja + lori, au route number.`;
    return offering(draft, [leg], error);
  }
  if (candidates.length > 1) {
    const error = `Nimepata routes zaidi ya moja ${where} Eleza zaidi: lori, tarehe au route number. Chaguo: ${routeMatchHints(candidates)}`;
    return offering(draft, candidates, error);
  }
  const near = candidates.length > 0 ? ` Ya karibu: ${routeMatchHints(candidates)}` : '';
  const error = `Sikupata route ya going/return ${where} Angalia tarehe ya invoice na lori, au andika route number.${near}`;
  return offering(draft, candidates.length > 0 ? candidates : routes.filter(isUnbilledRoute), error);
}

/** A customer needs no label if the truck has carried their goods: "Karanga Oils T 879 DTL". */
export function withRouteQuery(draft: InvoiceCreateDraft, routes: Rows, words: string): InvoiceCreateDraft {
  const { routeId, routeQuery, truckPlate, scannedText } = draft;
  if (routeId || routeQuery || !truckPlate || scannedText) return draft;
  const customers = routes.filter((route) => hasPlate(route, truckPlate)).map(readCustomerFromDashboardRoute);
  const named = findOnlyMentionedName(words, customers);
  return named ? { ...draft, routeQuery: named } : draft;
}

export function resolveInvoiceRoute(draft: InvoiceCreateDraft, routes: Rows, words = ''): RouteResolution {
  const { truckPlate, routeQuery, routeNumber } = draft;
  if (draft.routeId) {
    const route = routes.find((each) => routeId(each).toLowerCase() === draft.routeId?.toLowerCase());
    const error = 'Route hiyo haipo kwenye mfumo. Andika mteja + lori, au route number.';
    return route ? onRoute(draft, route) : { draft: { ...draft, routeId: undefined }, error };
  }
  if (draft.fromScan && (truckPlate || draft.scannedText) && !routeNumber && !routeQuery) {
    return routeOfPicture(draft, routes, words);
  }
  const asked = joinFilled([routeQuery, truckPlate, routeNumber], ' + ');
  if (!asked) return offering(draft, routes.filter(isUnbilledRoute));
  const pick = (legs: Rows) => pickUnbilled(legs, (among) => pickBestRoute(among, draft));
  const between = pick(legsBetween(routes, words));
  const { route, candidates } = between.candidates.length > 0 ? between : pick(routes);
  const others = route ? contradicting(route, routes, words) : [];
  if (route && others.length > 0) {
    const error = `${others.join(', ')} haipo kwenye route ya "${asked}", ambayo ni ${routeDisplayLabel(route)}. Ipi ni sahihi? Andika mteja + lori, au route number.`;
    return offering(draft, [route], error);
  }
  if (route) return onRoute(draft, route);
  if (candidates.length > 0) {
    const error = `Nimepata routes zaidi ya moja kwa "${asked}". Eleza zaidi — mfano mteja + lori, au route number. Chaguo: ${routeMatchHints(candidates)}`;
    return offering(draft, candidates, error);
  }
  // Routes that fit only one of the facts help the user to see which one is wrong.
  const near = [{ truckPlate }, { routeQuery }, { routeNumber }].flatMap((part) =>
    Object.values(part).some(Boolean) ? pickBestRoute(routes.filter(isUnbilledRoute), part).candidates : [],
  );
  const examples = near.length > 0 ? [...new Set(near)] : routes.filter(isUnbilledRoute);
  const error = joinFilled(
    [
      `Sikupata route kwa "${asked}".`,
      'Andika mteja, lori, au route number.',
      examples.length > 0 && `Mfano wa routes: ${routeMatchHints(examples)}`,
    ],
    ' ',
  );
  // Clears the facts that found nothing, so that the next reply starts a new search.
  const forgotten = { truckPlate: undefined, routeQuery: undefined, routeNumber: undefined };
  return offering({ ...draft, ...forgotten }, examples, error);
}
