/*
 * Serves the bank accounts of the call's records and reports on their lines. Routes that show one
 * account go through replyForAccount, which finds the account and hands its own lines to a
 * callback that shapes the answer. Balances are stored on the account, so a statement for a past
 * period is worked out backwards from the current balance. Writes change the shared bankAccounts
 * list in place: a new account is pushed, a changed one is swapped for a new object and a deleted
 * one is spliced out. Comparing a pasted statement changes neither accounts nor lines.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import { currency, listOf, optional, quantity, readFields, record, recordAt, text, wrongField } from '../fields';
import { datedWithin, sumOf } from '../listPages';
import type { BankAccount } from '../records/bankAccounts';
import type { BankLine } from '../records/bankLines';
import { isOfOffice } from '../rights';

export const treasuryEndpoints = endpoints()
  .get('/bank-accounts', (call) => {
    const { bankAccounts } = call.var.side.records;
    return reply(call, isOfOffice(call) ? bankAccounts : bankAccounts.map(withoutBalance));
  })
  .get('/bank-accounts/:id', (call) =>
    replyForAccount(call, (account, lines) => ({ ...account, transactions: lines.map(olderLine) })),
  )
  .get('/bank-accounts/:id/transactions', (call) =>
    replyForAccount(call, (_account, lines) => {
      const asked = datedWithin(lines, ({ date }) => date, call.req.query('from'), call.req.query('to'));
      // A category counts as a transfer by its first letters, so whatever follows "transfer" makes
      // no difference.
      const isTransfer = ({ category }: BankLine) => category.startsWith('transfer');
      // Transfers are kept out of both flows, so a line between accounts does not look like income
      // or spending and is listed once, under transfers.
      const flow = (direction: BankLine['direction']) =>
        asked.filter((line) => line.direction === direction && !isTransfer(line)).map(olderLine);
      return { inFlow: flow('credit'), outFlow: flow('debit'), transfers: asked.filter(isTransfer).map(olderLine) };
    }),
  )
  .get('/bank-accounts/:id/statement', (call) =>
    replyForAccount(call, ({ currency, current_balance }, lines) => {
      const { from, to } = call.req.query();
      const rows = datedWithin(lines, ({ date }) => date, from, to);
      // The stored balance includes everything posted up to now. Lines dated after `to` must be
      // undone to get the balance at the end of the period; without `to` nothing is undone and the
      // closing balance is the current one.
      const later = to ? lines.filter(({ date }) => date > to) : [];
      // With a current balance of 1000 and later lines of 200 credit and 50 debit, the closing
      // balance is 1000 - 200 + 50 = 850.
      const closing = current_balance - moved(later, 'credit') + moved(later, 'debit');
      const receipts = moved(rows, 'credit');
      const payments = moved(rows, 'debit');
      // Undoes the period itself in the same way: a closing balance of 850 with receipts of 300
      // and payments of 100 gives an opening balance of 650.
      const opening = closing - receipts + payments;
      // The rows may include lines that are not posted, while the four sums leave those out, so
      // adding up the rows by hand can give another result.
      return { rows, opening_balance: opening, receipts, payments, closing_balance: closing, currency };
    }),
  )
  .post('/bank-accounts', async (call) => {
    const { bankAccounts } = call.var.side.records;
    const fields = await readAccount(call);
    // Read apart from the other fields because readAccount also serves the update, which must not
    // touch balances.
    const { initial_balance: opening } = await readFields(call, { initial_balance: optional(quantity) });
    // The opening balance also counts as a deposit, so that deposits minus withdrawals equal the
    // current balance from the start. If none is sent, all three begin at 0.
    const account: BankAccount = {
      id: randomUUID(),
      ...fields,
      current_balance: opening ?? 0,
      total_deposits: opening ?? 0,
      total_withdrawals: 0,
      status: 'active',
    };
    bankAccounts.push(account);
    return reply(call, account, 'Created.');
  })
  .put('/bank-accounts/activate/:id', (call) => changeAccount(call, { status: 'active' }))
  .put('/bank-accounts/deactivate/:id', (call) => changeAccount(call, { status: 'inactive' }))
  .put('/bank-accounts/:id', async (call) => {
    const fields = await readAccount(call, accountAt(call));
    // changeAccount looks the account up again after the body has been read, so the new object is
    // built from the record as it is by then.
    return changeAccount(call, fields);
  })
  .delete('/bank-accounts/:id', (call) => {
    const { bankAccounts, bankLines } = call.var.side.records;
    const account = accountAt(call);
    // Lines point to their account by id and would be left without one. Deactivating keeps the
    // account in the list, so it stays possible.
    if (bankLines.some(({ account_id }) => account_id === account.id)) {
      return refuse(call, 422, 'An account with transactions can only be deactivated.');
    }
    // Relies on accountAt giving the very object in the list. For a copy, indexOf would be -1 and
    // splice would remove the last account instead.
    bankAccounts.splice(bankAccounts.indexOf(account), 1);
    return reply(call, null, 'Deleted.');
  })
  .post('/bank-accounts/:id/statement-import/preview', async (call) => reply(call, await matchLines(call, false)))
  .post('/bank-accounts/:id/statement-import', async (call) => reply(call, await matchLines(call, true)))
  .get('/bank-accounts/:id/repair-expense-payments', (call) => reply(call, { count: 0, creates_payments: false }))
  .post('/bank-accounts/:id/repair-expense-payments', (call) => reply(call, { posted: 0, audit_stored: true }))
  .get('/order-payments', (call) => reply(call, call.var.side.records.orderPayments))
  .post('/order-payments/list', (call) => reply(call, call.var.side.records.orderPayments));

/** For users who only need bank details on invoices. */
function withoutBalance({ current_balance, total_deposits, total_withdrawals, ...account }: BankAccount) {
  // Whatever is not named in the parameter passes through, so a new field that reveals a balance
  // has to be added there.
  return account;
}

