/*
 * Derives invoices from routes and changes the routes on the way: a route that gets an invoice
 * also gets its number written to `invoice_number`. Code that reads this number from a route
 * therefore has to run after the seeding. The price comes from the corridor between the route's
 * two ends and is split into a paid and an unpaid part. Customer, truck and places are copied, so
 * a later change to the route doesn't reach its invoice.
 */
import { corridorBetween, TZS_PER_USD } from './corridors';
import type { Route } from './routes';
import type { Seed } from './seed';
import { REGISTRATION_NAMES } from './trucks';

/**
 * In a dollar invoice, the shilling amounts hold the converted value. In a shilling invoice, the dollar amounts are 0.
 */
export interface Invoice {
  readonly id: string;
  readonly invoice_number: string;
  readonly invoice_date: string;
  readonly invoice_type: 'usd' | 'tzs';
  readonly status: 'open' | 'paid';
  readonly total_amount: number;
  readonly total_amount_usd: number;
  readonly paid_amount: number;
  readonly paid_amount_usd: number;
  readonly unpaid_amount: number;
  readonly unpaid_amount_usd: number;
  readonly description: string | null;
  readonly customer_id: string;
  readonly customer_name: string;
  /** The id of the registration name that issues the invoice. `invoice_name` is the name itself. */
  readonly invoice_person: string;
  readonly invoice_name: string;
  readonly registration_number: string;
  readonly route_id: string;
  readonly route_from: string;
  readonly route_to: string;
  readonly created_at: string;
  readonly invoice_submitted_on?: string | null;
  readonly documents_submitted_on?: string | null;
  readonly follow_up_on?: string | null;
  readonly follow_up_contacted_on?: string | null;
}

const ISSUERS: readonly string[] = REGISTRATION_NAMES;

/** Numbers up to this one belong to older invoices, which aren't in the books. */
const EARLIER_INVOICES = 40;

/**
 * Nearly every finished route has an invoice, and many open routes don't have one yet. The oldest invoices are paid.
 */
export function seedInvoices(seed: Seed, routes: readonly Route[]): Invoice[] {
  const dice = seed.dice('invoice');
  const longAgo = seed.daysAgo(45);
  const invoices: Invoice[] = [];
  // The last route gets the lowest number. Reversing a copy leaves the caller's array alone, and
  // the reverse at the end puts the invoices back in the order of the routes.
  for (const route of [...routes].reverse()) {
    if (dice.happens(route.status === 'open' ? 0.6 : 0.06)) continue;
    // Drops the spaces and all but the first letter of each word, so "QIM TRANSPORT" becomes "QT".
    const initials = route.registration_name.replace(/\B\w+| /g, '');
    // All issuers share one counter, and skipped routes use up no number. The first invoice gets
    // 40 + 0 + 1, which is padded to "0041".
    route.invoice_number = `${initials}-${String(EARLIER_INVOICES + invoices.length + 1).padStart(4, '0')}`;
    const price = freightOf(route);
    // A share of 0.5 leaves the invoice open with half of it paid. Only a share of exactly 1 makes
    // it "paid".
    const paidShare = route.start_date < longAgo ? 1 : dice.pick([0, 0, 0, 0.5, 1]);
    // A dollar price of 0 means that the freight is in shillings. The same test chooses
    // `invoice_type` below, so the two have to stay in step.
    const total = price.usd ? price.usd * TZS_PER_USD : price.tzs;
    invoices.push({
      id: seed.id('invoice', invoices.length),
      invoice_number: route.invoice_number,
      invoice_date: route.start_date,
      invoice_type: price.usd ? 'usd' : 'tzs',
      status: paidShare === 1 ? 'paid' : 'open',
      total_amount: total,
      total_amount_usd: price.usd,
      paid_amount: total * paidShare,
      paid_amount_usd: price.usd * paidShare,
      unpaid_amount: total * (1 - paidShare),
      unpaid_amount_usd: price.usd * (1 - paidShare),
      invoice_submitted_on: null,
      documents_submitted_on: null,
      description: dice.happens(0.3) ? null : `Transport ${route.route_name}, trip ${route.trip_number}`,
      customer_id: route.customer_id,
      customer_name: route.customer_name,
      invoice_person: seed.id('registration name', ISSUERS.indexOf(route.registration_name)),
      invoice_name: route.registration_name,
      registration_number: route.truck_registration_number,
      route_id: route.id,
      route_from: route.initial_location,
      route_to: route.final_location,
      created_at: seed.moment(route.start_date, '06:30'),
    });
  }
  return invoices.reverse();
}

/**
 * At most one of the two amounts differs from 0, and the caller tells the currency by that. Return
 * routes are priced in dollars, whatever the currency of the way out.
 */
function freightOf(route: Route): { readonly usd: number; readonly tzs: number } {
  const { freight, wayBack } = corridorBetween(route.initial_location, route.final_location);
  if (route.route_type === 'return') return { usd: wayBack.usd, tzs: 0 };
  const { currency, amount } = freight;
  return currency === 'usd' ? { usd: amount, tzs: 0 } : { usd: 0, tzs: amount };
}
