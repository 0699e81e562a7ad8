/*
 * Works out the results of an owner's trucks and the balance of the owner's account. Rows of the
 * asked days feed the truck results and cost breakdowns, while rows from the beginning up to the
 * last day feed the statement, so that earlier income and costs reach the opening balance. The
 * closing balance, less unpaid invoices, reserved requests and a loan, becomes the amount the
 * owner can request.
 */
import { addCalendarDays } from '@/core/time/calendarDays';
import { buildOwnerStatement, type OwnerStatementEvent } from '@/records/owners/ownerStatement';

import { datedWithin, groupedBy, sumOf } from '../listPages';
import { reservedAmount } from '../records/ownerRequests';
import type { Person } from '../records/people';
import type { Records } from '../records/records';
import type { Truck } from '../records/trucks';
import { outstandingOf } from '../requestPayments';
import { type AskedDays, rowsOfOwner } from './ownerFinances';

type OwnerRows = ReturnType<typeof rowsOfOwner>;

/** Details for a truck owner's report: each truck, and the owner's account with the company. */
export function ownerAccount(records: Records, owner: Person, days: AskedDays) {
  const { from, to } = days;
  const rows = rowsOfOwner(records, owner, days);
  // Leaves out the first day to get the whole history up to the last day. The opening balance
  // needs it, and rows above holds only the asked days.
  const events = eventsOf(rowsOfOwner(records, owner, { to }));
  // The earlier range ends the day before the first asked day, so an event on that first day isn't
  // also counted in the opening balance. Without a first day nothing is earlier, and the statement
  // itself holds the whole history.
  const earlier = from ? datedWithin(events, ({ date }) => date, '', addCalendarDays(from, -1)) : [];
  // Each event has a credit or a debit, and the missing one counts as 0. Earlier credits of
  // 500,000 and debits of 200,000 open the statement at 300,000.
  const statement = buildOwnerStatement({
    openingBalanceTzs: sumOf(earlier, ({ creditTzs = 0, debitTzs = 0 }) => creditTzs - debitTzs),
    openingBalanceUsd: 0,
    events: datedWithin(events, ({ date }) => date, from),
  });
  const reserved = reservedFor(records, owner);
  // The statement credits an invoice in full on its date, paid or not, so the unpaid part has to
  // come off again. An invoice of 1,000,000 with 400,000 unpaid leaves 600,000. Invoices from
  // before the first asked day count too, as they are part of the opening balance.
  const unpaid = sumOf(rowsOfOwner(records, owner, { to }).invoices, ({ unpaid_amount }) => unpaid_amount);
  // Can be negative. The full available balance shows it as it is, while the amounts for payout
  // stop at 0.
  const available = statement.closingBalanceTzs - unpaid - reserved;
  const loans = loansOn(rows.trucks);
  const trailers = records.trailers.filter(({ owner_id }) => owner_id === owner.id);
  const owed = sumOf(loans, ({ loan_balance }) => loan_balance);
  // With 450,000 owed on loans, an available 1,000,000 leaves 550,000, and an available 400,000
  // leaves 0 rather than -50,000.
  const afterHold = Math.max(0, available - owed);
  const summaries = rows.trucks.map((truck) => truckSummary(truck, rows, loans));
  return {
    trucks: rows.trucks.map((truck) => truckResult(truck, rows)),
    truck_summaries: summaries,
    truck_summaries_grand_total: totalOf(summaries),
    trucks_with_recorded_value: rows.trucks.filter(({ truck_value }) => truck_value !== null).length,
    total_trailers: trailers.length,
    trailers_with_recorded_value: trailers.length,
    total_trailer_value: sumOf(trailers, ({ trailer_value }) => trailer_value),
    expense_breakdown: breakdown(
      rows.expenses.map((row) => ({
        truck: row.truck_registration_number,
        type: row.expense_type_name,
        amount: row.total_amount,
      })),
    ),
    indirect_breakdown: breakdown(
      rows.monthly.map((row) => ({
        truck: row.truck_registration_number,
        type: row.expense_name,
        amount: row.amount,
      })),
    ),
    owner_statement: {
      lines: statement.lines,
      closing_balance_tzs: statement.closingBalanceTzs,
      closing_balance_usd: statement.closingBalanceUsd,
    },
    opening_balance_tzs: statement.openingBalanceTzs,
    closing_balance_tzs: statement.closingBalanceTzs,
    full_available_balance_tzs: available,
    reserved_for_requests: reserved,
    confirmed_payments_in_period: 0,
    employee_loans: loans,
    outstanding_employee_loans_total_tzs: owed,
    available_balance_before_loan_hold: Math.max(0, available),
    available_for_payout_after_loan_hold: afterHold,
    available_to_request: afterHold,
  };
}

