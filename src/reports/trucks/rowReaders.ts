import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, fieldTexts, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrZero, amountValue } from '@/core/money/amounts';
import { readInvoiceCurrency } from '@/records/invoices/invoiceMoney';
import { formatExportDateCell } from '@/reports/writers/exportDates';

type Rows = readonly JsonRecord[];

const AMOUNTS = [
  'amount',
  'total_amount',
  'invoice_amount',
  'invoice_amount_tzs',
  'paid_amount',
  'balance',
  'expense_amount',
  'total_trip_invoice',
  'total_trip_expenses',
];
const DOLLARS = fieldList('invoice_amount_usd', 'total_amount_usd', 'usd_amount', 'amount_usd');
const STATUSES = fieldList('display_status', 'payment_status', 'status');
const TRIP_ID = fieldList('trip_id', 'id');
const TRIP_NUMBER = fieldList('trip_number', 'tripNumber');
const ROUTE_ID = fieldList('id', 'route_id', 'routeId');
const ROUTE_OF_LINE = fieldList('route_id', 'route.id');
const TRIP_OF_LINE = fieldList('trip_id', 'tripId', 'route_trip_id', 'routeTripId', 'route.trip_id', 'route.trip.id');

/** The amount of an expense or invoice: the first of its amount fields that contains a number. */
export function pickAmount(row: JsonRecord): number {
  for (const name of AMOUNTS) {
    const amount = amountValue(fieldText(row[name]) || Number.NaN);
    if (Number.isFinite(amount)) return amount;
  }
  return 0;
}

export function sumAmounts(rows: Rows, amountOf: (row: JsonRecord) => number = pickAmount): number {
  return rows.reduce((sum, row) => sum + amountOf(row), 0);
}

/** An invoice's amount in dollars. 0 if the dollar field only repeats the shilling amount. */
export function readDollarAmount(invoice: JsonRecord): number {
  const dollars = amountOrZero(firstPresent(invoice, DOLLARS));
  return readInvoiceCurrency(invoice) === 'tzs' && dollars === pickAmount(invoice) ? 0 : dollars;
}

export function readInvoicePayments(invoice: JsonRecord): Rows {
  return readRecords(Array.isArray(invoice.invoice_payments) ? invoice.invoice_payments : invoice.payments);
}

export function expensePayments(expense: JsonRecord): Rows {
  return readRecords(Array.isArray(expense.expense_payments) ? expense.expense_payments : expense.payments);
}

export function paymentAmount(payment: JsonRecord): number {
  return amountOrZero(payment.amount_paid ?? payment.amount);
}

export function readReceivedAmount(invoice: JsonRecord): number {
  return sumAmounts(readInvoicePayments(invoice), paymentAmount) || amountOrZero(invoice.paid_amount);
}

export function outstandingAmount(invoice: JsonRecord): number {
  const unpaid = amountOrZero(invoice.unpaid_amount);
  if (unpaid !== 0) return unpaid;
  // A paid invoice with an unpaid amount of 0 is settled, even if some payments aren't listed.
  const isMarkedPaid = fieldTexts(invoice, STATUSES).some((status) => status.toLowerCase() === 'paid');
  if (isMarkedPaid && fieldText(invoice.unpaid_amount) !== '') return 0;
  return Math.max(0, pickAmount(invoice) - readReceivedAmount(invoice));
}

/** Id of the trip that an invoice belongs to. Empty if there is none. */
export function tripIdFromInvoice(invoice: JsonRecord): string {
  return firstFilledText(invoice, TRIP_OF_LINE);
}

export const tripIdFromExpense = tripIdFromInvoice;

export function routeIdFromRow(row: JsonRecord): string {
  return firstFilledText(row, ROUTE_OF_LINE);
}

export function readTripId(trip: JsonRecord): string {
  return firstFilledText(trip, TRIP_ID);
}

/** The trip number that people use, or else the beginning of the trip's id. */
export function readTripLabel(trip: JsonRecord): string {
  return firstFilledText(trip, TRIP_NUMBER) || readTripId(trip).slice(0, 8);
}

export function buildTripNumberByIdMap(trips: Rows): ReadonlyMap<string, string> {
  return new Map(trips.map((trip) => [readTripId(trip), readTripLabel(trip)]));
}

export function tripLabelFromMap(tripId: string, labels: ReadonlyMap<string, string>): string {
  return (tripId && labels.get(tripId)) || tripId.slice(0, 8) || '—';
}

export function readRouteRecordId(route: JsonRecord): string {
  return firstFilledText(route, ROUTE_ID);
}

/** A trip lists its routes in `trip_routes`, in `routes`, or in both. Returns each route once. */
export function tripRoutesFromTripRow(trip: JsonRecord): Rows {
  const routes = [...readRecords(trip.trip_routes), ...readRecords(trip.routes)];
  const ids = routes.map(readRouteRecordId);
  return routes.filter((_, place) => !ids[place] || ids.indexOf(ids[place]) === place);
}

interface TripsAndLines {
  readonly trips: Rows;
  readonly invoices: Rows;
  readonly expenses: Rows;
}

/** Adds the trip's id to invoices and expenses that only name their route. */
export function withTripIds<Records extends TripsAndLines>(records: Records): Records {
  const tripOfRoute = new Map(
    records.trips.flatMap((trip) =>
      tripRoutesFromTripRow(trip).map((route) => [readRouteRecordId(route), readTripId(trip)]),
    ),
  );
  tripOfRoute.delete('');
  const linked = (line: JsonRecord) => {
    const tripId = tripIdFromInvoice(line) ? '' : tripOfRoute.get(routeIdFromRow(line));
    return tripId ? { ...line, trip_id: tripId } : line;
  };
  return { ...records, invoices: records.invoices.map(linked), expenses: records.expenses.map(linked) };
}

/** Groups rows by the id that `idOf` returns. Rows without an id are grouped under an empty text. */
export function groupRowsById(rows: Rows, idOf: (row: JsonRecord) => string): ReadonlyMap<string, Rows> {
  const groups = new Map<string, JsonRecord[]>();
  for (const row of rows) {
    const id = idOf(row);
    const group = groups.get(id);
    if (group) group.push(row);
    else groups.set(id, [row]);
  }
  return groups;
}

export function exportDateFromRow(row: JsonRecord, fields: FieldList): string {
  return formatExportDateCell(firstFilledText(row, fields));
}
