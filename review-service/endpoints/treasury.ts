import { randomUUID } from 'node:crypto';

import { recordsIn } from '@/core/json/jsonRecord';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { datedWithin, sumOf } from '../listPages';
import type { BankAccount } from '../records/bankAccounts';
import type { BankLine } from '../records/bankLines';

export const treasuryEndpoints = endpoints()
  .get('/bank-accounts', (call) => reply(call, call.var.side.records.bankAccounts))
  .get('/bank-accounts/:id', (call) =>
    replyForAccount(call, (account, lines) => ({ ...account, transactions: lines.map(olderLine) })),
  )
  .get('/bank-accounts/:id/transactions', (call) =>
    replyForAccount(call, (_account, lines) => {
      const asked = datedWithin(lines, ({ date }) => date, call.req.query('from'), call.req.query('to'));
      const isTransfer = ({ category }: BankLine) => category.startsWith('transfer');
      const flow = (direction: BankLine['direction']) =>
        asked.filter((line) => line.direction === direction && !isTransfer(line)).map(olderLine);
      return { inFlow: flow('credit'), outFlow: flow('debit'), transfers: asked.filter(isTransfer).map(olderLine) };
    }),
  )
  .get('/bank-accounts/:id/statement', (call) =>
    replyForAccount(call, ({ currency, current_balance }, lines) => {
      const { from, to } = call.req.query();
      const rows = datedWithin(lines, ({ date }) => date, from, to);
      const later = to ? lines.filter(({ date }) => date > to) : [];
      const closing = current_balance - moved(later, 'credit') + moved(later, 'debit');
      const receipts = moved(rows, 'credit');
      const payments = moved(rows, 'debit');
      const opening = closing - receipts + payments;
      return { rows, opening_balance: opening, receipts, payments, closing_balance: closing, currency };
    }),
  )
  .post('/bank-accounts', async (call) => {
    const { bankAccounts } = call.var.side.records;
    const body = await readBody(call);
    const number = textField(body, 'account_number');
    if (bankAccounts.some(({ account_number }) => account_number === number)) {
      return refuseFields(call, { account_number: 'Another account has this number.' });
    }
    const opening = Number(textField(body, 'initial_balance'));
    const account: BankAccount = {
      id: randomUUID(),
      ...accountFields(body),
      current_balance: opening,
      total_deposits: opening,
      total_withdrawals: 0,
      status: 'active',
    };
    bankAccounts.push(account);
    return reply(call, account, 'Created.');
  })
  .put('/bank-accounts/activate/:id', (call) => changeAccount(call, () => ({ status: 'active' })))
  .put('/bank-accounts/deactivate/:id', (call) => changeAccount(call, () => ({ status: 'inactive' })))
  .put('/bank-accounts/:id', async (call) => {
    const body = await readBody(call);
    return changeAccount(call, () => accountFields(body));
  })
  .delete('/bank-accounts/:id', (call) => {
    const { bankAccounts, bankLines } = call.var.side.records;
    const place = bankAccounts.findIndex(({ id }) => id === call.req.param('id'));
    if (place < 0) return refuse(call, 404, 'This account no longer exists.');
    if (bankLines.some(({ account_id }) => account_id === call.req.param('id'))) {
      return refuse(call, 422, 'An account with transactions can only be deactivated.');
    }
    bankAccounts.splice(place, 1);
    return reply(call, null, 'Deleted.');
  })
  .post('/bank-accounts/:id/statement-import/preview', async (call) => reply(call, await matchLines(call, false)))
  .post('/bank-accounts/:id/statement-import', async (call) => reply(call, await matchLines(call, true)))
  .get('/bank-accounts/:id/repair-expense-payments', (call) => reply(call, { count: 0, creates_payments: false }))
  .post('/bank-accounts/:id/repair-expense-payments', (call) => reply(call, { posted: 0, audit_stored: true }))
  .get('/order-payments', (call) => reply(call, call.var.side.records.orderPayments))
  .post('/order-payments/list', (call) => reply(call, call.var.side.records.orderPayments));

function accountFields(body: Readonly<Record<string, unknown>>) {
  return {
    account_name: textField(body, 'account_name'),
    bank_name: textField(body, 'bank_name'),
    branch_name: textField(body, 'branch_name') || null,
    branch_code: textField(body, 'branch_code') || null,
    account_number: textField(body, 'account_number'),
    swift_bic: textField(body, 'swift_bic') || null,
    iban: textField(body, 'iban') || null,
    currency: textField(body, 'currency') === 'USD' ? ('USD' as const) : ('TZS' as const),
  };
}

function changeAccount(call: Call, change: () => Partial<BankAccount>) {
  const { bankAccounts } = call.var.side.records;
  const place = bankAccounts.findIndex(({ id }) => id === call.req.param('id'));
  const account = bankAccounts[place];
  if (!account) return refuse(call, 404, 'This account no longer exists.');
  const changed = { ...account, ...change() };
  bankAccounts[place] = changed;
  return reply(call, changed, 'Saved.');
}

/** Which lines of a bank's statement the account's own book has too. */
async function matchLines(call: Call, saved: boolean) {
  const { bankLines } = call.var.side.records;
  const asked = recordsIn((await readBody(call)).lines);
  const isBooked = ({ date, amount, direction }: Readonly<Record<string, unknown>>) =>
    bankLines.some(
      (line) =>
        line.account_id === call.req.param('id') &&
        line.date === date &&
        line.amount === amount &&
        line.direction === direction,
    );
  return {
    matched: asked.filter(isBooked),
    unmatched: asked.filter((line) => !isBooked(line)),
    duplicates: 0,
    storage: 'saved',
    saved,
    creates_payments: false,
  };
}

function replyForAccount(call: Call, answer: (account: BankAccount, lines: readonly BankLine[]) => object) {
  const { bankAccounts, bankLines } = call.var.side.records;
  const account = bankAccounts.find(({ id }) => id === call.req.param('id'));
  if (!account) return refuse(call, 404, 'This account no longer exists.');
  return reply(
    call,
    answer(
      account,
      bankLines.filter(({ account_id }) => account_id === account.id),
    ),
  );
}

function moved(lines: readonly BankLine[], direction: BankLine['direction']): number {
  return sumOf(lines, (line) => (line.posted && line.direction === direction ? line.amount : 0));
}

/** The line as the older servers send it: what it belongs to is left to the reader, and so is the VAT in a deposit. */
function olderLine({ direction, recipient, links, supplier_id, account_id, amount_without_vat, ...line }: BankLine) {
  return { ...line, amount: amount_without_vat ?? line.amount, type: direction, counterparty_detail: recipient };
}
