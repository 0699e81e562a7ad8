import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresent, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readIsoDay } from '@/core/time/readIsoDay';
import { readExpenseTotal } from '@/records/expenses/expense';
import { readInvoiceRouteCaption, readRouteStatus, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { formatDisplayDateOnly, readFirstTimestamp } from '@/records/rowDates';

/** The expenses so far, in TZS. */
export interface LegExpenses {
  readonly total: number;
  readonly count: number;
}

/** A going or return route without an invoice. Missing facts are empty texts. */
export interface UnbilledLeg {
  readonly row: JsonRecord;
  readonly id: string;
  /** False if the route has no valid id, without which it can't get an invoice. */
  readonly canBeBilled: boolean;
  readonly number: string;
  readonly name: string;
  readonly type: string;
  readonly status: string;
  readonly customer: string;
  readonly truck: string;
  readonly trip: string;
  readonly from: string;
  readonly to: string;
  readonly narration: string;
  readonly start: string;
  readonly end: string;
  /** The expenses in the route's own record. Null if the record has none. */
  readonly expenses: LegExpenses | null;
  /** The time to sort by. 0 if the route has no date. */
  readonly time: number;
  readonly searched: { readonly customer: string; readonly truck: string; readonly compactTruck: string };
}

const ID = fieldList('id', 'uuid', 'route_id');
const NAME = fieldList('route_name', 'name');
const TYPE = fieldList('route_type');
const CUSTOMER = fieldList('customer.customer_name', 'customer_name');
const TRIP = fieldList('trip.trip_name', 'trip_name', 'trip_code', 'trip_number');
const FROM = fieldList('initial_location', 'route_from');
const TO = fieldList('final_location', 'route_to');
const NUMBER = fieldList('route_number');
const NARRATION = fieldList('route_description');
const START = fieldList('start_date', 'tracking_date');
const END = fieldList('end_date');
const TIMES = ['updated_at', 'created_at', 'start_date', 'tracking_date', 'end_date'];
const EXPENSES = fieldList(
  'expenses_total_amount',
  'total_expenses',
  'total_expense',
  'expense_total',
  'route_expense_total',
);
const EXPENSE_COUNT = fieldList('expenses_count', 'expense_count', 'route_expenses_count');

export function readRouteId(route: JsonRecord): string {
  return firstPresentText(route, ID);
}

export const readUnbilledLeg = memoizeByObject((row: JsonRecord): UnbilledLeg => {
  const text = (fields: typeof ID) => firstPresentText(row, fields);
  const [id, number, type, customer] = [readRouteId(row), text(NUMBER), text(TYPE), text(CUSTOMER)];
  const truck = readTruckFromDashboardRoute(row);
  const [from, to] = [text(FROM), text(TO)];
  const way = joinFilled([from, to], ' → ');
  const total = firstPresent(row, EXPENSES);
  return {
    row,
    id,
    canBeBilled: looksLikeUuid(id),
    number,
    name: text(NAME) || joinFilled([number && `Route ${number}`, type, way], ' · ') || 'Route',
    type,
    status: codeToWords(readRouteStatus(row)),
    customer,
    truck,
    trip: text(TRIP),
    from,
    to,
    narration: text(NARRATION),
    start: formatDisplayDateOnly(firstPresent(row, START), '-'),
    end: formatDisplayDateOnly(firstPresent(row, END), '-'),
    expenses:
      total === undefined
        ? null
        : { total: amountOrZero(total), count: Math.round(amountOrZero(firstPresent(row, EXPENSE_COUNT))) },
    time: readFirstTimestamp(row, TIMES),
    searched: {
      customer: `${customer} ${readInvoiceRouteCaption(row)}`.trim().toLowerCase(),
      truck: truck.toLowerCase(),
      compactTruck: withoutBlanks(truck),
    },
  };
});

function withoutBlanks(text: string): string {
  return text.toLowerCase().replace(/\s+/g, '');
}

export function readUnbilledLegs(routes: readonly JsonRecord[]): readonly UnbilledLeg[] {
  return routes.map(readUnbilledLeg).sort((a, b) => b.time - a.time);
}

/** The customer's text may also be in the route's caption. Spaces in number plates make no difference. */
export function filterUnbilledLegs(
  legs: readonly UnbilledLeg[],
  customer: string,
  truck: string,
): readonly UnbilledLeg[] {
  const [wantedCustomer, wantedTruck] = [customer.trim().toLowerCase(), truck.trim().toLowerCase()];
  if (!wantedCustomer && !wantedTruck) return legs;
  const compactTruck = withoutBlanks(truck);
  return legs.filter(
    ({ searched }) =>
      searched.customer.includes(wantedCustomer) &&
      (!wantedTruck || searched.truck.includes(wantedTruck) || searched.compactTruck.includes(compactTruck)),
  );
}

export function legCustomerOptions(
  legs: readonly UnbilledLeg[],
): readonly { readonly id: string; readonly label: string }[] {
  const names = new Set(legs.map(({ customer }) => customer).filter(Boolean));
  return [...names].map((name) => ({ id: name, label: name }));
}

/** Fuel and permits are often paid before the truck leaves. */
const PAID_AHEAD_DAYS = 30;

/** Only expenses from this day on can belong to one of the routes. Empty if a route has no date. */
export function firstExpenseDay(legs: readonly UnbilledLeg[]): string {
  const [first = ''] = legs.map(({ start }) => readIsoDay(start)).sort();
  return addCalendarDays(first, -PAID_AHEAD_DAYS);
}

/** Routes without expenses have a total of 0. */
export function sumLegExpenses(
  legIds: readonly string[],
  expenses: readonly JsonRecord[],
): ReadonlyMap<string, LegExpenses> {
  const sums = new Map(legIds.map((id) => [id, { total: 0, count: 0 }]));
  for (const expense of expenses) {
    const sum = sums.get(firstPresentText(expense, EXPENSE_ROUTE));
    if (!sum) continue;
    sum.total += readExpenseTotal(expense) ?? amountOrZero(expense.item_price);
    sum.count += 1;
  }
  return sums;
}

const EXPENSE_ROUTE = fieldList('route_id', 'route.id');
