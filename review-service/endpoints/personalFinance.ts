/*
 * Keeps personal expenses and revenues and moves the money that belongs to the expenses. Both
 * kinds are written through save, which reads the form and then lets the caller's function build
 * the row. For an expense, that function also pays or corrects the payment, so money moves only
 * after the fields have passed. paid_from on the expense remembers the payer and the amount, and
 * later edits and deletions refund from it. changeableAt guards every change and deletion.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import { amount, day, idIn, optional, orElse, readFields, recordAt, recordIn, text } from '../fields';
import type { Currency } from '../funds';
import { datedWithin, pageOf, searched, sumOf } from '../listPages';
import type { BankAccount } from '../records/bankAccounts';
import type { PersonalExpense, PersonalRecord } from '../records/personalFinance';
import type { Records } from '../records/records';
import type { Supplier } from '../records/suppliers';
import { cancelRequestsFor } from '../requestPayments';
import { pay, paymentFields, recordPayment, requestPaymentIfAsked, type SentPayment } from './expensePosting';
import { sourcesOf } from './hrSalaryPayments';

export const personalFinanceEndpoints = endpoints()
  .get('/personal-expenses', (call) =>
    replyWithPage(call, call.var.side.records.personalExpenses, (row) => row.expense_date),
  )
  .get('/personal-revenues', (call) =>
    replyWithPage(call, call.var.side.records.personalRevenues, (row) => row.revenue_date),
  )
  .get('/personal-expenses/match', (call) => {
    const id = call.req.query('client_request_id');
    // Rows saved without a client_request_id hold an empty string, so an empty query value would
    // match them. The id test makes a missing or empty id match nothing.
    const found = call.var.side.records.personalExpenses.find((row) => id && row.client_request_id === id);
    return found ? reply(call, found) : refuse(call, 404, 'No expense was saved with this id.');
  })
  .post('/personal-expenses', saveExpense)
  .post('/personal-revenues', saveRevenue)
  .put('/personal-expenses/:id', saveExpense)
  .put('/personal-revenues/:id', saveRevenue)
  .delete('/personal-expenses/:id', (call) => {
    const { records } = call.var.side;
    // The guard runs before any money moves, so a refused deletion refunds nothing. The refund and
    // the cancelled requests come next, while the expense is still in the list, and strike removes
    // it last.
    const expense = changeableAt(call, records.personalExpenses);
    correctPayment(records, expense, null);
    cancelRequestsFor(records, expense);
    return strike(call, records.personalExpenses);
  })
  .delete('/personal-revenues/:id', (call) => strike(call, call.var.side.records.personalRevenues));

async function saveExpense(call: Call) {
  const { records } = call.var.side;
  const { personalExpenses: rows } = records;
  // The date is read apart from the other fields because its name differs between expenses and
  // revenues, and the form in save is shared by both.
  const { expense_date } = await readFields(call, { expense_date: day }, recordBefore(call, rows));
  const sent = await readFields(call, paymentFields(records));
  return save(call, rows, (fields, before) => {
    const expense = { ...before, ...fields, expense_date };
    // The payment fields of the form count only for a new expense. An edit works from the earlier
    // paid_from and never makes a new payment request.
    const paid_from = before ? correctPayment(records, before, expense) : payNew(call, expense, sent);
    return { ...expense, paid_from };
  });
}

/** The amount that a payment takes from an account or supplier. Dollar accounts pay in dollars. */
function costAt(
  source: Supplier | BankAccount | null,
  { amount: total, account_book_amount: dollars }: PersonalExpense,
): { readonly amount: number; readonly currency: Currency } {
  // Only bank accounts have an account_name, which tells them apart from suppliers. For an expense
  // of 250,000 with an account_book_amount of 100, a dollar account pays 100 USD and any other
  // source pays 250,000 TZS. A dollar account without a book amount also falls back to TZS.
  const isInDollars = source !== null && 'account_name' in source && source.currency === 'USD';
  return isInDollars && dollars ? { amount: dollars, currency: 'USD' } : { amount: total, currency: 'TZS' };
}

/** Records the payment of a new expense or requests it, depending on the form. */
function payNew(call: Call, expense: PersonalExpense, sent: SentPayment): PersonalExpense['paid_from'] {
  const { id, owner_name: payee, description, supplier_id = null } = expense;
  const { funding_source_id: source, payment_amount: part } = sent;
  const expense_name = description ?? 'Personal expense';
  const { amount: total, currency } = costAt(source, expense);
  // For a dollar payment the part is dropped, so recordPayment gets only the dollar total.
  // Otherwise the part goes along with the full TZS amount.
  const payment = { ...sent, expense_name, payment_amount: currency === 'USD' ? null : part };
  const paid = recordPayment(call, payment, total, currency);
  // Asks for the part if one was given, otherwise for the whole expense. The owner's name goes in
  // as the supplier name even if the expense has a supplier.
  requestPaymentIfAsked(
    call,
    sent,
    { id, expense_name, supplier_id, supplier_name: payee },
    { approved_amount: part ?? expense.amount, recipient_kind: 'other' },
  );
  // Stays undefined if there is no source or nothing was paid. correctPayment then has nothing to
  // refund later.
  return source && paid > 0 ? { source_id: source.id, amount: paid } : undefined;
}

