import { readAwaitingPayment } from '@/assistant/answers/records/costs-invoices/payRequests';
import { loadPlan } from '@/assistant/answers/records/hr/staffRows';
import { unlessRefused } from '@/assistant/imports/unlessRefused';
import { fieldText } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { fetchPersonalFinanceListPaged } from '@/core/server-calls/pagedLists';
import { addCalendarDays } from '@/core/time/calendarDays';
import { fetchMonthlyBills } from '@/records/payroll/monthlyBillList';
import { type HrMonthlyExpenseRow, monthlyBillsToPay } from '@/records/payroll/monthlyBills';
import { fetchObligations, obligationToPay, type PayrollObligation } from '@/records/payroll/obligations';
import type { Due } from './dues';
import { MOST_DAYS_APART } from './paymentsInBooks';

/** The months of some days, and the ones before them: bills are paid late. */
function monthsAround(days: readonly string[]): readonly string[] {
  const around = days.filter(Boolean).flatMap((day) => [day, addCalendarDays(`${day.slice(0, 7)}-01`, -1)]);
  return [...new Set(around.map((day) => day.slice(0, 7)))];
}

function monthlyDue(bill: HrMonthlyExpenseRow): Due | readonly Due[] {
  const { id, name, month, amount, paid, outstanding, history, isPayable } = bill;
  const due = { id, name, title: `bili ya ${name}`, since: month };
  if (paid >= amount) return { ...due, amount, paidOn: history.at(-1)?.paidOn ?? month };
  const [toPay] = monthlyBillsToPay([bill], new Set([id]));
  return isPayable && toPay ? { ...due, amount: outstanding, toPay } : [];
}

function obligationDue(row: PayrollObligation): Due {
  const { id, beneficiary, classification, expenseDate, amount, outstanding, isPaid } = row;
  const due = { id, name: classification, payee: beneficiary, since: expenseDate.slice(0, 10) };
  const title = `${classification} ya ${beneficiary}`;
  return isPaid
    ? { ...due, title, amount, paidOn: due.since }
    : { ...due, title, amount: outstanding, toPay: obligationToPay(row) };
}

/** What the books have as spent for owners: a list that names it again tells nothing new. */
async function ownersCosts(token: string, days: readonly string[]): Promise<readonly Due[]> {
  const sorted = days.filter(Boolean).toSorted();
  const [from, to] = [addCalendarDays(sorted[0] ?? '', -MOST_DAYS_APART), addCalendarDays(sorted.at(-1) ?? '', 1)];
  const { rows } = await fetchPersonalFinanceListPaged(token, { kind: 'expenses', from, to });
  return rows.flatMap((row) => {
    const [id, payee, since] = [row.id, row.owner_name, row.expense_date].map(fieldText);
    const name = fieldText(row.expense_name) || fieldText(row.description);
    const day = since?.slice(0, 10) ?? '';
    if (!id || !payee || fieldText(row.currency) === 'USD') return [];
    return {
      id,
      payee,
      name,
      since: day,
      paidOn: day,
      title: `${name} ya ${payee}`,
      amount: readableAmount(row.amount),
    };
  });
}

/** What is paid by hand, or was, around some days: the office's bills, and what was spent for owners. Whoever may not see them books without. */
export async function billsAround(token: string, days: readonly string[]): Promise<readonly Due[]> {
  const months = monthsAround(days);
  const monthly = months.map((month) => fetchMonthlyBills(token, month).then(({ rows }) => rows.flatMap(monthlyDue)));
  const obligations = months.length > 0 ? fetchObligations(token).then((rows) => rows.map(obligationDue)) : [];
  const owners = months.length > 0 ? ownersCosts(token, days) : [];
  const lists = [...monthly, owners, obligations].map((list) => unlessRefused(Promise.resolve(list), []));
  return (await Promise.all(lists)).flat();
}

/** What the payroll of a month still owes: to each, and to all of one installment, whom a bank pays at once. */
async function salariesOwed(token: string, month: string): Promise<readonly Due[]> {
  const owed = (await loadPlan(token, month)).flatMap(({ employeeId, employeeName, installments }) =>
    installments.map(({ label, dueOn, remaining }) => ({
      ...{ id: `${employeeId} ${dueOn}`, payee: employeeName, amount: remaining ?? 0 },
      at: [dueOn, `${dueOn} ${label}`],
    })),
  );
  const ofAll = [...new Set(owed.flatMap(({ at }) => at))].map((id) => ({
    ...{ id, payee: '' },
    amount: owed.reduce((sum, { at, amount }) => (at.includes(id) ? sum + amount : sum), 0),
  }));
  const salary = { name: 'Mshahara', title: 'mshahara', since: month, list: `mishahara ya ${month}` };
  return [...owed, ...ofAll].flatMap(({ id, payee, amount }) => (amount > 0 ? { ...salary, id, payee, amount } : []));
}

/** What was approved, and is paid from the list of requests. */
async function requestsOwed(token: string): Promise<readonly Due[]> {
  return (await readAwaitingPayment(token)).flatMap((row) => {
    const [id = '', payee = '', name = ''] = [row.display_reference, row.payee, row.purpose].map(fieldText);
    const isOpen = id && payee && row.current_status === 'approved' && fieldText(row.currency) !== 'USD';
    const since = fieldText(row.created_at).slice(0, 10);
    const amount = readableAmount(row.outstanding_amount);
    return isOpen ? { id, name, payee, since, amount, title: `ombi ${id}`, list: `ombi ${id} (${payee})` } : [];
  });
}

/** All that a payment of some days may settle, also what is paid elsewhere. */
export async function duesAround(token: string, days: readonly string[]): Promise<readonly Due[]> {
  const elsewhere = [...monthsAround(days).map((month) => salariesOwed(token, month)), requestsOwed(token)];
  const lists = [billsAround(token, days), ...elsewhere];
  return (await Promise.all(lists.map((list) => list.catch(() => [])))).flat();
}
