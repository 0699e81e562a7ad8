import { groupedBy, sumOf } from '../listPages';
import { countedExpenses, type Expense } from '../records/expenses';
import type { Invoice } from '../records/invoices';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';
import { tripsOf } from './trips';

export function routesWithCosts(records: Records) {
  const spent = groupedBy(countedExpenses(records), ({ route_id }) => route_id);
  return records.routes.map((route) => {
    const rows = spent.get(route.id) ?? [];
    return {
      ...route,
      expense_count: rows.length,
      total_route_expenses: sumOf(rows, ({ total_amount }) => total_amount),
    };
  });
}

export function routesWithRows(records: Records) {
  const billed = groupedBy(records.invoices, ({ route_id }) => route_id);
  const spent = groupedBy(countedExpenses(records), ({ route_id }) => route_id);
  return routesWithCosts(records).map((route) => ({
    ...route,
    invoices: billed.get(route.id) ?? [],
    expenses: spent.get(route.id) ?? [],
  }));
}

/** Everything about one trip. Null if it doesn't exist. */
export function tripWorkspace(records: Records, tripId: string) {
  const trip = tripsOf(records).find(({ id }) => id === tripId);
  if (!trip) return null;
  const routes = routesWithCosts(records).filter(({ trip_id }) => trip_id === tripId);
  const [latest] = routes;
  const ids = new Set(routes.map(({ id }) => id));
  const expenses = countedExpenses(records).filter(({ route_id }) => route_id && ids.has(route_id));
  const invoices = records.invoices.filter(({ route_id }) => ids.has(route_id));
  const papers = records.truckDocuments.filter(
    ({ truck_id, status }) => truck_id === trip.truck_id && status === 'expired',
  );
  return {
    routes: routes.map((route) => packRoute(route, invoices)),
    actions: [
      ...expenses.filter(({ status }) => status !== 'paid').map(unpaidExpense),
      ...papers.map(({ id, name, expired_date }) => ({
        kind: 'missing_document',
        recordPath: `document:${id}`,
        title: name,
        status: `Expired ${expired_date}`,
      })),
      ...(!latest || latest.current_position
        ? []
        : [{ kind: 'stale_gps', title: 'No position was posted', status: 'open' }]),
    ],
    timeline: [...routes].reverse().flatMap(stagesOf),
    finance: moneyOf(expenses, invoices),
    overheadNote: 'Monthly salary is not copied onto this trip.',
  };
}

function packRoute(route: ReturnType<typeof routesWithCosts>[number], invoices: readonly Invoice[]) {
  const count = invoices.filter(({ route_id }) => route_id === route.id).length;
  return {
    id: route.id,
    routeType: route.route_type,
    customerName: route.customer_name,
    origin: route.initial_location,
    destination: route.final_location,
    status: route.status,
    invoiceCount: count,
    invoiced: count > 0,
    expenseCount: route.expense_count,
    expenseTotal: route.total_route_expenses,
  };
}

function unpaidExpense(expense: Expense) {
  return {
    kind: 'unpaid_expense',
    recordPath: `expense:${expense.id}`,
    title: expense.expense_name,
    amount: expense.unpaid_amount,
    status: expense.status,
    note: expense.description,
    quantity: expense.item_number,
    unitPrice: expense.item_price,
    expenseDate: expense.expense_date,
    recordedBy: expense.added_by_name,
    paidAmount: expense.paid_amount,
    remainingAmount: expense.unpaid_amount,
    fundingKind: 'supplier',
    fundingSource: expense.supplier_name,
  };
}

function stagesOf({ id, route_type, border_name, tracking_summary: summary }: Route) {
  const stages = [
    [route_type === 'return' ? 'return' : 'loading', summary.loading_date, 'recorded'],
    ['departure', summary.depature_date, 'recorded'],
    ['border', border_name && summary.border_dates && summary.depature_date, 'estimated'],
    ['arrival', summary.arrive_date, 'recorded'],
    ['unloading', summary.offloading_date, 'estimated'],
  ] as const;
  return stages.flatMap(([kind, at, quality]) =>
    at ? [{ kind, at, quality, routeId: id, ...(kind === 'border' && { borderName: border_name }) }] : [],
  );
}

function moneyOf(expenses: readonly Expense[], invoices: readonly Invoice[]) {
  const invoiced = sumOf(invoices, ({ total_amount }) => total_amount);
  const recordedExpenses = sumOf(expenses, ({ total_amount }) => total_amount);
  return {
    invoiced,
    receipts: sumOf(invoices, ({ paid_amount }) => paid_amount),
    outstanding: sumOf(invoices, ({ unpaid_amount }) => unpaid_amount),
    recordedExpenses,
    paidExpenses: sumOf(expenses, ({ paid_amount }) => paid_amount),
    directProfit: invoiced - recordedExpenses,
    invoicedUsd: sumOf(invoices, ({ total_amount_usd }) => total_amount_usd),
    totalsReady: true,
  };
}

export function financeSummary(records: Records, tripIds: ReadonlySet<string>) {
  const { routes, invoices } = records;
  const routeIds = new Set(routes.filter(({ trip_id }) => tripIds.has(trip_id)).map(({ id }) => id));
  const spent = countedExpenses(records).filter(({ route_id }) => route_id && routeIds.has(route_id));
  const billed = invoices.filter(({ route_id }) => routeIds.has(route_id));
  return {
    ...moneyOf(spent, billed),
    expenseCount: spent.length,
    invoiceCount: billed.length,
    salaryHidden: true,
    allocatedOverhead: null,
    overheadNote: 'Salaries are not part of these figures.',
  };
}
