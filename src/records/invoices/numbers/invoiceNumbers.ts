/*
 * Settles the number of a new invoice against the invoices already known, and words the reason if
 * it can't be used. A number held by another company gets zeros in front until it is free, while
 * one that the same company holds is refused. Both this check and the proposal of a next number
 * rest on one test of whether an invoice belongs to the draft's company, by id or by name. The
 * check for duplicates looks at the route first and at the number after that. Nothing here changes
 * the draft it is given: a new number comes back in a copy.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled, prefixFields } from '@/core/json/recordFields';
import { createInvoiceFactReader, ROUTE_PLATE_FIELDS } from '@/records/invoices/invoice';
import { routeRowShowsInvoice } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '@/records/routes/routeRows';

/** What we need to know about a new invoice to check its number. */
export interface NumberedInvoiceDraft {
  readonly invoiceNumber?: string;
  /** The number before zeros were put in front. */
  readonly invoiceNumberOriginal?: string;
  readonly invoicePersonId?: string;
  readonly invoicePersonLabel?: string;
  readonly truckPlate?: string;
  readonly routeLabel?: string;
}

/** A number that can be used, perhaps with zeros in front, or the reason why there is none. */
export interface InvoiceNumberResolution<Draft> {
  readonly draft: Draft;
  /**
   * Set just when the draft carries a new number, so the user can be told of the change.
   */
  readonly adjustmentNote: string | null;
  /**
   * If this is set, the draft comes back with the number as it was typed.
   */
  readonly blockedReason: string | null;
}

/**
 * Zero counts too, so up to thirteen candidates are tried.
 */
const MOST_ZEROS = 12;
const ROUTE_ID = fieldList('id', 'route_id');

export const readInvoicePersonId = createInvoiceFactReader('registrationNameId');

export const readInvoicePersonLabel = createInvoiceFactReader(
  'registrationName',
  ...prefixFields('invoice_person', ['name', 'company', 'registration_name', 'customer_name']),
  'invoice_person_name',
  'registration_name',
);

export const readTruckFromInvoiceRow = createInvoiceFactReader(
  'truck',
  ...ROUTE_PLATE_FIELDS,
  'truck_registration_number',
  'registration_number',
  'truck_number',
);

/** Each registration name uses a number once. If only another company has it, zeros are put in front. */
export function resolveInvoiceNumberForRegistration<Draft extends NumberedInvoiceDraft>(
  draft: Draft,
  invoices: readonly JsonRecord[],
): InvoiceNumberResolution<Draft> {
  const number = draft.invoiceNumber?.trim() ?? '';
  const label = draft.invoicePersonLabel?.trim() ?? '';
  const unchanged = { draft, adjustmentNote: null, blockedReason: null };
  // Without a company, its own invoices can't be told from those of others, so the number passes
  // unchecked.
  if (!number || !(label || draft.invoicePersonId?.trim())) return unchanged;

  for (let zeros = 0; zeros <= MOST_ZEROS; zeros += 1) {
    const candidate = '0'.repeat(zeros) + number;
    const holders = invoicesNumbered(candidate, invoices);
    // Looks through all holders, not just the first, as several companies may have the same
    // number. An own invoice must block before zeros are considered, or the company would get a
    // second invoice under a longer number.
    const own = holders.find((invoice) => isOfSamePerson(draft, invoice));
    if (own) {
      const person = label || readInvoicePersonLabel(own) || 'registration hii';
      const truck = readTruckFromInvoiceRow(own);
      const where = truck && ` kwenye lori ${truck}`;
      return { ...unchanged, blockedReason: `Invoice ${number} tayari imepost chini ya ${person}${where}.` };
    }
    // Held by others alone, so one more zero is tried. With 123 and 0123 both taken, the third
    // round settles on 00123.
    if (holders.length > 0) continue;
    if (zeros === 0) return unchanged;
    // A draft that already had zeros added keeps its first number as the original.
    return {
      draft: { ...draft, invoiceNumber: candidate, invoiceNumberOriginal: draft.invoiceNumberOriginal || number },
      adjustmentNote: `Namba ya invoice ilikuwa ${number}; nimebadilisha kuwa ${candidate}. (${number} tayari ipo chini ya registration name nyingine — nimeongeza 0 mbele.)`,
      blockedReason: null,
    };
  }
  return {
    ...unchanged,
    blockedReason: `Nimeshindwa kupata namba ya invoice ya kipekee karibu na ${number}. Badilisha namba kwa mkono.`,
  };
}

/**
 * The head is matched lazily, so the digits take the whole run at the end: "QT/2026/0387" gives
 * "QT/2026/" and "0387". A number that doesn't end in a digit isn't counted.
 */
const COUNTED = /^(.*?)(\d+)$/;

