/*
 * Prepares a reader that turns an invoice into the details shown for a posted record. Routes and
 * trips are indexed once when the reader is created, so each invoice needs only map lookups. The
 * reader therefore keeps to the rows it was given, and newer routes or trips need a new reader.
 * Amounts are split into shillings and dollars in `readMoney`.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountOrZero, amountValue } from '@/core/money/amounts';
import { readInvoiceNumberOrId, readInvoiceTruckNumber } from '@/records/invoices/invoiceParties';
import { buildRouteRowById } from '@/records/routes/mergeRoutes';
import { readInvoiceRouteCaption, readTruckFromDashboardRoute } from '@/records/routes/routeRows';

import type { ServerRows } from '../load/dashboardData';
import type { PostedRecordDetails } from './postedRecordKinds';
import { formatRecordAmount } from './recordTexts';

const ROUTE_ID = fieldList('route_id', 'trip_route_id');
const TRIP_OF_ROUTE = fieldList('trip_id', 'trip.id');
const TRIP_OF_INVOICE = fieldList('trip_id');
const TRIP_IDS = fieldList('id', 'trip_id', 'uuid');
const TRIP_TRUCK = fieldList('truck_registration_number', 'registration_number');
const OWNER = fieldList('route.trip.truck.owner.name', 'route.trip.truck.owner.full_name');
const OWNER_OF_ROUTE = fieldList('trip.truck.owner.name', 'trip.truck.owner.full_name');
const OWNER_OF_INVOICE = fieldList('owner.name');
const CURRENCY = fieldList('invoice_type', 'currency');
const AMOUNT = fieldList('total_amount', 'amount');

/** The truck may be named in the invoice itself, in its route or in its trip. */
export function createPostedInvoiceReader(
  routeRows: ServerRows,
  trips: ServerRows,
): (invoice: JsonRecord) => PostedRecordDetails {
  const routes = buildRouteRowById(routeRows);
  const tripTrucks = new Map(
    trips.flatMap((trip) => {
      const truck = firstPresentText(trip, TRIP_TRUCK);
      // A trip is entered under each of its ids, because an invoice or route may refer to it by a
      // different one. If two trips share an id, the later one wins.
      return fieldTexts(trip, TRIP_IDS).map((id) => [id, truck] as const);
    }),
  );
  return (invoice) => {
    const route = routes.get(firstPresentText(invoice, ROUTE_ID));
    // The route's trip takes precedence over the one in the invoice.
    const tripId = firstPresentText(route, TRIP_OF_ROUTE) || firstPresentText(invoice, TRIP_OF_INVOICE);
    // The sources are tried in this order until one gives a truck. A trip stored with an empty
    // truck also falls through to "-".
    const truck =
      readInvoiceTruckNumber(invoice) ||
      readTruckFromDashboardRoute(route) ||
      (tripId && tripTrucks.get(tripId)) ||
      '-';
    const owner =
      firstPresentText(invoice, OWNER) ||
      firstPresentText(route, OWNER_OF_ROUTE) ||
      firstPresentText(invoice, OWNER_OF_INVOICE);
    // `money` is only for the title. The remaining `amount` and `usdAmount` go into the result.
    const { money, ...amounts } = readMoney(invoice);
    return {
      title: `Invoice ${readInvoiceNumberOrId(invoice)} · ${money}${owner && ` (owner: ${owner})`}`,
      truck,
      caption: readInvoiceRouteCaption(route, truck),
      ...amounts,
    };
  };
}

/**
 * An invoice in dollars with `total_amount` 500 and no `total_amount_usd` gives 500 dollars and 0
 * shillings. With 200 in `total_amount_usd` and 500000 in `total_amount`, it gives 200 dollars and
 * 500000 shillings. An invoice in shillings with 500000 in both fields gives no dollars.
 */
function readMoney(
  invoice: JsonRecord,
): Pick<PostedRecordDetails, 'amount' | 'usdAmount'> & { readonly money: string } {
  const amount = amountValue(firstPresent(invoice, AMOUNT));
  const isInDollars = firstPresentText(invoice, CURRENCY).toLowerCase() === 'usd';
  const stored = amountOrZero(invoice.total_amount_usd);
  if (isInDollars) {
    // If `total_amount_usd` is empty, the other amount is in dollars.
    const amounts = stored ? { usdAmount: stored, amount } : { usdAmount: amount, amount: 0 };
    return { money: formatRecordAmount(amounts), ...amounts };
  }
  // In invoices in shillings, `total_amount_usd` may just repeat the shillings.
  const usdAmount = stored > 0 && stored !== amount ? stored : undefined;
  // The text is made from the shillings alone, even if a separate dollar amount is returned beside
  // it.
  return { money: formatRecordAmount({ amount }), amount, usdAmount };
}
