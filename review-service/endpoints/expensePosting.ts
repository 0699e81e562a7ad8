/*
 * Books new costs and moves the money that pays for them. postExpense reads the form, lets
 * recordPayment take the money, credits an invoice if asked, converts to shillings and then books
 * the cost with its payment or payment request. Every payment here ends in pay, which checks
 * account balances, spends supplier funds and writes lines to the bank book. payFromFunds is the
 * way in for expenses that already exist, whose source is found from the expense itself.
 */
import { randomUUID } from 'node:crypto';

import { roundToCents } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { computeInvoiceCreditProjection, type InvoiceCreditInput } from '@/records/invoices/invoiceCredit';

import { type Call, Refusal, reply } from '../call';
import {
  amount,
  day,
  type Field,
  flag,
  oneOf,
  optional,
  readFields,
  record,
  recordIn,
  text,
  unchanged,
  type Values,
  wrongField,
} from '../fields';
import { type Currency, requireFunds, spendFunds } from '../funds';
import { sumOf } from '../listPages';
import type { BankAccount } from '../records/bankAccounts';
import { changeBook } from '../records/bankBook';
import { bookExpensePayment } from '../records/expensePayments';
import type { Invoice } from '../records/invoices';
import type { PaymentRequest } from '../records/paymentRequests';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';
import type { Supplier } from '../records/suppliers';
import { type RequestedExpense, requestPayment } from '../requestPayments';
import { recordsPayments } from '../rights';
import { bookCost } from './costBooking';

/** Books a cost, on the route in the path if there is one. Money only moves if the form also records a payment. */
export async function postExpense(call: Call, routeOfAddress?: Route) {
  const { records } = call.var.side;
  const sent = await readFields(call, {
    expense_type_id: optional(recordIn(records.expenseTypes)),
    expense_date: optional(day),
    expense_currency: optional(oneOf('tzs', 'usd')),
    exchange_rate_tzs_per_usd: optional(amount),
    item_number: optional(amount),
    item_price: optional(amount),
    total_amount: amount,
    description: optional(text),
    supplier_id: optional(recordIn(records.suppliers)),
    account_id: optional(recordIn(records.bankAccounts)),
    route_id: optional(recordIn(records.routes)),
    truck_id: optional(recordIn(records.trucks)),
    invoice_id: optional(recordIn(records.invoices)),
    invoice_payment_from_customer: unchanged(flag),
    ...paymentFields(records),
  });
  const { expense_type_id: type, supplier_id: supplier, account_id: account, total_amount } = sent;
  // The route from the path wins over one sent in the form.
  const route = routeOfAddress ?? sent.route_id;
  // The route decides the truck. A truck from the form counts only if there is no route or the
  // route's truck isn't found.
  const truck = records.trucks.find(({ id }) => id === route?.truck_id) ?? sent.truck_id;
  const spentOn = sent.expense_date ?? businessDay();
  const isInDollars = sent.expense_currency === 'usd';
  // Shillings use a rate of 1, so the conversions below work for both currencies. A dollar cost
  // without a rate stops at the next line.
  const rate = isInDollars ? sent.exchange_rate_tzs_per_usd : 1;
  if (!rate) throw wrongField('exchange_rate_tzs_per_usd', 'The exchange rate is required.');
  // A cost dated on the closing day itself is still accepted. A closed route without an end date
  // isn't checked.
  if (route?.status === 'closed' && route.end_date && spentOn > route.end_date) {
    throw wrongField('route_id', `Route ${route.route_number} was closed on ${route.end_date}.`);
  }
  // Works in the currency of the form, before conversion, so a dollar cost needs an account held
  // in dollars. It comes before bookCost: if the funds don't suffice, it throws and no expense is
  // created.
  const paid = recordPayment(call, sent, total_amount, isInDollars ? 'USD' : 'TZS', route?.id);
  // Takes both the flag and an invoice; an invoice alone changes nothing on it. The total is
  // passed unconverted, together with its currency and rate.
  if (sent.invoice_payment_from_customer && sent.invoice_id) {
    creditInvoice(records, sent.invoice_id, {
      expenseTotal: total_amount,
      expenseCurrency: isInDollars ? 'usd' : 'tzs',
      exchangeRateTzsPerUsd: sent.exchange_rate_tzs_per_usd,
    });
  }

  // The books are kept in shillings: 10.50 dollars at a rate of 2,500 become 26,250. The dollar
  // total and the rate are stored beside it, for dollar costs only.
  const total = roundToCents(total_amount * rate);
  const facts = {
    expense_name: sent.expense_name ?? type?.type_name ?? 'Expense',
    expense_date: spentOn,
    item_number: sent.item_number ?? 1,
    item_price: roundToCents((sent.item_price ?? total_amount) * rate),
    total_amount: total,
    ...(isInDollars && {
      expense_currency: 'usd' as const,
      total_amount_usd: total_amount,
      exchange_rate_tzs_per_usd: rate,
    }),
    description: sent.description,
  };
  const expense = bookCost(call, facts, { type, supplier, account, route, truck });
  // The payment request is in shillings too, for the amount entered or else the whole cost.
  const approved_amount = roundToCents((sent.payment_amount ?? total_amount) * rate);
  requestPaymentIfAsked(call, sent, expense, { approved_amount });
  // recordPayment returns 0 when the form records no payment, so there is nothing to book against
  // the expense.
  if (paid === 0) return reply(call, expense, 'Expense saved.');
  const payment_date = sent.payment_date ?? businessDay();
  // The paid amount is still in the currency of the form and is converted with the same rate and
  // rounding as the total, so a full payment matches it exactly.
  const payment = { amount_paid: roundToCents(paid * rate), payment_date, description: null };
  return reply(call, bookExpensePayment(records, expense, payment), 'Expense saved.');
}