/** Refunds the old payment of a changed expense and pays the new amount. For a deleted expense, it only refunds. */
function correctPayment(
  records: Records,
  before: PersonalExpense,
  after: PersonalExpense | null,
): PersonalExpense['paid_from'] {
  const { paid_from } = before;
  const sources = sourcesOf(records);
  const payer = sources.find(({ id }) => id === paid_from?.source_id);
  // Without an earlier payment, or if its payer is no longer among the sources, no money moves and
  // the expense ends up without paid_from.
  if (!paid_from || !payer) return undefined;
  const [date, purpose] = [businessDay(), before.description];
  const earlier = costAt(payer, before);
  // A refund is a payment with a negative amount. It goes back to the original payer in the
  // currency that it was paid in, and is dated today, not on the day of the expense.
  const back = { source: payer, amount: -paid_from.amount, currency: earlier.currency, date, purpose };
  if (!after) {
    pay(records, [back], 'amount');
    return undefined;
  }
  const namedIn = (row: PersonalExpense) => row.supplier_id || row.account_id;
  // The payer changes only if the edit names another supplier or account and that one is found.
  // Otherwise the original payer stays, even if the form names nobody. A supplier counts before an
  // account if both are set.
  const isMoved = namedIn(after) !== namedIn(before);
  const source = (isMoved && sources.find(({ id }) => id === namedIn(after))) || payer;
  // If 100 of 100 was paid, a new total of 150 makes the payment 150. If 40 of 100 was paid, a
  // total of 150 leaves it at 40, and a total of 30 lowers it to 30.
  const { amount: total, currency } = costAt(source, after);
  // A fully paid expense stays fully paid if its total changes. A partly paid one keeps its payment.
  const paid = paid_from.amount === earlier.amount ? total : Math.min(paid_from.amount, total);
  // With the same payer and amount, a refund and an equal payment would only add two entries, so
  // nothing is posted. Otherwise both go to pay in one call, with the refund first.
  if (source === payer && paid === paid_from.amount) return paid_from;
  pay(records, [back, { source, amount: paid, currency, date, purpose }], 'amount');
  return { source_id: source.id, amount: paid };
}

async function saveRevenue(call: Call) {
  const { personalRevenues: rows } = call.var.side.records;
  const { revenue_date } = await readFields(call, { revenue_date: day }, recordBefore(call, rows));
  return save(call, rows, (fields, before) => ({ ...before, ...fields, revenue_date }));
}

/** The record with the path's id. Undefined for a new record. */
function recordBefore<Row extends PersonalRecord>(call: Call, rows: readonly Row[]): Row | undefined {
  return call.req.param('id') ? changeableAt(call, rows) : undefined;
}

/** Refuses changes to a record that paid for a request, because the money has already left. */
function changeableAt<Row extends PersonalRecord>(call: Call, rows: readonly Row[]): Row {
  const row = recordAt(call, rows, 'record');
  const { paymentRequests } = call.var.side.records;
  // Two links count. A row whose client_request_id is a request's id is locked whatever was paid.
  // A request made for this row locks it only once something was paid, so an unpaid one can still
  // be cancelled together with its expense.
  const isPaid = paymentRequests.some(
    ({ id, expense_id, paid_amount }) => id === row.client_request_id || (expense_id === row.id && paid_amount > 0),
  );
  if (isPaid) {
    throw new Refusal(409, "This record paid for a request and can't be changed.");
  }
  return row;
}

/** Creates a record or changes the one with the path's id. Fields that weren't sent don't change. */
async function save<Row extends PersonalRecord>(
  call: Call,
  rows: Row[],
  make: (fields: PersonalRecord, before?: Row) => Row,
) {
  const { owners, suppliers, bankAccounts } = call.var.side.records;
  const before = recordBefore(call, rows);
  const form = {
    owner_id: recordIn(owners),
    amount,
    description: optional(text),
    supplier_id: optional(idIn(suppliers)),
    account_id: optional(idIn(bankAccounts)),
    account_book_amount: optional(amount),
    client_request_id: orElse(text, ''),
  };
  const { owner_id: owner, ...sent } = await readFields(call, form, before);
  // The fixed values come after the form's, so the form can't replace them. An edit keeps its id
  // and currency, and a new record starts in TZS with a fresh id.
  const fields: PersonalRecord = {
    ...sent,
    currency: before?.currency ?? 'TZS',
    id: before?.id ?? randomUUID(),
    owner_id: owner.id,
    owner_name: owner.full_name,
  };
  // The row is made before the list changes, so if a payment throws, the list stays as it was. An
  // edited row keeps its place, and a new one goes to the front.
  const row = make(fields, before);
  if (before) rows[rows.indexOf(before)] = row;
  else rows.unshift(row);
  return reply(call, row, 'Saved.');
}

function strike(call: Call, rows: PersonalRecord[]) {
  // changeableAt throws for a locked record before splice runs. The index is found by identity, so
  // it must return the stored row itself.
  rows.splice(rows.indexOf(changeableAt(call, rows)), 1);
  return reply(call, null, 'Deleted.');
}

function replyWithPage<Row extends PersonalRecord>(call: Call, all: readonly Row[], dayOf: (row: Row) => string) {
  const { search, owner_id: ownerId, from, to } = call.req.query();
  const rows = datedWithin(searched(all, search), dayOf, from, to).filter(
    (row) => !ownerId || row.owner_id === ownerId,
  );
  const { items, paging } = pageOf(call, rows);
  // Totals cover all rows that match the filters, not just the page, which is what totals_scope
  // tells the client. Currencies are never mixed: rows of 1,000 TZS, 20 USD and 500 TZS give 1,500
  // and 20.
  const totalIn = (currency: PersonalRecord['currency']) =>
    sumOf(rows, (row) => (row.currency === currency ? row.amount : 0));
  const totals = { tzs: totalIn('TZS'), usd: totalIn('USD') };
  return reply(call, { items, paging: { ...paging, truncated: false, totals_scope: 'matching', totals } });
}