/** The company's next number, such as "HC-0394". If all companies share one series, it may follow "HL-0393". */
export function nextInvoiceNumber(draft: NumberedInvoiceDraft, invoices: readonly JsonRecord[]): string | null {
  const numbered = invoices.flatMap((invoice) => {
    const [, head = '', digits = ''] = COUNTED.exec(fieldText(invoice.invoice_number)) ?? [];
    const isBooked = readInvoicePersonLabel(invoice) !== '' || readInvoicePersonId(invoice) !== '';
    return digits ? { head, digits, count: Number(digits), isOwn: isOfSamePerson(draft, invoice), isBooked } : [];
  });
  // The company's own highest number sets the head and the width of the next one. Without any,
  // there is no series to continue.
  const last = numbered.filter(({ isOwn }) => isOwn).toSorted((a, b) => b.count - a.count)[0];
  if (!last) return null;
  // "KH/2231" on a customer's list is another haulier's number.
  const heads = new Set(numbered.flatMap(({ head, isBooked }) => (isBooked ? head : [])));
  const alike = numbered.filter(({ head, digits }) => heads.has(head) && digits.length === last.digits.length);
  // In a shared series no count occurs twice. QT-0098 and HL-0099 make one row, so QT-0100
  // follows. If HL-0098 is there as well, each company counts for itself and QT-0099 follows.
  const isOneRow = new Set(alike.map(({ count }) => count)).size === alike.length;
  const highest = isOneRow ? alike.reduce((most, { count }) => Math.max(most, count), 0) : last.count;
  // Padding keeps the width, so 98 of "0098" becomes "0099". A count that outgrows it just gets
  // longer, as "99" becomes "100".
  return last.head + String(highest + 1).padStart(last.digits.length, '0');
}

function invoicesNumbered(number: string, invoices: readonly JsonRecord[]): readonly JsonRecord[] {
  const wanted = number.toLowerCase();
  // Zeros in front matter here, unlike in a search: 123 and 0123 must be different numbers, or
  // adding zeros would never free one.
  return invoices.filter(({ invoice_number }) => fieldText(invoice_number).toLowerCase() === wanted);
}

/** The same company may have been entered twice, with two ids. */
function isOfSamePerson(draft: NumberedInvoiceDraft, invoice: JsonRecord): boolean {
  const id = draft.invoicePersonId?.trim();
  // Different ids don't settle it, so the names are compared next.
  if (id && id === readInvoicePersonId(invoice)) return true;
  const name = normalizeAssistantText(draft.invoicePersonLabel);
  const holder = normalizeAssistantText(readInvoicePersonLabel(invoice));
  // Either name may contain the other, so "QIM Transport" is also "qim transport ltd". Both must
  // be filled, as every text includes the empty one.
  return name !== '' && holder !== '' && (name.includes(holder) || holder.includes(name));
}

/** Why a route that has an invoice can't get another. Null for other routes. */
export function detectRouteInvoiceDuplicate(
  { truckPlate, routeLabel }: NumberedInvoiceDraft,
  route: JsonRecord | null | undefined,
): string | null {
  if (!route || !routeRowShowsInvoice(route)) return null;
  const plate = truckPlate?.trim() || readTruckFromDashboardRoute(route) || 'hii';
  const label = routeLabel || nameOfLeg(route);
  return `Invoice tayari imepost kwenye lori ${plate}. Route: ${label}. Huwezi kuweka invoice nyingine kwenye route hii.`;
}

function nameOfLeg(route: JsonRecord): string {
  const facts = joinFilled([readCustomerFromDashboardRoute(route), readTruckFromDashboardRoute(route)], ' · ');
  // Without a customer or a truck, the start of the route's id has to do.
  return facts || firstPresentText(route, ROUTE_ID).slice(0, 8) || 'route';
}

/**
 * Null means that nothing stands in the way. That includes a number which another company holds,
 * since zeros can solve that; the adjusted draft and its note aren't passed on here.
 */
export function detectInvoiceDuplicate(
  draft: NumberedInvoiceDraft,
  route: JsonRecord | null | undefined,
  invoices: readonly JsonRecord[],
): string | null {
  return (
    detectRouteInvoiceDuplicate(draft, route) ?? resolveInvoiceNumberForRegistration(draft, invoices).blockedReason
  );
}

/** Explains to the user why the server refused a new invoice. */
export function mapInvoiceCreateApiError(sentence: string, draft: NumberedInvoiceDraft): string {
  const text = sentence.trim() || 'Imeshindikana kuunda invoice.';
  // Lower case is for comparing alone. A refusal that isn't recognized goes to the user in the
  // server's own words.
  const said = text.toLowerCase();
  if (said.includes('route already have an invoice')) {
    const leg = draft.truckPlate?.trim() || draft.routeLabel || 'hiyo';
    return `Invoice tayari imepost kwenye lori ${leg} kwenye route hii. Huwezi kuweka nyingine.`;
  }
  if (said.includes('invoice already added')) {
    return `Invoice ${draft.invoiceNumber ?? ''} tayari ipo kwenye mfumo. Ikiwa ni registration name nyingine, nitaongeza 0 mbele ya namba — jaribu tena baada ya kuchagua invoice person.`;
  }
  return text;
}
