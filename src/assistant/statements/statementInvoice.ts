import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import type {
  CustomerStatementLine,
  StatementPart,
} from '@/records/invoices/customer-statements/customerStatementLines';
import {
  pickBestInvoicePerson,
  readRegistrationPersonId,
  registrationPersonLabel,
  resolveInvoicePersonForRoute,
} from '@/records/invoices/invoicePersons';
import { detectRouteInvoiceDuplicate } from '@/records/invoices/numbers/invoiceNumbers';
import {
  dateInRouteRange,
  matchRoutesByTruckAndDate,
  readRouteInvoiceDate,
} from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { routeRowShowsInvoice } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import {
  readCustomerFromDashboardRoute,
  readTruckFromDashboardRoute,
  readTruckRegistrationNameKeyFromRoute,
} from '@/records/routes/routeRows';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { loadList } from '../lists/listCache';
import { loadRequiredList } from '../lists/loadRequiredList';
import type { InvoiceCreateDraft } from '../money/invoice/invoiceDraft';
import { routeDisplayLabel } from '../money/invoice/invoiceRoute';
import { belongsToCustomer, type StatementCustomer } from './statementCustomer';
import type { CustomerStatementDraft } from './statementDraft';

type Rows = readonly JsonRecord[];

const ROUTE_ID = fieldList('id', 'route_id');
const CUSTOMER_ID = fieldList('customer_id', 'customer.id', 'trip.customer_id', 'route_trip.customer_id');
const MOST_CANDIDATES = 3;

export interface InvoiceCompanyData {
  readonly routes: Rows;
  /** The registration names that issue invoices. */
  readonly persons: Rows;
}

/** Without both lists, no invoice may be created. Throws if one can't be loaded. */
export async function loadInvoiceCompanyData(token: string): Promise<InvoiceCompanyData> {
  const [routes, persons] = await Promise.all([
    loadRequiredList('routes', loadList(token, '/routes')()),
    loadRequiredList('registration names', loadList(token, '/registration-names')()),
  ]);
  return { routes, persons };
}

export function buildStatementCustomer({
  customerId,
  customerLabel,
  customerWords,
}: CustomerStatementDraft): StatementCustomer {
  return { id: customerId, label: customerLabel, ownWords: customerWords };
}

export function statementRouteId(route: JsonRecord): string {
  return firstPresentText(route, ROUTE_ID);
}

/** The customer's trip with this truck. If there are several on that day, one without an invoice comes first. */
function findRoute(line: CustomerStatementLine, plate: string, customer: StatementCustomer, routes: Rows) {
  const own = routes.filter(
    (route) =>
      truckPlatesMatch(readTruckFromDashboardRoute(route), plate) &&
      belongsToCustomer(customer, firstPresentText(route, CUSTOMER_ID), readCustomerFromDashboardRoute(route)),
  );
  const { date = '', routeTypeHint } = line;
  const pick = (among: Rows) => matchRoutesByTruckAndDate(among, plate, date, { routeTypeHint });
  const unbilled = pick(date ? own.filter((route) => !routeRowShowsInvoice(route)) : []);
  // An invoice may be written days after its trip.
  const [only, another] = own.filter((route) => !routeRowShowsInvoice(route) && readRouteInvoiceDate(route) <= date);
  if (date && unbilled.candidates.length === 0 && only && !another) return { route: only, candidates: [only] };
  const found = unbilled.candidates.length > 0 ? unbilled : pick(own);
  return found.candidates.length > 0 ? found : { route: null, candidates: pick(routes).candidates };
}

/**
 * If the list names no truck: that of the customer's only trip without an invoice, on this day or between these places.
 */
function onlyTrip(
  { date = '', words = '' }: CustomerStatementLine,
  customer: StatementCustomer,
  routes: Rows,
): string | undefined {
  const unbilled = routes.filter(
    (route) =>
      date !== '' &&
      belongsToCustomer(customer, firstPresentText(route, CUSTOMER_ID), readCustomerFromDashboardRoute(route)) &&
      !routeRowShowsInvoice(route),
  );
  // The words name both places, as in "Bujumbura - Dar es Salaam".
  const isNamed = (route: JsonRecord) => {
    const [from = -1, to = -1] = [route.initial_location, route.final_location].map((place) =>
      words.toLowerCase().indexOf(fieldText(place).toLowerCase() || '-'),
    );
    return from >= 0 && to > from && readRouteInvoiceDate(route) <= date;
  };
  const ofDay = unbilled.filter((route) => dateInRouteRange(date, route));
  const [only, another] = ofDay.length === 1 ? ofDay : unbilled.filter(isNamed);
  return only && !another ? readTruckFromDashboardRoute(only) : undefined;
}

