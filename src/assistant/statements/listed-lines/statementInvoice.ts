/*
 * Turns one line of a customer's statement into the draft of an invoice, or into a problem in
 * Swahili that tells the user what to settle first. The line's own data is checked first, then its
 * trip is looked up among the routes, then the person to be invoiced, and the draft is built from
 * all three. Routes and registration names have to be read beforehand and are passed in; no step
 * here saves anything. The limits for a likely fare also serve the code that reads corrections, so
 * a changed limit alters both what is asked and which answers are accepted.
 */
import { loadList } from '@/assistant/lists/listCache';
import { neededList } from '@/assistant/lists/neededList';
import type { InvoiceCreateDraft } from '@/assistant/money/invoice/invoiceDraft';
import { routeDisplayLabel } from '@/assistant/money/invoice/invoiceRoute';
import { isOfCustomer, type StatementCustomer } from '@/assistant/statements/invoice-search/statementCustomer';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import type {
  CustomerStatementLine,
  StatementPart,
} from '@/records/invoices/customer-statements/customerStatementLines';
import {
  pickBestInvoicePerson,
  registrationPersonId,
  registrationPersonLabel,
  resolveInvoicePersonForRoute,
} from '@/records/invoices/invoicePersons';
import { detectRouteInvoiceDuplicate } from '@/records/invoices/numbers/invoiceNumbers';
import { matchRoutesByTruckAndDate, readRouteInvoiceDate } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { routeRowShowsInvoice } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import {
  readCustomerFromDashboardRoute,
  readTruckFromDashboardRoute,
  readTruckRegistrationNameKeyFromRoute,
} from '@/records/routes/routeRows';
import { truckPlatesMatch } from '@/records/trucks/plates';

type Rows = readonly JsonRecord[];

const ROUTE_ID = fieldList('id', 'route_id');
const CUSTOMER_ID = fieldList('customer_id', 'customer.id', 'trip.customer_id', 'route_trip.customer_id');
const MOST_CANDIDATES = 3;

export interface Company {
  readonly routes: Rows;
  /** Registration names. */
  readonly persons: Rows;
}

/** Both are needed: on a list that can't be read nothing is created. */
export async function readCompany(token: string): Promise<Company> {
  const [routes, persons] = await Promise.all([
    neededList('routes', loadList(token, '/routes')()),
    neededList('registration names', loadList(token, '/registration-names')()),
  ]);
  return { routes, persons };
}

export function customerOf({ customerId, customerLabel, customerWords }: CustomerStatementDraft): StatementCustomer {
  return { id: customerId, label: customerLabel, ownWords: customerWords };
}

export function statementRouteId(route: JsonRecord): string {
  return firstPresentText(route, ROUTE_ID);
}

/**
 * Both the customer's id and the name on the trip are handed over, so the decision which of them
 * counts lies with isOfCustomer.
 */
function isOwnRoute(customer: StatementCustomer, route: JsonRecord): boolean {
  return isOfCustomer(customer, firstPresentText(route, CUSTOMER_ID), readCustomerFromDashboardRoute(route));
}

/** "Lilongwe → Dar es Salaam (ina invoice HL-0380)": a trip takes only one. */
function wayOf(route: JsonRecord): string {
  const way = [route.initial_location, route.final_location].map(fieldText).filter(Boolean).join(' → ');
  // Where the trip shows an invoice but its number is blank, the text would end in "invoice )";
  // the replace below takes that space out.
  const invoice = routeRowShowsInvoice(route) ? ` (tayari ina invoice ${fieldText(route.invoice_number)})` : '';
  return `${way || routeDisplayLabel(route)}${invoice.replace(' )', ')')}`;
}

/** The customer's trip with that very truck. Of several on that day, the one that waits for its invoice. */
function findRoute(line: CustomerStatementLine, plate: string, customer: StatementCustomer, routes: Rows) {
  const own = routes.filter(
    (route) => truckPlatesMatch(readTruckFromDashboardRoute(route), plate) && isOwnRoute(customer, route),
  );
  const { date = '', routeTypeHint } = line;
  const pick = (among: Rows) => matchRoutesByTruckAndDate(among, plate, date, { routeTypeHint });
  // Trips without an invoice are tried first. Without a date nothing is picked here, and the
  // choice falls to all of the customer's trips with this truck further down.
  const unbilled = pick(date ? own.filter((route) => !routeRowShowsInvoice(route)) : []);
  // An invoice may be written days after its trip.
  const [only, another] = own.filter((route) => !routeRowShowsInvoice(route) && readRouteInvoiceDate(route) <= date);
  // Taken only if exactly one open trip is left that isn't later than the line. For a line of the
  // 12th, a lone open trip of the 5th is it; with another of the 8th it would be a guess, so the
  // search goes on.
  if (date && unbilled.candidates.length === 0 && only && !another) return { route: only, candidates: [only] };
  // Trips that have their invoice come in only now. invoiceOfTrip needs them to read our number,
  // and invoiceOfLine to say that the trip is taken.
  const found = unbilled.candidates.length > 0 ? unbilled : pick(own);
  // Trips of other customers are returned as candidates for the message, with a null route even if
  // just one matches, so no invoice is drafted on somebody else's trip.
  return found.candidates.length > 0 ? found : { route: null, candidates: pick(routes).candidates };
}