/**
 * Reads the fields that creating and updating share, and keeps account numbers unique. An update
 * passes the present account as `before`.
 */
async function readAccount(call: Call, before?: BankAccount) {
  const { bankAccounts } = call.var.side.records;
  const sent = {
    account_name: text,
    bank_name: text,
    branch_name: optional(text),
    branch_code: optional(text),
    account_number: text,
    swift_bic: optional(text),
    iban: optional(text),
    currency,
  };
  const fields = await readFields(call, sent, before);
  const { account_number: number } = fields;
  // An update skips the account in the path, so it can keep its own number. The path for creating
  // has no id, so there a match with any account is refused.
  if (bankAccounts.some(({ id, account_number }) => account_number === number && id !== call.req.param('id'))) {
    throw wrongField('account_number', 'Another account has this number.');
  }
  return fields;
}

function accountAt(call: Call): BankAccount {
  return recordAt(call, call.var.side.records.bankAccounts, 'account');
}

function changeAccount(call: Call, change: Partial<BankAccount>) {
  const { bankAccounts } = call.var.side.records;
  const account = accountAt(call);
  // Makes a new object with `change` on top and puts it in the old position. An account object
  // fetched earlier keeps the old values.
  const changed = { ...account, ...change };
  bankAccounts[bankAccounts.indexOf(account)] = changed;
  return reply(call, changed, 'Saved.');
}

/** Compares pasted lines of a bank statement with the account's own lines. Pasted lines may lack any field. */
async function matchLines(call: Call, saved: boolean) {
  const account = accountAt(call);
  const own = call.var.side.records.bankLines.filter(({ account_id }) => account_id === account.id);
  const line = record({ date: optional(text), amount: optional(quantity), direction: optional(text) });
  const { lines } = await readFields(call, { lines: listOf(line) });
  // All three values must be equal, with no tolerance for amounts or nearby days. A pasted line
  // that lacks a date therefore cannot match a booked line that has one.
  const isBooked = (asked: (typeof lines)[number]) =>
    own.some(
      ({ date, amount, direction }) => date === asked.date && amount === asked.amount && direction === asked.direction,
    );
  return {
    matched: lines.filter(isBooked),
    unmatched: lines.filter((asked) => !isBooked(asked)),
    duplicates: 0,
    storage: 'saved',
    saved,
    creates_payments: false,
  };
}

/**
 * The callback gets the account and just the lines booked on it. The list is readonly, so
 * callbacks derive new lists from it.
 */
function replyForAccount(call: Call, answer: (account: BankAccount, lines: readonly BankLine[]) => object) {
  const { bankLines } = call.var.side.records;
  const account = accountAt(call);
  return reply(
    call,
    answer(
      account,
      bankLines.filter(({ account_id }) => account_id === account.id),
    ),
  );
}

/**
 * Gives a total without a sign for one direction, and callers add or subtract it. Lines that are
 * not posted count as 0.
 */
function moved(lines: readonly BankLine[], direction: BankLine['direction']): number {
  return sumOf(lines, (line) => (line.posted && line.direction === direction ? line.amount : 0));
}

/** An account line in the format of older servers: without links to other records, and without the VAT of a deposit. */
function olderLine({ direction, recipient, links, supplier_id, account_id, amount_without_vat, ...line }: BankLine) {
  // The amount comes after the spread in order to replace the line's own: 118 with an
  // amount_without_vat of 100 goes out as 100, and a line without that value keeps 118.
  return { ...line, amount: amount_without_vat ?? line.amount, type: direction, counterparty_detail: recipient };
}
