import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { datedWithin, pageOf, searched, sumOf } from '../listPages';
import type { BalanceTransfer } from '../records/balanceTransfers';
import { fund } from './cashMovements';

/** Money moved from one supplier's balance to another's. Old and new clients use either path. */
export const balanceTransferEndpoints = endpoints();

for (const path of ['/balance-transfers', '/balance-transfer']) {
  balanceTransferEndpoints
    .get(path, (call) => {
      const { q, from_supplier_id: fromId, to_supplier_id: toId, from_date: from, to_date: to } = call.req.query();
      const rows = datedWithin(
        searched(call.var.side.records.balanceTransfers, q),
        ({ date }) => date,
        from,
        to,
      ).filter((row) => (!fromId || row.from_supplier_id === fromId) && (!toId || row.to_supplier_id === toId));
      const { items, paging } = pageOf(call, rows);
      const totals = { count: rows.length, amount: sumOf(rows, ({ amount }) => amount) };
      return reply(call, { items, paging: { ...paging, totals } });
    })
    .get(`${path}/match`, (call) => {
      const { from_supplier_id: fromId, to_supplier_id: toId, amount, date } = call.req.query();
      const match = call.var.side.records.balanceTransfers.find(
        (row) =>
          row.from_supplier_id === fromId &&
          row.to_supplier_id === toId &&
          row.amount === Number(amount) &&
          row.date === date,
      );
      return match ? reply(call, match) : refuse(call, 404, 'There is no such transfer.');
    })
    .get(`${path}/:id`, (call) => {
      const transfer = findTransfer(call);
      return transfer ? reply(call, transfer) : refuse(call, 404, 'This transfer no longer exists.');
    })
    .post(path, async (call) => {
      const { balanceTransfers } = call.var.side.records;
      const body = await readBody(call);
      const id = textField(body, 'id') || randomUUID();
      const saved = balanceTransfers.find((row) => row.id === id);
      if (saved) return reply(call, saved, 'Transfer saved.');
      const transfer = readTransfer(call, body, { id, created_at: new Date().toISOString() });
      if ('errors' in transfer) return refuseFields(call, transfer.errors);
      const sameDay = balanceTransfers.find((row) => isSameTransfer(row, transfer));
      if (sameDay) return reply(call, sameDay, 'Transfer saved.');
      balanceTransfers.unshift(transfer);
      move(call, transfer, 1);
      return reply(call, transfer, 'Transfer saved.');
    })
    .post(`${path}/:id/update`, changeTransfer)
    .put(`${path}/:id`, changeTransfer)
    .delete(`${path}/:id`, (call) => {
      const { balanceTransfers } = call.var.side.records;
      const transfer = findTransfer(call);
      if (!transfer) return refuse(call, 404, 'This transfer no longer exists.');
      balanceTransfers.splice(balanceTransfers.indexOf(transfer), 1);
      move(call, transfer, -1);
      return reply(call, null, 'Transfer deleted.');
    });
}

async function changeTransfer(call: Call) {
  const { balanceTransfers } = call.var.side.records;
  const saved = findTransfer(call);
  if (!saved) return refuse(call, 404, 'This transfer no longer exists.');
  const transfer = readTransfer(call, { ...saved, ...(await readBody(call)) }, saved);
  if ('errors' in transfer) return refuseFields(call, transfer.errors);
  balanceTransfers[balanceTransfers.indexOf(saved)] = transfer;
  move(call, saved, -1);
  move(call, transfer, 1);
  return reply(call, transfer, 'Transfer saved.');
}

/** Two of one day, pair and amount are taken for one. */
function isSameTransfer(a: BalanceTransfer, b: BalanceTransfer): boolean {
  const isSamePair = a.from_supplier_id === b.from_supplier_id && a.to_supplier_id === b.to_supplier_id;
  return isSamePair && a.amount === b.amount && a.date === b.date;
}

/** Moves the funds of both suppliers, or with -1 back again. */
function move(call: Call, { from_supplier_id, to_supplier_id, amount }: BalanceTransfer, times: 1 | -1): void {
  for (const supplier of call.var.side.records.suppliers) {
    if (supplier.id === from_supplier_id) fund(supplier, -amount * times);
    if (supplier.id === to_supplier_id) fund(supplier, amount * times);
  }
}

function findTransfer(call: Call): BalanceTransfer | undefined {
  return call.var.side.records.balanceTransfers.find(({ id }) => id === call.req.param('id'));
}

function readTransfer(
  call: Call,
  body: Readonly<Record<string, unknown>>,
  { id, created_at }: Pick<BalanceTransfer, 'id' | 'created_at'>,
): BalanceTransfer | { readonly errors: Record<string, string> } {
  const { suppliers } = call.var.side.records;
  const from = suppliers.find((supplier) => supplier.id === textField(body, 'from_supplier_id'));
  const to = suppliers.find((supplier) => supplier.id === textField(body, 'to_supplier_id'));
  const amount = Number(textField(body, 'amount'));
  const date = textField(body, 'date');
  if (from && to && from !== to && amount > 0 && /^\d{4}-\d\d-\d\d$/.test(date)) {
    return {
      id,
      from_supplier_id: from.id,
      from_supplier_name: from.supplier_name,
      to_supplier_id: to.id,
      to_supplier_name: to.supplier_name,
      amount,
      date,
      description: textField(body, 'description') || null,
      created_at,
    };
  }
  const errors: Record<string, string> = {};
  if (!from) errors.from_supplier_id = 'Choose the supplier who gives.';
  if (!to || to === from) errors.to_supplier_id = 'Choose another supplier who receives.';
  if (!(amount > 0)) errors.amount = 'The amount must be greater than 0.';
  if (!/^\d{4}-\d\d-\d\d$/.test(date)) errors.date = 'The date is required.';
  return { errors };
}