/** Lowers what the customer owes on the invoice, because the customer has paid this cost. */
function creditInvoice(
  { invoices }: Records,
  invoice: Invoice,
  expense: Pick<InvoiceCreditInput, 'expenseTotal' | 'expenseCurrency' | 'exchangeRateTzsPerUsd'>,
): void {
  const credit = computeInvoiceCreditProjection({
    ...expense,
    invoiceCurrency: invoice.invoice_type,
    invoiceUnpaid: { tzs: invoice.unpaid_amount, usd: invoice.unpaid_amount_usd },
  });
  // Without a projection the function stops here, before the invoice is touched.
  if (!credit) throw wrongField('invoice_id', "This cost can't be deducted from the invoice.");
  const { creditTzs, creditUsd, after } = credit;
  // Shillings and dollars are tracked side by side, and the invoice counts as paid only when
  // nothing is left in either: 0 shillings and 20 dollars leave it open.
  invoices[invoices.indexOf(invoice)] = {
    ...invoice,
    paid_amount: invoice.paid_amount + creditTzs,
    paid_amount_usd: invoice.paid_amount_usd + creditUsd,
    unpaid_amount: after.tzs,
    unpaid_amount_usd: after.usd,
    status: after.tzs + after.usd > 0 ? 'open' : 'paid',
  };
}

export function paymentFields({ suppliers, bankAccounts }: Records) {
  // One field accepts the id of a supplier or of a bank account. pay later tells them apart by the
  // name property each one has.
  const source: Field<Supplier | BankAccount> = recordIn([...suppliers, ...bankAccounts]);
  return {
    expense_name: optional(text),
    payment_intent: optional(oneOf('unpaid', 'record_payment', 'request_payment')),
    payment_amount: optional(amount),
    payment_date: optional(day),
    funding_source_id: optional(source),
    destination: optional(record({ institution_code: text, account: text, recipient_kind: optional(text) })),
  };
}

/**
 * Derived from the fields, so a field added to paymentFields reaches the functions below without a
 * second declaration.
 */
export type SentPayment = Values<ReturnType<typeof paymentFields>>;

/** Creates a payment request for a new cost if the form asks for one. */
export function requestPaymentIfAsked(
  call: Call,
  { payment_intent, destination: to }: SentPayment,
  expense: RequestedExpense,
  asked: Pick<PaymentRequest, 'approved_amount'> & Partial<PaymentRequest>,
): void {
  if (payment_intent !== 'request_payment') return;
  // The caller's values are spread last and so override the destination and recipient kind taken
  // from the form.
  requestPayment(call, expense, {
    destination: to && { code: to.institution_code, account: to.account },
    recipient_kind: to?.recipient_kind,
    ...asked,
  });
}

/** Pays for a new cost if the form records a payment. Returns the paid amount. */
export function recordPayment(
  call: Call,
  sent: SentPayment,
  total: number,
  currency: Currency = 'TZS',
  routeId?: string,
): number {
  const { funding_source_id: source } = sent;
  const paid = sent.payment_amount ?? total;
  // Checked before the intent, so a payment request for more than the cost is refused as well.
  // Total and payment must be in the same currency.
  if (paid > total) throw wrongField('payment_amount', 'The payment is more than the expense.');
  // The role and the source matter only for a payment made now. A cost saved as unpaid, or with a
  // payment request, needs neither.
  if (sent.payment_intent !== 'record_payment') return 0;
  if (!recordsPayments(call)) throw new Refusal(403, "Your role can't record payments. Save the cost as unpaid.");
  if (!source) throw wrongField('funding_source_id', 'Choose where the money comes from.');
  const date = sent.payment_date ?? businessDay();
  const payment = { source, amount: paid, currency, routeId, date, purpose: sent.expense_name };
  pay(call.var.side.records, [payment], 'funding_source_id');
  return paid;
}

