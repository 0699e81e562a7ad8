/*
 * Merges two kinds of expense record into one list, filters it and sums it up. Both kinds are
 * first given the same field names, so the date, truck and scope filters and the sorting treat
 * them alike. The summary is worked out from the filtered list, so its counts and amount match the
 * rows returned.
 */
import { datedWithin, sumOf } from '../listPages';
import { countedExpenses } from '../records/expenses';
import type { Records } from '../records/records';

/** Direct costs on routes and indirect ones such as monthly costs, newest first. */
export function operatingExpenses(records: Records, asked: Readonly<Record<string, string>>) {
  const { from, to, scope = 'both', truck_ids: truckIds, date_basis: basis } = asked;
  // An expense without a route counts as indirect, although it comes from the same records as the
  // direct ones.
  const onRoutes = countedExpenses(records).map((expense) => ({
    ...expense,
    scope: expense.route_id ? 'direct' : 'indirect',
  }));
  const monthly = records.monthlyExpenses.map((expense) => ({
    ...expense,
    scope: 'indirect',
    expense_type_name: expense.expense_name,
    total_amount: expense.amount,
  }));
  // truck_ids is a list with commas: "t1,t2" keeps the costs of those two trucks. Once it is
  // given, costs without a truck drop out.
  const expenses = datedWithin([...onRoutes, ...monthly], ({ expense_date }) => expense_date, from, to)
    .filter(({ truck_id }) => !truckIds || (truck_id && truckIds.split(',').includes(truck_id)))
    .filter((expense) => scope === 'both' || expense.scope === scope)
    .toSorted((a, b) => b.expense_date.localeCompare(a.expense_date));
  const direct = expenses.filter((expense) => expense.scope === 'direct').length;
  return {
    summary: {
      count: expenses.length,
      directCount: direct,
      indirectCount: expenses.length - direct,
      amount: { tzs: sumOf(expenses, ({ total_amount }) => total_amount), usd: 0, unknown: 0 },
      dateBasisLabel: basis === 'paid' ? 'Payment date' : 'Incurred date',
    },
    rows: expenses.map((expense) => ({
      id: expense.id,
      incurredOn: expense.expense_date,
      scope: expense.scope,
      truckNumber: expense.truck_registration_number,
      expenseType: expense.expense_type_name,
      currency: 'TZS',
      amount: expense.total_amount,
      paymentStatus: expense.status,
    })),
  };
}