/**
 * Money reserved for an owner's open requests. Owners without requests from the app have those entered by the office.
 */
function reservedFor(records: Records, owner: Person): number {
  // One request from the app is enough to leave out the office's payout requests, whatever amount
  // it reserves. The two sources are never added together.
  const own = records.ownerRequests.filter(({ owner_id }) => owner_id === owner.id);
  if (own.length > 0) return sumOf(own, reservedAmount);
  const payouts = records.paymentRequests.filter(
    ({ type, requester }) => type === 'owner_payout' && requester.id === owner.id,
  );
  return sumOf(payouts, (request) => outstandingOf(records, request));
}

/**
 * Brings five kinds of row into the shape of a statement event. Invoices and the owner's personal
 * revenue are credits, and the three kinds of cost are debits. The result is grouped by kind, not
 * sorted by date.
 */
function eventsOf({ invoices, expenses, monthly, earned, spent }: OwnerRows): readonly OwnerStatementEvent[] {
  return [
    ...invoices.map(({ id, invoice_date, invoice_number, total_amount }) => ({
      id,
      date: invoice_date,
      description: `Invoice ${invoice_number}`,
      bucket: 'operating' as const,
      creditTzs: total_amount,
    })),
    ...expenses.map(({ id, expense_date, expense_name, total_amount }) => ({
      id,
      date: expense_date,
      description: expense_name,
      bucket: 'operating' as const,
      debitTzs: total_amount,
    })),
    ...monthly.map(({ id, expense_date, expense_name, amount }) => ({
      id,
      date: expense_date,
      description: expense_name,
      bucket: 'operating' as const,
      debitTzs: amount,
    })),
    ...earned.map(({ id, revenue_date, description, amount }) => ({
      id,
      date: revenue_date,
      description: description ?? '',
      bucket: 'personal' as const,
      creditTzs: amount,
    })),
    ...spent.map(({ id, expense_date, description, expense_name, amount }) => ({
      id,
      date: expense_date,
      description: description ?? expense_name ?? '',
      bucket: 'personal' as const,
      debitTzs: amount,
    })),
  ];
}

function truckResult(truck: Truck, { invoices, expenses, monthly }: OwnerRows) {
  // Fits all three kinds of row because it reads only truck_id. Invoices get theirs from their
  // route in rowsOfOwner.
  const isOfTruck = ({ truck_id }: { readonly truck_id?: string | null }) => truck_id === truck.id;
  const income = sumOf(invoices.filter(isOfTruck), ({ total_amount }) => total_amount);
  const direct = sumOf(expenses.filter(isOfTruck), ({ total_amount }) => total_amount);
  const indirect = sumOf(monthly.filter(isOfTruck), ({ amount }) => amount);
  return {
    ...truck,
    is_on_trip: truck.open_trip_count > 0,
    total_truck_invoice: income,
    total_truck_expenses: direct,
    total_truck_monthly_indirect: indirect,
    total_truck_net_profit: income - direct - indirect,
  };
}

