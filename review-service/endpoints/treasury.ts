import { type Call, endpoints, refuse, reply } from '../call';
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
  .get('/order-payments', (call) => reply(call, call.var.side.records.orderPayments))
  .post('/order-payments/list', (call) => reply(call, call.var.side.records.orderPayments));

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
