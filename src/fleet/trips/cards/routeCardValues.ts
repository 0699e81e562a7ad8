import type { Loaded } from '@/core/actions/loaded';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { normalizeGoReturnRouteType } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { isClosedDuzadezozStatus } from '@/records/routes/routeStatus';
import { formatRouteDurationSuffix } from '@/records/trips/tripDuration';

import { lookupRouteExpenses, lookupRouteInvoices } from '../data/groupedFinanceRows';
import type { TruckFinances } from '../data/tripDetailRequests';
import { formatRouteCardInvoiceSummary, type NamesById, readRouteCustomerLabel } from '../finding/tripSummaries';
import { routeStatusLabel } from '../records/lifecycle';
import { formatTzs, hasRowAmount, rowTruckPlate, sortNewestFirst, sumRowAmounts } from '../records/rowDisplay';
import { withLoadedRouteExpenses } from '../workspace/scopedMoney';
import { findUnbilledRoutes } from './findUnbilledRoutes';

type Rows = readonly JsonRecord[];

/** Expenses and invoices of one route. Functions return null instead until all have loaded. */
export interface RouteFinances {
  readonly expenses: Rows;
  readonly invoices: Rows;
  /** Whether the route needs an invoice and has none. */
  readonly isInvoiceMissing: boolean;
}

export interface RouteFact {
  readonly label: string;
  readonly value: string;
  readonly tone?: 'warning' | 'good';
  readonly strong?: boolean;
}

const CHECKING = 'Checking…';
const UNKNOWN = '—';
const DIRECTION_WORDS = { going: 'GO', return: 'RETURN', other: 'SERVICE' };
const STATUS = fieldList('status', 'route_status');
const CLOSED_STATUS = fieldList('route_status', 'status');
const START = fieldList('initial_location');
const END = fieldList('final_location');
const CUSTOMER = fieldList('customer_name', 'customer.customer_name');
const INVOICE_NUMBER = fieldList('invoice_number', 'id');

export function routeDirectionWord(route: JsonRecord): string {
  return DIRECTION_WORDS[normalizeGoReturnRouteType(route)];
}

export function isBillableRoute(route: JsonRecord): boolean {
  return normalizeGoReturnRouteType(route) !== 'other';
}

export function isClosedRoute(route: JsonRecord): boolean {
  return isClosedDuzadezozStatus(firstPresentText(route, CLOSED_STATUS));
}

/** `routes` are all routes of the trip. */
export function buildRouteFinances(
  route: JsonRecord,
  routes: Rows,
  money: Loaded<TruckFinances>,
): RouteFinances | null {
  if (!money.value) return null;
  const { expenses, invoices } = money.value;
  return {
    expenses: sortNewestFirst(lookupRouteExpenses(expenses, route)),
    invoices: lookupRouteInvoices(invoices, route),
    isInvoiceMissing: findUnbilledRoutes(routes, invoices).includes(route),
  };
}

/** Prepares a route for `CompactRouteCard`. */
export function buildCompactRouteRow(
  route: JsonRecord,
  money: RouteFinances | null,
  packRoute: JsonRecord | undefined,
  customerNames: NamesById,
): JsonRecord {
  const count = money?.invoices.length;
  const row = {
    ...route,
    customerName: readRouteCustomerLabel(route, customerNames),
    origin: route.initial_location,
    destination: route.final_location,
    ...(count !== undefined && { invoice_count: count, invoiced: count > 0 }),
  };
  return withLoadedRouteExpenses(row, money?.expenses ?? [], money !== null, packRoute);
}

function statusText(route: JsonRecord): string {
  return routeStatusLabel(firstPresentText(route, STATUS)) + formatRouteDurationSuffix(route);
}

/** The lines below the name of a closed route. */
export function formatClosedRouteSummary(
  route: JsonRecord,
  money: RouteFinances | null,
  customerNames: NamesById,
): readonly string[] {
  const { customer, invoiceDetail } = formatRouteCardInvoiceSummary(route, money?.invoices ?? [], customerNames);
  const spent = money ? money.expenses.length : CHECKING;
  return [
    `${statusText(route)} · Matumizi: ${spent}${money?.isInvoiceMissing ? ' · Invoice inahitajika' : ''}`,
    customer && `Customer: ${customer}`,
    `Invoice: ${money ? invoiceDetail : CHECKING}`,
  ].filter(Boolean);
}

/** The facts at the top of an opened route. */
export function buildRouteFacts(route: JsonRecord, routeId: string): readonly RouteFact[] {
  return [
    ...(looksLikeUuid(routeId) ? [] : [{ label: 'Route ID: ', value: routeId }]),
    { label: 'Truck: ', value: rowTruckPlate(route) },
    { label: 'Status: ', value: statusText(route) },
  ];
}

/** The customer, places, income and costs of an opened route. */
export function buildRouteFinanceFacts(route: JsonRecord, money: RouteFinances | null): readonly RouteFact[] {
  const invoices = money?.invoices ?? [];
  // If an invoice lacks its amount, the income is unknown. Otherwise we might show a loss.
  const income = invoices.every(hasRowAmount) ? sumRowAmounts(invoices) : null;
  const spent = sumRowAmounts(money?.expenses ?? []);
  const numbers = invoices.map((invoice) => firstPresentText(invoice, INVOICE_NUMBER) || '-').join(', ');
  const amount = (value: number | null) => {
    if (!money) return CHECKING;
    return value === null ? UNKNOWN : formatTzs(value);
  };
  return [
    { label: 'Customer: ', value: firstPresentText(route, CUSTOMER) || '-' },
    { label: '', value: `${firstPresentText(route, START) || '-'} → ${firstPresentText(route, END) || '-'}` },
    ...(numbers ? [{ label: 'Invoice #: ', value: numbers }] : []),
    { label: 'Total income: ', value: amount(income) },
    { label: 'Total expenses: ', value: amount(spent) },
    { label: 'Profit: ', value: amount(income === null ? null : income - spent), strong: true },
    invoiceFact(route, money),
  ];
}

function invoiceFact(route: JsonRecord, money: RouteFinances | null): RouteFact {
  const label = 'Invoice: ';
  if (!money) return { label, value: CHECKING };
  const isRequired = isBillableRoute(route);
  const missing = isRequired ? `Inahitajika (${routeDirectionWord(route)})` : 'Haihitajiki';
  const value = money.invoices.length > 0 ? `${money.invoices.length} (ipo)` : missing;
  return isRequired ? { label, value, tone: money.isInvoiceMissing ? 'warning' : 'good' } : { label, value };
}