function formatRouteCandidateHint(routes: Rows): string {
  return routes
    .slice(0, MOST_CANDIDATES)
    .map((route) => `${readCustomerFromDashboardRoute(route) || '—'} · ${readTruckFromDashboardRoute(route) || '—'}`)
    .join('; ');
}

function resolveInvoicePersonForStatementLine(
  { registrationNameHint }: CustomerStatementLine,
  route: JsonRecord,
  persons: Rows,
): JsonRecord | null {
  const named = registrationNameHint ? pickBestInvoicePerson(persons, registrationNameHint) : null;
  return named ?? resolveInvoicePersonForRoute(route, persons);
}

function buildDraftForStatementLine(
  line: CustomerStatementLine,
  customerLabel: string,
  route: JsonRecord,
  person: JsonRecord,
): InvoiceCreateDraft {
  const { amount, amountUsd } = line;
  return {
    routeId: statementRouteId(route),
    routeLabel: routeDisplayLabel(route),
    routeCustomerLabel: readCustomerFromDashboardRoute(route),
    invoicePersonId: readRegistrationPersonId(person),
    invoicePersonLabel: registrationPersonLabel(person),
    invoiceNumber: line.invoiceNumber,
    ...(amountUsd ? { invoiceType: 'usd', amount: amountUsd, amountTzs: amount } : { invoiceType: 'tzs', amount }),
    invoiceDate: line.date || readRouteInvoiceDate(route),
    truckPlate: line.truckHint || readTruckFromDashboardRoute(route),
    scannedCustomerLabel: customerLabel,
    fromScan: true,
  };
}

export function formatStatementPart({ amount, amountUsd, truckHint, date }: StatementPart): string {
  const money = [amountUsd && formatMoneyWhole(amountUsd, 'USD'), amount && formatMoneyWhole(amount)];
  return [...money, truckHint, date].filter(Boolean).join(' · ');
}

/** Returns a problem if the invoice can't be created without asking the user. */
export function buildInvoiceFromLine(
  line: CustomerStatementLine,
  customer: StatementCustomer,
  { routes, persons }: InvoiceCompanyData,
  /** An invoice in dollars may lack its shillings if the user is asked for them later. */
  { mayLackShillings = false } = {},
): { readonly draft: InvoiceCreateDraft } | { readonly problem: string } {
  const { invoiceNumber: number, amount, sharesAmount, registrationNameHint } = line;
  if (line.parts) {
    const lines = line.parts.map((part) => formatStatementPart(part)).join('; ');
    return {
      problem: `${number}: namba hii ina mistari kadhaa kwenye statement (${lines}) — weka kila moja peke yake.`,
    };
  }
  if (line.otherCurrency)
    return { problem: `${number}: kiasi chake ni ${line.otherCurrency} — andika kwa TZS au USD.` };
  if (line.lacksCurrency) {
    return { problem: `${number}: kiasi chake ni ${formatWithCents(amount ?? 0)} — shilingi au dola? Sema "ni dola".` };
  }
  const plate = line.truckHint?.trim() || onlyTrip(line, customer, routes);
  if (!plate) return { problem: `${number}: hakuna namba ya lori kwenye statement.` };
  if (sharesAmount) {
    return { problem: `${number}: kiasi kwenye mstari wake ni cha invoice kadhaa kwa pamoja — iweke peke yake.` };
  }
  if (!amount && !(mayLackShillings && line.amountUsd)) {
    const why = line.amountUsd
      ? `kiasi chake ni ${formatMoneyWhole(line.amountUsd, 'USD')} bila TZS — iweke peke yake`
      : 'hakuna kiasi (TZS/USD) kwenye statement';
    return { problem: `${number}: ${why}.` };
  }

  const { route, candidates } = findRoute(line, plate, customer, routes);
  if (!route) {
    const why =
      candidates.length > 0
        ? `hakuna route ya ${customer.label} — kuna: ${formatRouteCandidateHint(candidates)}`
        : 'hakuna route going/return';
    return { problem: `${number} · ${plate} · ${line.date || '(hakuna tarehe kwenye statement)'}: ${why}.` };
  }
  if (!line.date && !readRouteInvoiceDate(route)) {
    return { problem: `${number} · ${plate}: hakuna tarehe kwenye statement wala kwenye route.` };
  }
  const person = resolveInvoicePersonForStatementLine(line, route, persons);
  if (!person) {
    const key = registrationNameHint || readTruckRegistrationNameKeyFromRoute(route);
    const name = key && ` (${key})`;
    return { problem: `${number} · ${plate}: sikupata registration name${name} kwenye invoice person.` };
  }
  const draft = buildDraftForStatementLine(line, customer.label, route, person);
  const billed = detectRouteInvoiceDuplicate(draft, route);
  return billed ? { problem: `${number} · ${plate}: ${billed}` } : { draft };
}
