/*
 * Lists, finds, saves, changes and deletes transfers between suppliers, and keeps the suppliers'
 * funds in step with the list. Every change first goes through move, which turns transfers into
 * fund movements, and only then touches balanceTransfers. If moving the money throws, the list
 * therefore stays as it was. Saving the same transfer again returns the stored one without moving
 * money twice.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import { amount, day, optional, readFields, recordAt, recordIn, text, wrongField } from '../fields';
import { moveFunds } from '../funds';
import { datedWithin, pageOf, searched, sumOf } from '../listPages';
import type { BalanceTransfer } from '../records/balanceTransfers';
import { movementsOfTransfer } from '../records/supplierMovements';

/** Transfers between suppliers' balances. Old and new versions of the app use different paths. */
export const balanceTransferEndpoints = endpoints();

for (const path of ['/balance-transfers', '/balance-transfer']) {
  balanceTransferEndpoints
    .get(path, (call) => {
      const { q, from_supplier_id: fromId, to_supplier_id: toId, from_date: from, to_date: to } = call.req.query();
      // Each filter only applies if it was given. Filtering comes before paging, so the totals
      // below cover all matching transfers and not just the current page.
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
      const { from_supplier_id: fromId, to_supplier_id: toId, amount: moved, date } = call.req.query();
      // Query values are text, so the amount "5000" is converted before comparing. A missing
      // amount becomes NaN, which equals nothing, and the reply is a 404.
      const match = call.var.side.records.balanceTransfers.find(
        (row) =>
          row.from_supplier_id === fromId &&
          row.to_supplier_id === toId &&
          row.amount === Number(moved) &&
          row.date === date,
      );
      return match ? reply(call, match) : refuse(call, 404, 'There is no such transfer.');
    })
    .get(`${path}/:id`, (call) => reply(call, transferAt(call)))
    .post(path, async (call) => {
      const { balanceTransfers } = call.var.side.records;
      // The id is read on its own first. If the app repeats a save with an id that is already
      // stored, it gets that transfer back before the other fields are even read.
      const { id } = await readFields(call, { id: optional(text) });
      const saved = balanceTransfers.find((row) => row.id === id);
      if (saved) return reply(call, saved, 'Transfer saved.');
      const facts = await readFacts(call);
      const transfer = { id: id ?? randomUUID(), created_at: new Date().toISOString(), ...facts };
      // Catches a repeat that comes without an id or with a new one. The reply then carries the
      // stored transfer's id, not the one that was sent.
      const sameDay = balanceTransfers.find((row) => isSameTransfer(row, transfer));
      if (sameDay) return reply(call, sameDay, 'Transfer saved.');
      move(call, [transfer]);
      balanceTransfers.unshift(transfer);
      return reply(call, transfer, 'Transfer saved.');
    })
    .post(`${path}/:id/update`, changeTransfer)
    .put(`${path}/:id`, changeTransfer)
    .delete(`${path}/:id`, (call) => {
      const { balanceTransfers } = call.var.side.records;
      const transfer = transferAt(call);
      // Passes the transfer as undone with nothing new, so its money goes back before the entry
      // disappears.
      move(call, [], [transfer]);
      balanceTransfers.splice(balanceTransfers.indexOf(transfer), 1);
      return reply(call, null, 'Transfer deleted.');
    });
}

async function changeTransfer(call: Call) {
  const { balanceTransfers } = call.var.side.records;
  const saved = transferAt(call);
  // The new facts overwrite the saved ones, while id and created_at survive because readFacts
  // doesn't return them. This makes a new object, so the saved one still holds the old amount that
  // has to be returned.
  const transfer = { ...saved, ...(await readFacts(call)) };
  move(call, [transfer], [saved]);
  // Replaces the entry at its old position, so a change doesn't reorder the list.
  balanceTransfers[balanceTransfers.indexOf(saved)] = transfer;
  return reply(call, transfer, 'Transfer saved.');
}

/** Transfers with the same date, suppliers and amount count as duplicates. */
function isSameTransfer(a: BalanceTransfer, b: BalanceTransfer): boolean {
  const isSamePair = a.from_supplier_id === b.from_supplier_id && a.to_supplier_id === b.to_supplier_id;
  return isSamePair && a.amount === b.amount && a.date === b.date;
}

/** Moves the money of new transfers and returns that of the old ones they replace. */
function move(call: Call, made: readonly BalanceTransfer[], undone: readonly BalanceTransfer[] = []): void {
  // Negates the amount on a copy. Changing a transfer from 100 to 150 gives movements for -100 and
  // for 150, a net 50 between the same suppliers. If the suppliers change, the old pair is
  // reversed in full.
  const back = undone.map((transfer) => ({ ...transfer, amount: -transfer.amount }));
  // Old and new movements go into one moveFunds call, with the returns first, so the change is
  // handled as a whole.
  moveFunds(call.var.side.records, [...back, ...made].flatMap(movementsOfTransfer));
}

function transferAt(call: Call): BalanceTransfer {
  return recordAt(call, call.var.side.records.balanceTransfers, 'transfer');
}

/**
 * Reads both suppliers as records instead of ids, so their names can be stored with the transfer
 * as they are at the time of saving.
 */
async function readFacts(call: Call): Promise<Omit<BalanceTransfer, 'id' | 'created_at'>> {
  const supplier = recordIn(call.var.side.records.suppliers);
  const {
    from_supplier_id: from,
    to_supplier_id: to,
    ...facts
  } = await readFields(call, {
    from_supplier_id: supplier,
    to_supplier_id: supplier,
    amount,
    date: day,
    description: optional(text),
  });
  // A transfer to the same supplier is refused before any money moves, and the error points to the
  // receiving field.
  if (to === from) throw wrongField('to_supplier_id', 'Choose a different supplier to receive the money.');
  return {
    from_supplier_id: from.id,
    from_supplier_name: from.supplier_name,
    to_supplier_id: to.id,
    to_supplier_name: to.supplier_name,
    ...facts,
  };
}