/**
 * Takes its income and costs from truckResult, so that a truck's summary and its full entry show
 * the same figures.
 */
function truckSummary(truck: Truck, rows: OwnerRows, loans: ReturnType<typeof loansOn>) {
  const result = truckResult(truck, rows);
  const { total_truck_expenses: direct, total_truck_monthly_indirect: indirect } = result;
  const ofTruck = rows.invoices.filter(({ truck_id }) => truck_id === truck.id);
  // Loans hold a plate and no truck id, so the registration number links them to the truck.
  const owing = loans.filter(({ plate }) => plate === truck.registration_number);
  return {
    truck_id: truck.id,
    registration_number: truck.registration_number,
    registration_name: truck.registration_name,
    brand_name: truck.brand_name,
    revenue_tzs: result.total_truck_invoice,
    unpaid_invoice_amount_tzs: sumOf(ofTruck, ({ unpaid_amount }) => unpaid_amount),
    direct_expenses_tzs: direct,
    indirect_expenses_tzs: indirect,
    total_expenses_tzs: direct + indirect,
    net_profit_loss_tzs: result.total_truck_net_profit,
    outstanding_employee_loans_tzs: sumOf(owing, ({ loan_balance }) => loan_balance),
  };
}

type TruckSummary = ReturnType<typeof truckSummary>;

function totalOf(summaries: readonly TruckSummary[]) {
  // The fields of a summary are texts and amounts, so Number is needed to satisfy the type. Pass
  // only amount fields, because a registration number would turn the total into NaN.
  const total = (field: keyof TruckSummary) => sumOf(summaries, (summary) => Number(summary[field]));
  return {
    revenue_tzs: total('revenue_tzs'),
    unpaid_invoice_amount_tzs: total('unpaid_invoice_amount_tzs'),
    direct_expenses_tzs: total('direct_expenses_tzs'),
    indirect_expenses_tzs: total('indirect_expenses_tzs'),
    total_expenses_tzs: total('total_expenses_tzs'),
    net_profit_loss_tzs: total('net_profit_loss_tzs'),
    outstanding_employee_loans_tzs: total('outstanding_employee_loans_tzs'),
  };
}

/**
 * The shape that direct and monthly costs share, so that breakdown can group either kind.
 */
interface Cost {
  readonly truck: string | null;
  readonly type: string | null;
  readonly amount: number;
}

/**
 * Groups by truck first and by type within each truck. Fuel costs of 100,000 and 150,000 and a
 * toll of 20,000 on one truck give two rows: fuel with 2 entries and 250,000, and toll with 1
 * entry and 20,000.
 */
function breakdown(costs: readonly Cost[]) {
  return [...groupedBy(costs, ({ truck }) => truck)].flatMap(([truck, ofTruck]) =>
    [...groupedBy(ofTruck, ({ type }) => type)].map(([type, rows]) => ({
      truck,
      type_name: type,
      txn_count: rows.length,
      amount: sumOf(rows, ({ amount }) => amount),
    })),
  );
}

/** An example loan to the driver of the first truck. */
function loansOn(trucks: readonly Truck[]) {
  // If no truck has a driver, there is no loan, and nothing is held back from the payout.
  const truck = trucks.find(({ driver_name }) => driver_name !== null);
  if (!truck) return [];
  // The amounts depend on each other: 600,000 lent less the repayment of 150,000 leaves 450,000.
  // Change them together, since the balance lowers what the owner can request.
  return [
    {
      plate: truck.registration_number,
      registration_name: truck.registration_name,
      employee_name: truck.driver_name,
      employee_role: 'Driver',
      loan_date: '2026-02-10',
      reference: 'LN-0007',
      original_amount: 600_000,
      repaid_amount: 150_000,
      loan_balance: 450_000,
      closed: false,
      repayments: [{ paid_on: '2026-03-31', source_label: 'Payroll', amount: 150_000, reference: 'PR-03' }],
    },
  ];
}
