import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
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
  .post('/personal-expenses', (call) =>
    write(call, call.var.side.records.personalExpenses, (fields, day, before) => ({
      ...before,
      ...fields,
      expense_date: day,
    })),
  )
  .post('/personal-revenues', (call) =>
    write(call, call.var.side.records.personalRevenues, (fields, day, before) => ({
      ...before,
      ...fields,
      revenue_date: day,
    })),
  )
  .put('/personal-expenses/:id', (call) =>
    write(call, call.var.side.records.personalExpenses, (fields, day, before) => ({
      ...before,
      ...fields,
      expense_date: day,
    })),
  )
  .put('/personal-revenues/:id', (call) =>
    write(call, call.var.side.records.personalRevenues, (fields, day, before) => ({
      ...before,
      ...fields,
      revenue_date: day,
    })),
  )
  .delete('/personal-expenses/:id', (call) => strike(call, call.var.side.records.personalExpenses))
  .delete('/personal-revenues/:id', (call) => strike(call, call.var.side.records.personalRevenues));

/** Adds a record, or changes the one that the address names. What an edit leaves out stays as it is. */
async function write<Row extends PersonalRecord>(
  call: Call,
  rows: Row[],
  make: (fields: PersonalRecord, day: string, before?: Row) => Row,
) {
  const { owners } = call.var.side.records;
  const body = await readBody(call);
  const id = call.req.param('id');
  const place = rows.findIndex((row) => row.id === id);
  if (id && place < 0) return refuse(call, 404, 'This record no longer exists.');
  const owner = owners.find((person) => person.id === textField(body, 'owner_id'));
  const amount = Number(textField(body, 'amount'));
  const day = textField(body, 'expense_date') || textField(body, 'revenue_date');
  if (!owner) return refuseFields(call, { owner_id: 'Choose a truck owner.' });
  if (!(amount > 0)) return refuseFields(call, { amount: 'The amount must be greater than 0.' });
  const before = rows[place];
  const given = (field: 'description' | 'supplier_id' | 'account_id') =>
    field in body ? textField(body, field) || null : (before?.[field] ?? null);
  const dollars = Number(textField(body, 'account_book_amount')) || null;
  const fields: PersonalRecord = {
    id: id ?? randomUUID(),
    owner_id: owner.id,
    owner_name: owner.full_name,
    currency: before?.currency ?? 'TZS',
    amount,
    description: given('description'),
    supplier_id: given('supplier_id'),
    account_id: given('account_id'),
    account_book_amount: 'account_book_amount' in body ? dollars : (before?.account_book_amount ?? null),
    client_request_id: before?.client_request_id ?? textField(body, 'client_request_id'),
  };
  const row = make(fields, day, before);
  if (id) rows[place] = row;
  else rows.unshift(row);
  return reply(call, row, 'Saved.');
}

function strike(call: Call, rows: PersonalRecord[]) {
  const place = rows.findIndex(({ id }) => id === call.req.param('id'));
  if (place < 0) return refuse(call, 404, 'This record no longer exists.');
  rows.splice(place, 1);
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