/**
 * The source decides how the payment is booked: an account gets a line in the bank book, a
 * supplier goes through spendFunds. Without a currency, an account payment counts as shillings.
 */
interface Payment {
  readonly source: Supplier | BankAccount;
  readonly amount: number;
  readonly date: string;
  readonly currency?: Currency;
  readonly routeId?: string;
  readonly purpose?: string | null;
}

/**
 * If one account or supplier has too little money, nothing is paid. Negative amounts are refunds. Payments by suppliers
 * must all be in the same currency.
 */
export function pay(records: Records, payments: readonly Payment[], field: string): void {
  // Splits off the payments made from bank accounts and keeps the source under a name typed as an
  // account.
  const ofAccounts = payments.flatMap((payment) => {
    const { source } = payment;
    return 'account_name' in source ? [{ ...payment, account: source }] : [];
  });
  for (const { account, currency = 'TZS' } of ofAccounts) {
    const { account_name, current_balance } = account;
    // Nothing is converted here; the account must hold the currency of the payment.
    if (account.currency !== currency) {
      throw wrongField(field, `${account_name} is ${account.currency}; this expense is ${currency}.`);
    }
    // The balance is checked against the sum for the account, not against single payments: two
    // payments of 60 from a balance of 100 must fail, though each would pass alone. Refunds are
    // negative and lower the sum.
    const own = ofAccounts.filter((payment) => payment.account === account);
    const needed = sumOf(own, (payment) => payment.amount);
    requireFunds(account_name, current_balance, needed, { currency, field });
  }
  const ofSuppliers = payments.flatMap(({ source, date, purpose, ...payment }) =>
    'supplier_name' in source
      ? [{ supplier_id: source.id, date, purpose: purpose ?? 'Expense', amount: payment.amount }]
      : [],
  );
  // spendFunds takes one currency for the whole list, and it is read from the first supplier
  // payment. This is why supplier payments can't mix currencies.
  const ofSupplier = payments.find(({ source }) => 'supplier_name' in source);
  // Comes before the bank book is written, so that a supplier with too little money leaves the
  // accounts untouched.
  spendFunds(records, ofSuppliers, { currency: ofSupplier?.currency, field });
  changeBook(records, (lines) => {
    for (const { account, amount: paid, date, routeId = null } of ofAccounts) {
      const id = randomUUID();
      // The amount in a line is never negative; the direction carries the sign. A payment of 40
      // becomes a debit of 40, and a refund of -40 a credit of 40.
      lines.push({
        id,
        reference: id,
        account_id: account.id,
        date,
        created_at: new Date().toISOString(),
        direction: paid < 0 ? 'credit' : 'debit',
        amount: Math.abs(paid),
        running_balance: 0,
        posted: true,
        status: 'completed',
        category: 'expense',
        recipient: '',
        description: null,
        supplier_id: null,
        links: { route_id: routeId },
      });
    }
  });
}

/**
 * The few fields needed to find the source and name the purpose, so different kinds of costs can
 * be paid the same way, including those without an account.
 */
interface Owed {
  readonly expense_name: string;
  readonly supplier_id: string | null;
  readonly account_id?: string | null;
}

/** Pays expenses from their suppliers' funds. An expense without a supplier is paid from its account. */
export function payFromFunds(
  records: Records,
  payments: readonly { readonly expense: Owed; readonly amount: number }[],
  date: string,
  field: string,
): void {
  const sources = [...records.suppliers, ...records.bankAccounts];
  const sourced = payments.map(({ expense: { expense_name: purpose, supplier_id, account_id }, amount: owed }) => {
    // The supplier comes first if both are set. If its id isn't found, the account isn't tried
    // instead, and the next line throws.
    const source = sources.find(({ id }) => id === (supplier_id || account_id));
    if (!source) throw wrongField(field, 'This expense has neither a supplier nor an account to pay it.');
    return { source, amount: owed, date, purpose };
  });
  // Reached only when each expense has a source, so one without any stops the whole list before
  // money moves. No currency is passed, so an account held in anything but shillings is refused.
  pay(records, sourced, field);
}
