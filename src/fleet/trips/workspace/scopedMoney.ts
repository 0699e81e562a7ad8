import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

/** A total with its loading state, so that one that hasn't loaded yet is never shown as 0. */
export interface ScopedMoney {
  readonly amount: number | null;
  /** The number of expenses in this total; null if unknown. */
  readonly count: number | null;
  readonly state: 'ready' | 'loading' | 'error' | 'incomplete';
  readonly scope: 'route' | 'trip_route_linked';
}

export interface TripRouteLinkedTotalInput {
  readonly error?: boolean;
  /** Whether the trip's summary has loaded, with its totals. */
  readonly workspaceReady: boolean;
  readonly recordedExpenses?: unknown;
  readonly loading: boolean;
  readonly routeRows?: readonly JsonRecord[];
  /** The number and the sum of the trip's expenses. Only set once all of them have loaded. */
  readonly lookedUpCount?: number;
  readonly lookedUpAmount?: number;
}

const COUNTS = ['expense_count', 'expenseCount'];
const TOTALS = ['total_route_expenses', 'expenseTotal'];

export function formatScopedMoney(total: ScopedMoney, formatMoney: (amount: number) => string): string {
  switch (total.state) {
    case 'loading':
      return 'Loading…';
    case 'error':
      return 'Totals unavailable — retry';
    case 'incomplete':
      return 'Totals incomplete';
    default:
      return total.amount === null ? '—' : formatMoney(total.amount);
  }
}

/** What a route has cost: the server's total, or else the sum of the route's expenses. */
export function routeExpenseTotal(route: JsonRecord | null, expenses?: readonly JsonRecord[]): ScopedMoney {
  const result = (state: ScopedMoney['state'], amount: number | null, count: number | null): ScopedMoney => ({
    amount,
    count,
    state,
    scope: 'route',
  });
  if (!route) return result('incomplete', null, null);
  const count = firstPresentNumber([route], COUNTS);
  const amount = firstPresentNumber([route], TOTALS);
  const rows = expenses ?? readRecords(Array.isArray(route.route_expenses) ? route.route_expenses : route.expenses);
  if (count === 0 && !amount) return result('ready', 0, 0);
  if (amount !== null) return result('ready', amount, count ?? (rows.length || null));
  if (rows.length > 0) return result('ready', sumOfExpenses(rows), rows.length);
  return result('incomplete', null, count !== null && count > 0 ? count : null);
}

export function tripRouteLinkedTotal(input: TripRouteLinkedTotalInput): ScopedMoney {
  const { routeRows = [], lookedUpCount = 0, lookedUpAmount = 0 } = input;
  const result = (state: ScopedMoney['state'], amount: number | null = null, count: number | null = null) =>
    ({ amount, count, state, scope: 'trip_route_linked' }) as const;
  if (input.error) return result('error');
  const recorded = readServerNumber(input.recordedExpenses);
  if (input.workspaceReady && recorded !== null) return result('ready', recorded);
  if (input.loading) return result('loading');
  const ofRoutes = sumOfRoutes(routeRows);
  if (ofRoutes) return result('ready', ofRoutes.amount, ofRoutes.count);
  return lookedUpCount > 0 ? result('ready', lookedUpAmount, lookedUpCount) : result('incomplete');
}

/** Null unless we know the total of each route. Expenses without a total don't count as 0. */
function sumOfRoutes(routes: readonly JsonRecord[]): { readonly amount: number; readonly count: number } | null {
  let amount = 0;
  let count = 0;
  for (const route of routes) {
    const counted = readServerNumber(route.expense_count);
    const total =
      readServerNumber(route.total_route_expenses) ?? (counted === null ? null : routeExpenseTotal(route).amount);
    if (total === null) return null;
    amount += total;
    count += counted ?? 0;
  }
  return routes.length > 0 ? { amount, count } : null;
}

/** Adds the total and the number of expenses to a route, either from the server or from the loaded expenses. */
export function withLoadedRouteExpenses(
  route: JsonRecord,
  expenses: readonly JsonRecord[],
  isLoaded: boolean,
  packRoute?: JsonRecord,
): JsonRecord {
  const sources = packRoute ? [packRoute, route] : [route];
  const total = firstPresentNumber(sources, TOTALS);
  const count = firstPresentNumber(sources, COUNTS);
  if (total !== null || count !== null) return { ...route, total_route_expenses: total, expense_count: count };
  if (!isLoaded) return route;
  return { ...route, total_route_expenses: sumOfExpenses(expenses), expense_count: expenses.length };
}

function sumOfExpenses(expenses: readonly JsonRecord[]): number {
  return expenses.reduce(
    (sum, row) => sum + (readServerNumber(row.total_amount) ?? readServerNumber(row.amount) ?? 0),
    0,
  );
}

/** Only the first field that isn't empty counts, even if it isn't a number. */
function firstPresentNumber(sources: readonly JsonRecord[], names: readonly string[]): number | null {
  for (const source of sources) {
    const name = names.find((each) => source[each] !== undefined && source[each] !== null);
    if (name) return readServerNumber(source[name]);
  }
  return null;
}

/** Reads an amount from the server, which never has commas. A text with commas gives null. */
export function readServerNumber(value: unknown): number | null {
  const text = fieldText(value);
  const number = text === '' ? Number.NaN : Number(text);
  return Number.isFinite(number) ? number : null;
}
