/*
 * Builds the home screen figures: trip and route counts, expiry counts of truck papers, planner
 * reminders and two money summaries. The handlers compute everything from the call's records on
 * each request and change nothing. Both summaries take costs from `resultOf`, which needs a first
 * and a last day, and balances from `balanceOf`; `rangeOf` turns a preset name into such a pair of
 * days. Days are YYYY-MM-DD text, so comparing them as text follows the calendar, and their first
 * eight characters plus `01` give the start of the month.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, reply } from '../call';
import { datedWithin, sumOf } from '../listPages';
import type { BankAccount } from '../records/bankAccounts';
import { countedExpenses } from '../records/expenses';
import type { Invoice } from '../records/invoices';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';
import { unpaidBills } from '../reports/debts';
import { tripsOf } from '../reports/trips';
import { rowsOfVisibleTrucks } from '../rights';

const DAY_MS = 24 * 60 * 60 * 1000;

/** For shilling totals: a dollar invoice also has converted shilling amounts, and those must not be added. */
const isInShillings = ({ invoice_type }: Invoice) => invoice_type === 'tzs';

export const homeScreenEndpoints = endpoints()
  .get('/dashboard/summary', (call) => {
    const { records } = call.var.side;
    const open = records.routes.filter(({ status }) => status === 'open');
    // Counts within the open routes, so the three type counts can't add up to more than
    // `open_routes`.
    const ofType = (type: Route['route_type']) => open.filter(({ route_type }) => route_type === type).length;
    return reply(call, {
      trips: { total_trips: tripsOf(records).length },
      routes: {
        total_routes: records.routes.length,
        open_routes: open.length,
        open_going: ofType('going'),
        open_return: ofType('return'),
        open_service: ofType('service'),
      },
    });
  })
  .get('/dashboard/ceo-summary', (call) => reply(call, ceoSummary(call.var.side.records)))
  .get('/dashboard/ceo-smart', (call) => reply(call, ceoSmart(call)))
  .get('/trucks/documents/expiry-counts', (call) => {
    // Papers of inactive trucks are left out of both counts, even when they have expired.
    const papers = rowsOfVisibleTrucks(call, call.var.side.records.truckDocuments).filter(
      (paper) => paper.truck_is_active,
    );
    const ofStatus = (wanted: string) => papers.filter(({ status }) => status === wanted).length;
    return reply(call, { expiringCount: ofStatus('expiring'), expiredCount: ofStatus('expired') });
  })
  .get('/planner/attention', (call) => {
    const { id } = call.var.account;
    const { tasks, documents } = call.var.side.records.planner;
    const today = businessDay();
    // Tasks without a due date are dropped here. Otherwise an empty date would sort before today
    // and be counted as overdue.
    const own = tasks.list().filter((task) => task.assignedTo === id && task.status !== 'completed' && task.dueDate);
    // Strictly before today: a task due today counts in `tasksDueToday` and not as overdue.
    const late = own.filter(({ dueDate }) => dueDate < today);
    const waiting = documents.filter(({ user_id }) => user_id === id);
    // `paymentReminders` counts the account's unfinished payment tasks whatever their due date,
    // while `appointments` takes only meetings due today. The late tasks feed `overdue`,
    // `urgentTasks` and the notifications, so these three agree.
    return reply(call, {
      ready: true,
      tasksDueToday: own.filter(({ dueDate }) => dueDate === today).length,
      appointments: own.filter(({ taskType, dueDate }) => taskType === 'meeting' && dueDate === today).length,
      paymentReminders: own.filter(({ taskType }) => taskType === 'payment').length,
      overdue: late.length,
      urgentTasks: late.length,
      paymentsDueToday: 0,
      documentsNeedAttention: waiting.length,
      unclassified: waiting.filter(({ classification }) => !classification).length,
      notifications: late.map(({ id: task, title }) => ({ id: `task-${task}`, title: 'Overdue', body: title })),
    });
  });

/**
 * Cash is an account whose `bank_name` is exactly `Cash`; any other name counts as a bank. Calls
 * with `isCash` true and false therefore split the accounts of a currency without overlap.
 * Accounts are counted whatever their status.
 */
function balanceOf(accounts: readonly BankAccount[], currency: string, isCash: boolean): number {
  const wanted = accounts.filter(
    (account) => account.currency === currency && (account.bank_name === 'Cash') === isCash,
  );
  return sumOf(wanted, ({ current_balance }) => current_balance);
}

/**
 * Revenue goes by invoice date, and both kinds of cost go by expense date. An invoice therefore
 * counts when it is billed, whether or not it is paid. With 900 billed, 500 in expenses and 100 in
 * monthly expenses, costs are 600 and profit is 300.
 */
function resultOf(records: Records, from: string, to: string) {
  const { invoices, monthlyExpenses } = records;
  const billed = datedWithin(invoices, ({ invoice_date }) => invoice_date, from, to);
  const spent = datedWithin(countedExpenses(records), ({ expense_date }) => expense_date, from, to);
  const monthly = datedWithin(monthlyExpenses, ({ expense_date }) => expense_date, from, to);
  const revenue = sumOf(billed, ({ total_amount }) => total_amount);
  const costs = sumOf(spent, ({ total_amount }) => total_amount) + sumOf(monthly, ({ amount }) => amount);
  return { revenue, costs, profit: revenue - costs };
}

