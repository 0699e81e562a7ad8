/*
 * Collects an owner's income and costs and sums them into the totals of a report. Routes are found
 * through the owner's trucks, invoices through those routes and truck costs through the truck ids,
 * while personal income and costs belong to the owner directly. The period applies to each kind of
 * row by its own date. Listing owners by status is separate and uses only owners and trucks.
 */
import { datedWithin, sumOf } from '../listPages';
import { countedExpenses } from '../records/expenses';
import type { Person } from '../records/people';
import type { Records } from '../records/records';

export interface AskedDays {
  readonly from?: string;
  readonly to?: string;
}

/** All income and costs of an owner and their trucks in a period. */
export function rowsOfOwner(records: Records, owner: Person, { from, to }: AskedDays) {
  const trucks = records.trucks.filter(({ owner_id }) => owner_id === owner.id);
  // The type allows null so that costs without a truck can be looked up. Null is never in the set,
  // so such costs go to no owner.
  const truckIds = new Set<string | null>(trucks.map(({ id }) => id));
  // A map rather than a set of ids, because the invoices below take their truck from the route.
  const routes = new Map(
    records.routes.filter(({ truck_id }) => truckIds.has(truck_id)).map((route) => [route.id, route]),
  );
  const within = <Row>(rows: readonly Row[], dayOf: (row: Row) => string) => datedWithin(rows, dayOf, from, to);
  // Personal entries in other currencies are left out, since the sums add up amounts without
  // converting them.
  const ofOwner = ({ owner_id, currency }: { readonly owner_id: string; readonly currency: string }) =>
    owner_id === owner.id && currency === 'TZS';
  const invoices = within(
    records.invoices.filter(({ route_id }) => routes.has(route_id)),
    ({ invoice_date }) => invoice_date,
  );
  return {
    trucks,
    invoices: invoices.map((invoice) => {
      const route = routes.get(invoice.route_id);
      return { ...invoice, truck_id: route?.truck_id, truck_reg_number: route?.truck_registration_number };
    }),
    expenses: within(
      countedExpenses(records).filter(({ truck_id }) => truckIds.has(truck_id)),
      ({ expense_date }) => expense_date,
    ),
    monthly: within(
      records.monthlyExpenses.filter(({ truck_id }) => truckIds.has(truck_id)),
      ({ expense_date }) => expense_date,
    ),
    earned: within(records.personalRevenues.filter(ofOwner), ({ revenue_date }) => revenue_date),
    spent: within(records.personalExpenses.filter(ofOwner), ({ expense_date }) => expense_date),
  };
}

/** The totals of an owner's report, and who owes whom. */
export function ownerFinances(records: Records, owner: Person, days: AskedDays) {
  const { trucks, invoices, expenses, monthly, earned, spent } = rowsOfOwner(records, owner, days);
  const income = sumOf(invoices, ({ total_amount }) => total_amount);
  const direct = sumOf(expenses, ({ total_amount }) => total_amount);
  const indirect = sumOf(monthly, ({ amount }) => amount);
  const personalRevenue = sumOf(earned, ({ amount }) => amount);
  const personalExpenses = sumOf(spent, ({ amount }) => amount);
  const unpaid = invoices.filter(({ unpaid_amount }) => unpaid_amount > 0);
  const outstanding = sumOf(unpaid, ({ unpaid_amount }) => unpaid_amount);
  // The position as if all invoices were paid. Income of 1,000, costs of 600, personal revenue of
  // 50 and personal expenses of 150 give 300. With 400 still unpaid, the current position is -100.
  const whenPaid = income - direct - indirect + personalRevenue - personalExpenses;
  return {
    owner,
    status: owner.status ?? 'active',
    status_reason: owner.status_reason ?? '',
    report_period_from: days.from ?? null,
    report_period_to: days.to ?? null,
    total_trucks: trucks.length,
    total_trucks_value: sumOf(trucks, ({ truck_value }) => truck_value ?? 0),
    income,
    direct_expenses: direct,
    indirect_expenses: indirect,
    net_profit: income - direct - indirect,
    personal_revenue: personalRevenue,
    personal_expenses: personalExpenses,
    unpaid_invoices_amount: outstanding,
    owner_unpaid_invoices: unpaid,
    owner_position_when_paid: whenPaid,
    current_owner_position: whenPaid - outstanding,
  };
}

/** Without a status set by hand, owners are active if they have a truck. */
export function ownersWithStatus({ owners, trucks }: Records, status: string | undefined): readonly Person[] {
  // Any other status, or none, turns the filter off and returns all owners.
  if (status !== 'active' && status !== 'inactive') return owners;
  const withTruck = new Set(trucks.map(({ owner_id }) => owner_id));
  // An owner set to inactive by hand stays inactive even with a truck.
  return owners.filter((owner) => (owner.status ?? (withTruck.has(owner.id) ? 'active' : 'inactive')) === status);
}
