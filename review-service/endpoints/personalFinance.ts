import { randomUUID } from 'node:crypto';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import { amount, day, idIn, optional, orElse, readFields, recordAt, recordIn, text } from '../fields';
import { datedWithin, pageOf, searched, sumOf } from '../listPages';
import type { PersonalRecord } from '../records/personalFinance';

export const personalFinanceEndpoints = endpoints()
  .get('/personal-expenses', (call) =>
    replyWithPage(call, call.var.side.records.personalExpenses, (row) => row.expense_date),
  )
  .get('/personal-revenues', (call) =>
    replyWithPage(call, call.var.side.records.personalRevenues, (row) => row.revenue_date),
  )
  .get('/personal-expenses/match', (call) => {
    const id = call.req.query('client_request_id');
    const found = call.var.side.records.personalExpenses.find((row) => id && row.client_request_id === id);
    return found ? reply(call, found) : refuse(call, 404, 'No expense was saved with this id.');
  })
  .post('/personal-expenses', saveExpense)
  .post('/personal-revenues', saveRevenue)
  .put('/personal-expenses/:id', saveExpense)
  .put('/personal-revenues/:id', saveRevenue)
  .delete('/personal-expenses/:id', (call) => strike(call, call.var.side.records.personalExpenses))
  .delete('/personal-revenues/:id', (call) => strike(call, call.var.side.records.personalRevenues));

async function saveExpense(call: Call) {
  const { personalExpenses: rows } = call.var.side.records;
  const { expense_date } = await readFields(call, { expense_date: day }, recordBefore(call, rows));
  return save(call, rows, (fields, before) => ({ ...before, ...fields, expense_date }));
}

async function saveRevenue(call: Call) {
  const { personalRevenues: rows } = call.var.side.records;
  const { revenue_date } = await readFields(call, { revenue_date: day }, recordBefore(call, rows));
  return save(call, rows, (fields, before) => ({ ...before, ...fields, revenue_date }));
}

/** The record that the address names; none for a new one. */
function recordBefore<Row extends PersonalRecord>(call: Call, rows: readonly Row[]): Row | undefined {
  return call.req.param('id') ? changeableAt(call, rows) : undefined;
}

/** What has paid a request stays as it is: the money has left. */
function changeableAt<Row extends PersonalRecord>(call: Call, rows: readonly Row[]): Row {
  const row = recordAt(call, rows, 'record');
  if (call.var.side.records.paymentRequests.some(({ id }) => id === row.client_request_id)) {
    throw new Refusal(409, 'This was paid for a request, and can not be changed.');
  }
  return row;
}

/** Adds a record, or changes the one that the address names. What an edit leaves out stays as it is. */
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
  const fields: PersonalRecord = {
    ...sent,
    currency: before?.currency ?? 'TZS',
    id: before?.id ?? randomUUID(),
    owner_id: owner.id,
    owner_name: owner.full_name,
  };
  const row = make(fields, before);
  if (before) rows[rows.indexOf(before)] = row;
  else rows.unshift(row);
  return reply(call, row, 'Saved.');
}

function strike(call: Call, rows: PersonalRecord[]) {
  rows.splice(rows.indexOf(changeableAt(call, rows)), 1);
  return reply(call, null, 'Deleted.');
}

function replyWithPage<Row extends PersonalRecord>(call: Call, all: readonly Row[], dayOf: (row: Row) => string) {
  const { search, owner_id: ownerId, from, to } = call.req.query();
  const rows = datedWithin(searched(all, search), dayOf, from, to).filter(
    (row) => !ownerId || row.owner_id === ownerId,
  );
  const { items, paging } = pageOf(call, rows);
  const totalIn = (currency: PersonalRecord['currency']) =>
    sumOf(rows, (row) => (row.currency === currency ? row.amount : 0));
  const totals = { tzs: totalIn('TZS'), usd: totalIn('USD') };
  return reply(call, { items, paging: { ...paging, truncated: false, totals_scope: 'matching', totals } });
}