function ceoSummary(records: Records) {
  const { trucks, routes, invoices, bankAccounts } = records;
  const today = businessDay();
  const day = resultOf(records, today, today);
  // On 2024-05-17 the slice gives `2024-05-`, so the month runs from 2024-05-01 up to today and
  // not to the end of the month.
  const month = resultOf(records, `${today.slice(0, 8)}01`, today);
  // Overpaid invoices have a negative unpaid amount and are left out, so they can't lower the
  // total. The count below includes dollar invoices, but the total adds only shilling ones.
  const unpaid = invoices.filter(({ unpaid_amount }) => unpaid_amount > 0);
  return {
    total_trucks_operational: trucks.filter(({ is_active }) => is_active).length,
    total_trucks: trucks.length,
    total_trucks_fixture: 0,
    open_trips: tripsOf(records).filter(({ status }) => status === 'open').length,
    open_routes: routes.filter(({ status }) => status === 'open').length,
    today_revenue: day.revenue,
    today_profit: day.profit,
    month_revenue: month.revenue,
    month_profit: month.profit,
    month_expenses_total: month.costs,
    unpaid_invoices_count: unpaid.length,
    unpaid_invoices_total: sumOf(unpaid.filter(isInShillings), ({ unpaid_amount }) => unpaid_amount),
    cash_balance: balanceOf(bankAccounts, 'TZS', true),
    bank_balance: balanceOf(bankAccounts, 'TZS', false),
    cash_balance_usd: balanceOf(bankAccounts, 'USD', true) * 100,
    bank_balance_usd: balanceOf(bankAccounts, 'USD', false) * 100,
  };
}

function ceoSmart(call: Call) {
  const { records } = call.var.side;
  const { preset = 'this_month', ...days } = call.req.query();
  // `from` and `to` of the query matter only for the `custom` preset; other presets ignore them.
  const { from, to } = preset === 'custom' ? { from: days.from ?? '', to: days.to ?? '' } : rangeOf(preset);
  const { costs } = resultOf(records, from, to);
  const { bankAccounts, invoices, trucks, routes } = records;
  const billed = datedWithin(invoices, ({ invoice_date }) => invoice_date, from, to);
  // One truck can have several open routes, so the set keeps it from being considered twice. Idle
  // trucks are the active ones with no open route; inactive trucks are never idle.
  const onTheRoad = new Set(routes.filter(({ status }) => status === 'open').map(({ truck_id }) => truck_id));
  const idle = trucks.filter(({ id, is_active }) => is_active && !onTheRoad.has(id)).length;
  // Marks every figure as verified. The expenses figure is spread first and then sets `verified`
  // to false, so that order must stay.
  const money = (id: string, label: string, amount: number, kind: string, openModuleId: ModuleId, currency = 'TZS') => {
    return { id, label, amount, currency, class: kind, verified: true, openModuleId };
  };
  // Only active accounts are listed, whereas `balanceOf` doesn't look at the status. The listed
  // balances can therefore add up to less than a total.
  const accounts = bankAccounts
    .filter(({ status }) => status === 'active')
    .map(({ id, account_name, bank_name, account_number, currency, current_balance }) => {
      const kind = bank_name === 'Cash' ? 'cash' : 'bank';
      // Shows the last four characters only: `0012345678` becomes `…5678`. A missing number is
      // passed on as it is.
      const accountLabel = account_number && `…${account_number.slice(-4)}`;
      return { id, name: account_name, kind, currency, bankName: bank_name, accountLabel, balance: current_balance };
    });
  // The range applies to revenue and expenses. Debts, balances and idle trucks show the present
  // state, whichever preset is asked for.
  return {
    range: { from, to },
    countedAt: new Date().toISOString(),
    figures: [
      money(
        'revenue',
        'Revenue in shillings',
        sumOf(billed.filter(isInShillings), (row) => row.total_amount),
        'revenue',
        'invoices',
      ),
      money(
        'revenue_usd',
        'Revenue in dollars',
        sumOf(billed, (row) => row.total_amount_usd),
        'revenue',
        'invoices',
        'USD',
      ),
      {
        ...money('expenses', 'Expenses', costs, 'expense', 'expenses'),
        verified: false,
        incompleteReason: 'The salaries of this month are not posted yet.',
      },
      money(
        'receivables',
        'Customers owe',
        sumOf(invoices.filter(isInShillings), (row) => row.unpaid_amount),
        'receivable',
        'debtors',
      ),
      money(
        'receivables_usd',
        'Customers owe in dollars',
        sumOf(invoices, (row) => row.unpaid_amount_usd),
        'receivable',
        'debtors',
        'USD',
      ),
      money(
        'liabilities',
        'Owed to suppliers',
        sumOf(unpaidBills(records), (row) => row.unpaid_amount),
        'liability',
        'creditors',
      ),
      money('bank_usd', 'Dollars in banks', balanceOf(bankAccounts, 'USD', false), 'bank', 'banks', 'USD'),
      money('idle_trucks', 'Idle trucks', idle, 'count', 'trucks'),
    ],
    accounts: {
      tzs: accounts.filter(({ currency }) => currency === 'TZS'),
      usd: accounts.filter(({ currency }) => currency === 'USD'),
    },
  };
}

function rangeOf(preset: string) {
  const today = businessDay();
  const monthStart = `${today.slice(0, 8)}01`;
  if (preset === 'today') return { from: today, to: today };
  // Seven days ending today, not a calendar week: on 2024-05-17 it starts on 2024-05-11.
  if (preset === 'this_week') return { from: businessDay(Date.now() - 6 * DAY_MS), to: today };
  if (preset === 'this_month') return { from: monthStart, to: today };
  // Any preset not matched above ends up here and gets last month. Stepping back one day from the
  // first avoids having to know the month's length: 2024-05-01 leads to 2024-04-30, and from there
  // to 2024-04-01.
  const lastMonthEnd = businessDay(Date.parse(monthStart) - DAY_MS);
  return { from: `${lastMonthEnd.slice(0, 8)}01`, to: lastMonthEnd };
}
