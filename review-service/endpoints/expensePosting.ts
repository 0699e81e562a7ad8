import { randomUUID } from 'node:crypto';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import { type Call, readBody, refuseFields, reply, textField } from '../call';
import { groupedBy, sumOf } from '../listPages';
import { changeBook } from '../records/bankBook';
import type { Expense } from '../records/expenses';
import type { Records } from '../records/records';

type Body = Readonly<Record<string, unknown>>;

/** Books a cost. Only one whose payment is recorded with it takes money from anywhere. */
export async function postExpense(call: Call) {
  const { records } = call.var.side;
  const body = await readBody(call);
  const type = records.expenseTypes.find(({ id }) => id === textField(body, 'expense_type_id'));
  const supplier = records.suppliers.find(({ id }) => id === textField(body, 'supplier_id'));
  const account = records.bankAccounts.find(({ id }) => id === textField(body, 'account_id'));
  const route = records.routes.find(({ id }) => id === textField(body, 'route_id'));
  const truck = records.trucks.find(({ id }) => id === (route?.truck_id ?? textField(body, 'truck_id')));
  const day = textField(body, 'expense_date') || businessDay();
  const typed = Number(textField(body, 'total_amount') || textField(body, 'amount'));
  const isInDollars = textField(body, 'expense_currency') === 'usd';
  const rate = isInDollars ? Number(textField(body, 'exchange_rate_tzs_per_usd')) : 1;
  if (!(typed > 0)) return refuseFields(call, { total_amount: 'The amount must be greater than 0.' });
  if (!(rate > 0)) return refuseFields(call, { exchange_rate_tzs_per_usd: 'The exchange rate is required.' });
  if (textField(body, 'route_id') && !route) return refuseFields(call, { route_id: 'This route no longer exists.' });
  if (route?.status === 'closed' && route.end_date && day > route.end_date) {
    return refuseFields(call, { route_id: `Route ${route.route_number} was closed on ${route.end_date}.` });
  }
  const isPaid = textField(body, 'payment_intent') === 'record_payment';
  const paid = isPaid ? Number(textField(body, 'payment_amount')) || typed : 0;
  const refusal = isPaid && takeFunds(records, body, paid, isInDollars ? 'USD' : 'TZS');
  if (refusal) return refuseFields(call, { funding_source_id: refusal });

  const total = Math.round(typed * rate);
  const paidAmount = Math.round(paid * rate);
  const expense: Expense = {
    id: randomUUID(),
    expense_name: textField(body, 'expense_name') || type?.type_name || 'Expense',
    expense_type_id: type?.id ?? null,
    expense_type_name: type?.type_name ?? null,
    expense_date: day,
    item_number: Number(textField(body, 'item_number')) || 1,
    item_price: Math.round((Number(textField(body, 'item_price')) || typed) * rate),
    total_amount: total,
    ...(isInDollars && { expense_currency: 'usd', total_amount_usd: typed, exchange_rate_tzs_per_usd: rate }),
    paid_amount: paidAmount,
    unpaid_amount: total - paidAmount,
    status: paidAmount === 0 ? 'unpaid' : paidAmount < total ? 'partial' : 'paid',
    description: textField(body, 'description') || null,
    supplier_id: supplier?.id ?? null,
    supplier_name: supplier?.supplier_name ?? null,
    account_id: account?.id ?? null,
    account_name: account?.account_name ?? null,
    route_id: route?.id ?? null,
    trip_id: route?.trip_id ?? null,
    truck_id: truck?.id ?? null,
    truck_registration_number: truck?.registration_number ?? null,
    added_by_name: `${call.var.account.first_name} ${call.var.account.last_name}`,
    added_by_role_name: call.var.account.role_name,
    is_qa: false,
    created_at: new Date().toISOString(),
  };
  records.expenses.unshift(expense);
  return reply(call, expense, 'Expense saved.');
}

/** Takes the money from where the user said, or says why it can't. */
export function takeFunds(records: Records, body: Body, amount: number, currency: 'TZS' | 'USD'): string | null {
  const sourceId = textField(body, 'funding_source_id');
  const supplier = records.suppliers.find(({ id }) => id === sourceId);
  const account = records.bankAccounts.find(({ id }) => id === sourceId);
  const short = (name: string, available: number) =>
    `${name} has ${formatMoneyWhole(available, currency)} available; this payment needs ${formatMoneyWhole(amount, currency)}.`;
  if (supplier) {
    const available = (currency === 'USD' ? supplier.available_amount_usd : supplier.available_amount) ?? 0;
    if (available < amount && !supplier.allow_negative_expense_payments) {
      return short(supplier.supplier_name, available);
    }
    if (currency === 'USD') supplier.available_amount_usd = available - amount;
    else supplier.available_amount -= amount;
    return null;
  }
  if (!account) return 'Choose where the money comes from.';
  if (account.currency !== currency)
    return `${account.account_name} is ${account.currency}; this expense is ${currency}.`;
  if (account.current_balance < amount) return short(account.account_name, account.current_balance);
  const id = randomUUID();
  changeBook(records, (lines) =>
    lines.push({
      id,
      reference: id,
      account_id: account.id,
      date: textField(body, 'payment_date') || businessDay(),
      created_at: new Date().toISOString(),
      direction: 'debit',
      amount,
      running_balance: 0,
      posted: true,
      status: 'completed',
      category: 'expense',
      recipient: '',
      description: textField(body, 'description') || null,
      supplier_id: null,
      links: { route_id: textField(body, 'route_id') },
    }),
  );
  return null;
}

interface Owed {
  readonly supplier_id: string | null;
  readonly account_id?: string | null;
  readonly unpaid_amount: number;
}

/** Pays expenses out of what their suppliers hold, or says why it can't: then nobody's funds are touched. */
export function payFromFunds(records: Records, expenses: readonly Owed[]): string | null {
  const before = records.suppliers.map((supplier) => ({ supplier, available: supplier.available_amount }));
  for (const [id, owed] of groupedBy(expenses, ({ supplier_id, account_id }) => supplier_id ?? account_id)) {
    const sum = sumOf(owed, ({ unpaid_amount }) => unpaid_amount);
    const refusal = takeFunds(records, { funding_source_id: id }, sum, 'TZS');
    if (!refusal) continue;
    for (const { supplier, available } of before) supplier.available_amount = available;
    return refusal;
  }
  for (const { supplier, available } of before) supplier.used_amount += available - supplier.available_amount;
  return null;
}
