/*
 * Links invoices and expenses to routes by route id and adds them up for each trip. The given
 * routes decide what counts, so money on other routes stays out. The money totals in the summary
 * are sums of the finished trip rows and customer lines, so they agree with the lists returned
 * beside them.
 */
import { groupedBy, sumOf } from '../listPages';
import { countedExpenses } from '../records/expenses';
import type { Invoice } from '../records/invoices';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';

/** Income and costs of each trip, and customers who still owe money. */
export function profitLossByRegistration(records: Records, routes: readonly Route[]) {
  const { invoices, trucks } = records;
  // Trips are built only from the routes passed in. If two of a trip's three routes are passed,
  // its row shows two legs and their money.
  const trips = groupedBy(routes, ({ trip_id }) => trip_id);
  const invoicesByRoute = groupedBy(invoices, ({ route_id }) => route_id);
  const expensesByRoute = groupedBy(countedExpenses(records), ({ route_id }) => route_id);

  const rows = [...trips].map(([tripId, legs]) => {
    // The trip's number, truck and start date come from its first leg, so the order of the given
    // routes matters.
    const [first] = legs;
    // A leg can have several invoices or none. Legs billed at 300 and 200 with costs of 350 give a
    // profit of 150.
    const invoiced = legs.flatMap(({ id }) => invoicesByRoute.get(id) ?? []);
    const spent = legs.flatMap(({ id }) => expensesByRoute.get(id) ?? []);
    const earned = sumOf(invoiced, ({ total_amount }) => total_amount);
    const cost = sumOf(spent, ({ total_amount }) => total_amount);
    // One open leg keeps the whole trip open. The dollar total is kept apart and isn't part of the
    // profit.
    return {
      row_kind: 'trip',
      row_title: `Trip ${first?.trip_number}`,
      row_subtitle: `${first?.truck_registration_number} - ${legs.map(({ route_name }) => route_name).join(', ')}`,
      trip_id: tripId,
      trip_number: first?.trip_number,
      trip_status: legs.some(({ status }) => status === 'open') ? 'open' : 'closed',
      trip_created_at: first?.start_date,
      truck_reg_number: first?.truck_registration_number,
      truck_registration_name: first?.registration_name,
      route_count: legs.length,
      invoice_tzs_in_period: earned,
      invoice_usd_in_period: sumOf(invoiced, ({ total_amount_usd }) => total_amount_usd),
      expense_tzs_in_period: cost,
      profit_tzs_in_period: earned - cost,
    };
  });
  // Starts from the routes again and not from the trip rows, because a customer who owes money on
  // several trips must get a single line.
  const customersDue = unpaidByCustomer(routes.flatMap(({ id }) => invoicesByRoute.get(id) ?? []));
  return {
    summary: {
      trip_count: rows.length,
      route_count: routes.length,
      trucks_matching_registration: trucks.length,
      customer_due_lines: customersDue.length,
      invoice_total_tzs: sumOf(rows, (row) => row.invoice_tzs_in_period),
      invoice_total_usd: sumOf(rows, (row) => row.invoice_usd_in_period),
      expense_total_tzs: sumOf(rows, (row) => row.expense_tzs_in_period),
      profit_tzs: sumOf(rows, (row) => row.profit_tzs_in_period),
      unpaid_balance_tzs: sumOf(customersDue, (row) => row.unpaid_balance_tzs),
      unpaid_balance_usd: sumOf(customersDue, (row) => row.unpaid_balance_usd),
    },
    rows,
    customers_due: customersDue,
  };
}

function unpaidByCustomer(invoices: readonly Invoice[]) {
  // Filtering before grouping means that customers with nothing unpaid get no line, and that
  // invoice_count leaves out paid invoices.
  const unpaid = invoices.filter(({ unpaid_amount }) => unpaid_amount > 0);
  return [...groupedBy(unpaid, ({ customer_id }) => customer_id)].map(([id, owed]) => ({
    customer_id: id,
    customer_name: owed[0]?.customer_name,
    invoice_count: owed.length,
    unpaid_balance_tzs: sumOf(owed, ({ unpaid_amount }) => unpaid_amount),
    unpaid_balance_usd: sumOf(owed, ({ unpaid_amount_usd }) => unpaid_amount_usd),
  }));
}