/** Our number of the invoice that a line's trip has already. */
export function invoiceOfTrip(line: CustomerStatementLine, customer: StatementCustomer, routes: Rows): string {
  // Since open trips win in findRoute, the result is empty while the matching trip still waits for
  // its invoice, as it is when no single trip is found.
  const { route } = findRoute(line, line.truckHint ?? '', customer, routes);
  return route && routeRowShowsInvoice(route) ? fieldText(route.invoice_number) : '';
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
  // The name on the line goes before the one that the trip suggests; a hint that matches nobody
  // falls back to the trip.
  const named = registrationNameHint ? pickBestInvoicePerson(persons, registrationNameHint) : null;
  return named ?? resolveInvoicePersonForRoute(route, persons);
}

function buildDraftForStatementLine(
  line: CustomerStatementLine,
  customerLabel: string,
  route: JsonRecord,
  person: JsonRecord,
): InvoiceCreateDraft {
  // What the line says wins over the trip, which only fills gaps. With dollars the invoice is in
  // USD and the shillings go along as amountTzs, possibly undefined; otherwise amount itself is in
  // shillings.
  const { amount, amountUsd } = line;
  return {
    routeId: statementRouteId(route),
    routeLabel: routeDisplayLabel(route),
    routeCustomerLabel: readCustomerFromDashboardRoute(route),
    invoicePersonId: registrationPersonId(person),
    invoicePersonLabel: registrationPersonLabel(person),
    invoiceNumber: line.invoiceNumber,
    ...(amountUsd ? { invoiceType: 'usd', amount: amountUsd, amountTzs: amount } : { invoiceType: 'tzs', amount }),
    invoiceDate: line.writtenOn || line.date || readRouteInvoiceDate(route),
    truckPlate: line.truckHint || readTruckFromDashboardRoute(route),
    scannedCustomerLabel: customerLabel,
    fromScan: true,
  };
}

/** What a line says beside its number. */
export function partText({ amount, amountUsd, truckHint, date, writtenOn = date }: StatementPart): string {
  // Dollars stand before shillings, and the day of writing replaces that of the trip. Whatever is
  // missing or zero is left out with its separator.
  const money = [amountUsd && formatMoneyWhole(amountUsd, 'USD'), amount && formatMoneyWhole(amount)];
  return [...money, truckHint, writtenOn].filter(Boolean).join(' · ');
}

/** Its customer has it on the list, and nobody has agreed on what it costs yet. */
export const lacksPrice = ({ amount, amountUsd }: StatementPart) => (amount ?? amountUsd) === undefined;

/** What no trip is driven for is in another currency, or misread. */
const FARES = { TZS: [20_000, 100_000_000], USD: [50, 50_000] } as const;

/**
 * Both limits are included: 6,800 is too little in shillings but likely in dollars. A line without
 * any amount takes the lower limit and passes, because a missing price is reported separately.
 */
export function isLikelyFare({ amount, amountUsd }: StatementPart): boolean {
  const [least, most] = FARES[amountUsd ? 'USD' : 'TZS'];
  const fare = amountUsd ?? amount ?? least;
  return fare >= least && fare <= most;
}

/**
 * Well above the 50,000 that a trip may cost in dollars. 60,000 dollars is merely unlikely and can
 * be confirmed, while 3,900,000 dollars is also a likely fare in shillings and has to be restated.
 */
const LEAST_SHILLINGS = 300_000;

/** No trip costs so many dollars, and many cost as many shillings: nobody's "ni sawa" makes them dollars. */
export const areShillings = ({ amountUsd = 0 }: StatementPart) =>
  amountUsd >= LEAST_SHILLINGS && isLikelyFare({ amount: amountUsd });

/** The invoice that a line of the statement stands for, or why it can't be created without being asked about. */
export function invoiceOfLine(
  line: CustomerStatementLine,
  customer: StatementCustomer,
  { routes, persons }: Company,
  /** Of an invoice in dollars, shillings may still be asked for. Of one that gets its number only now, no trip has it. */
  { mayLackShillings = false, isNew = false } = {},
): { readonly draft: InvoiceCreateDraft } | { readonly problem: string } {
  // The first check that fails ends the work, so the user gets one question for each line. Their
  // order matters: the later ones rely on an amount whose currency is settled and on a known
  // truck.
  const { invoiceNumber: number, amount, sharesAmount, registrationNameHint } = line;
  if (line.parts) {
    const lines = line.parts.map((part) => partText(part)).join('; ');
    return { problem: `${number}: namba hii ina mistari kadhaa kwenye statement (${lines}) — weka kila moja yenyewe.` };
  }
  // Asked again until corrected clears unheard, even if the rest of the line would do.
  if (line.unheard)
    return { problem: `${number}: sikuelewa "${line.unheard}" — sahihisha, au sema "${number} ni sawa".` };
  if (line.isTheirs) {
    // The example names the truck where there is one, as the number on this line is the customer's
    // and not ours.
    const named = `${line.truckHint || number} ni HC-0100`;
    return {
      problem: `${number}: ni namba ya ${customer.label}. Taja ya invoice yetu, mfano "${named}", au sema "post zote" ipate inayofuata.`,
    };
  }
  // inCurrency drops the amount when it sets another currency, so further down this line would
  // wrongly be said to have no amount.
  if (line.otherCurrency)
    return { problem: `${number}: kiasi chake ni ${line.otherCurrency} — andika kwa TZS au USD.` };
  // Has to come before the fare checks, which would take a bare 500 for shillings.
  if (line.lacksCurrency) {
    return { problem: `${number}: kiasi chake ni ${formatWithCents(amount ?? 0)} — shilingi au dola? Sema "ni dola".` };
  }
  const plate = line.truckHint?.trim();
  if (!plate) return { problem: `${number}: hakuna namba ya lori kwenye statement.` };
  if (sharesAmount) {
    return { problem: `${number}: kiasi kwenye mstari wake ni cha invoice kadhaa kwa pamoja — iweke yenyewe.` };
  }
  const stated = partText({ amount, amountUsd: line.amountUsd });
  // Goes before the general question about the fare, whose "ni sawa" would be no answer here:
  // corrected refuses it for such an amount.
  if (areShillings(line)) {
    const inShillings = partText({ amount: line.amountUsd });
    return { problem: `${number}: ${stated} kwa safari moja? Kama ni shilingi, sema "${number} ni ${inShillings}".` };
  }
  // isUnproven has three states. Undefined means that nobody was asked about the line, false that
  // the user has corrected or confirmed it, and true that the statement was read badly. An odd
  // fare is therefore questioned once and accepted after the answer.
  if (line.isUnproven === undefined && !isLikelyFare(line)) {
    return {
      problem: `${number}: ${stated} kwa safari moja? Sema kiasi sahihi, au "${number} ni sawa".`,
    };
  }
  if (line.isUnproven) {
    return {
      problem: `${number}: sikusoma statement yote vizuri. ${partText(line)}: kama ni sahihi, sema "${number} ni sawa".`,
    };
  }
  // Zero counts as missing. An amount in dollars alone passes only if the caller can still ask for
  // the shillings.
  if (!amount && !(mayLackShillings && line.amountUsd)) {
    const why = line.amountUsd
      ? `kiasi chake ni ${formatMoneyWhole(line.amountUsd, 'USD')} bila TZS — iweke yenyewe`
      : 'hakuna kiasi (TZS/USD) kwenye statement';
    return { problem: `${number}: ${why}.` };
  }
  // With a new number, a trip that shows an invoice can't be the right one. With a number from the
  // list it stays in, and the duplicate check at the end judges it.
  const open = isNew ? routes.filter((each) => !routeRowShowsInvoice(each)) : routes;
  const { route, candidates } = findRoute(line, plate, customer, open);
  if (!route) {
    // Searches once more among all trips, just to explain the failure: a trip found now but not
    // before has its invoice already.
    const billed = isNew ? findRoute(line, plate, customer, routes).route : null;
    const why = billed
      ? `${wayOf(billed)}, na safari moja inachukua invoice moja tu`
      : candidates.some((each) => isOwnRoute(customer, each))
        ? `safari kadhaa zinalingana: ${candidates.slice(0, MOST_CANDIDATES).map(wayOf).join('; ')}`
        : candidates.length > 0
          ? `hakuna route ya ${customer.label} — kuna: ${formatRouteCandidateHint(candidates)}`
          : 'hakuna route going/return';
    // A line may carry its plate as its number, which is then not written twice.
    const name = number === plate ? plate : `${number} · ${plate}`;
    return { problem: `${name} · ${line.date || '(hakuna tarehe kwenye statement)'}: ${why}.` };
  }
  if (!line.date && !readRouteInvoiceDate(route)) {
    return { problem: `${number} · ${plate}: hakuna tarehe kwenye statement wala kwenye route.` };
  }
  const person = resolveInvoicePersonForStatementLine(line, route, persons);
  if (!person) {
    // Names the registration name that was looked for, from the line or else from the trip; if
    // neither has one, the brackets are left out as well.
    const key = registrationNameHint || readTruckRegistrationNameKeyFromRoute(route);
    const name = key && ` (${key})`;
    return { problem: `${number} · ${plate}: sikupata registration name${name} kwenye invoice person.` };
  }
  const draft = buildDraftForStatementLine(line, customer.label, route, person);
  // Comes last because it compares the finished draft with its trip; any text it returns is the
  // reason for the refusal.
  const billed = detectRouteInvoiceDuplicate(draft, route);
  return billed ? { problem: `${number} · ${plate}: ${billed}` } : { draft };
}
