import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { BankAccount } from '../records/bankAccounts';
import { changeBook } from '../records/bankBook';
import type { BankLine } from '../records/bankLines';
import type { Records } from '../records/records';
import type { Supplier } from '../records/suppliers';

type Body = Readonly<Record<string, unknown>>;

/** What moved on the company's own accounts, one list for each kind of movement, newest first. */
export const cashMovementEndpoints = endpoints()
  .get('/cash-transfer', (call) => reply(call, transfers(call.var.side.records)))
  .get('/supplier-topups', (call) => reply(call, topups(call.var.side.records)))
  .post('/cash-transfer', createTransfer)
  .post('/cash-transfers', createTransfer)
  .post('/supplier-topups', createTopup)
  .delete('/cash-transfer/:id', strike)
  .delete('/supplier-topups/:id', strike);

for (const [path, category] of [
  ['/cash-deposit', 'deposit'],
  ['/cash-withdraw', 'withdraw'],
] as const) {
  cashMovementEndpoints
    .get(path, (call) => reply(call, movements(call.var.side.records, category)))
    .post(path, async (call) => {
      const body = await readBody(call);
      const account = accountOf(call, body, 'account_id');
      const errors = commonErrors(body);
      if (!account) return refuseFields(call, { ...errors, account_id: 'Choose an account.' });
      if (Object.keys(errors).length > 0) return refuseFields(call, errors);
      const line = newLine(account, category, body, {
        recipient: account.account_name,
        method: textField(body, 'method'),
      });
      changeBook(call.var.side.records, (lines) => lines.push(line));
      return reply(call, movement(line, account), 'Saved.');
    })
    .put(`${path}/:id`, async (call) => {
      const { records } = call.var.side;
      const line = records.bankLines.find(({ reference }) => reference === call.req.param('id'));
      if (!line) return refuse(call, 404, 'This record no longer exists.');
      const body = await readBody(call);
      const changed: BankLine = {
        ...line,
        amount: Number(textField(body, 'amount')) || line.amount,
        date: textField(body, 'date') || line.date,
        description: textField(body, 'notes') || line.description,
        method: textField(body, 'method') || line.method,
        ...statusOf(textField(body, 'status') || line.status),
      };
      changeBook(records, (lines) => lines.splice(lines.indexOf(line), 1, changed));
      return reply(call, { id: line.reference }, 'Saved.');
    })
    .delete(`${path}/:id`, strike);
}

async function createTransfer(call: Call) {
  const body = await readBody(call);
  const from = accountOf(call, body, 'from_account_id');
  const to = accountOf(call, body, 'to_account_id');
  const errors = commonErrors(body);
  if (!from) errors.from_account_id = 'Choose the account that pays.';
  if (!to || to === from) errors.to_account_id = 'Choose another account that receives.';
  if (!from || !to || Object.keys(errors).length > 0) return refuseFields(call, errors);
  const reference = randomUUID();
  const exchange = exchangeOf(body);
  const left = newLine(from, 'transfer_out', body, { ...exchange, reference, recipient: to.account_name });
  const arrived = newLine(to, 'transfer_in', body, { ...exchange, reference, recipient: from.account_name });
  const received = { ...arrived, amount: exchange.destination_amount ?? arrived.amount };
  const { records } = call.var.side;
  changeBook(records, (lines) => lines.push(left, received));
  return reply(
    call,
    transfers(records).find(({ id }) => id === reference),
    'Saved.',
  );
}

async function createTopup(call: Call) {
  const { records } = call.var.side;
  const body = await readBody(call);
  const from = accountOf(call, body, 'from_account_id');
  const supplier = records.suppliers.find(({ id }) => id === textField(body, 'supplier_id'));
  const errors = commonErrors(body);
  if (!from) errors.from_account_id = 'Choose the account that pays.';
  if (!supplier) errors.supplier_id = 'Choose a supplier.';
  if (!from || !supplier || Object.keys(errors).length > 0) return refuseFields(call, errors);
  const line = newLine(from, 'supplier_topup', body, {
    ...exchangeOf(body),
    recipient: supplier.supplier_name,
    supplier_id: supplier.id,
  });
  changeBook(records, (lines) => lines.push(line));
  fund(supplier, creditOf(line));
  return reply(
    call,
    topups(records).find(({ id }) => id === line.reference),
    'Saved.',
  );
}

/** Strikes every line of a movement: a transfer has one on each side. */
function strike(call: Call) {
  const { records } = call.var.side;
  const struck = records.bankLines.filter(({ reference }) => reference === call.req.param('id'));
  if (struck.length === 0) return refuse(call, 404, 'This record no longer exists.');
  changeBook(records, (lines) => {
    for (const line of struck) lines.splice(lines.indexOf(line), 1);
  });
  for (const line of struck) {
    const supplier = records.suppliers.find(({ id }) => id === line.supplier_id);
    if (supplier) fund(supplier, -creditOf(line));
  }
  return reply(call, null, 'Deleted.');
}

/** Pays into a supplier's funds, or takes out of them. */
export function fund(supplier: Supplier, amount: number): void {
  supplier.total_amount += amount;
  supplier.available_amount += amount;
}

function creditOf({ destination_amount, amount }: BankLine): number {
  return destination_amount ?? amount;
}

function accountOf(call: Call, body: Body, field: string): BankAccount | undefined {
  return call.var.side.records.bankAccounts.find(({ id }) => id === textField(body, field));
}

function commonErrors(body: Body): Record<string, string> {
  return {
    ...(!(Number(textField(body, 'amount')) > 0) && { amount: 'The amount must be greater than 0.' }),
    ...(!/^\d{4}-\d\d-\d\d$/.test(textField(body, 'date')) && { date: 'The date is required.' }),
  };
}

function exchangeOf(body: Body): Pick<BankLine, 'source_amount' | 'destination_amount' | 'exchange_rate'> {
  const converted = Number(textField(body, 'converted_amount'));
  if (!(converted > 0)) return {};
  return {
    source_amount: Number(textField(body, 'amount')),
    destination_amount: converted,
    exchange_rate: Number(textField(body, 'rate')),
  };
}

function statusOf(status: string): Pick<BankLine, 'status' | 'posted'> {
  return status === 'pending' ? { status, posted: false } : { status: 'completed', posted: true };
}

function newLine(account: BankAccount, category: string, body: Body, facts: Partial<BankLine>): BankLine {
  const id = randomUUID();
  return {
    id,
    reference: id,
    account_id: account.id,
    date: textField(body, 'date'),
    created_at: new Date().toISOString(),
    direction: category === 'deposit' || category === 'transfer_in' ? 'credit' : 'debit',
    amount: Number(textField(body, 'amount')),
    running_balance: 0,
    category,
    recipient: '',
    description: textField(body, 'notes') || textField(body, 'description') || null,
    supplier_id: null,
    links: {},
    ...statusOf(textField(body, 'status')),
    ...facts,
  };
}

function linesOf({ bankLines, bankAccounts }: Records, category: string) {
  return bankLines
    .filter((line) => line.category === category)
    .reverse()
    .flatMap((line) => {
      const account = bankAccounts.find(({ id }) => id === line.account_id);
      return account ? [{ line, account }] : [];
    });
}

function transfers(records: Records) {
  const arrivals = new Map(linesOf(records, 'transfer_in').map((arrival) => [arrival.line.reference, arrival]));
  return linesOf(records, 'transfer_out').map(({ line, account }) => {
    const arrival = arrivals.get(line.reference);
    return {
      ...sharedFields(line),
      from_account_id: account.id,
      from_account_name: account.account_name,
      from_account_currency: account.currency,
      to_account_id: arrival?.account.id,
      to_account_name: arrival?.account.account_name,
      to_account_currency: arrival?.account.currency,
      converted_amount: arrival?.line.amount,
    };
  });
}

function movements(records: Records, category: 'deposit' | 'withdraw') {
  return linesOf(records, category).map(({ line, account }) => movement(line, account));
}

function movement(line: BankLine, account: BankAccount) {
  return {
    ...sharedFields(line),
    account: shownAccount(account),
    account_id: account.id,
    method: line.method ?? 'Bank transfer',
    notes: line.description,
  };
}

function topups(records: Records) {
  return linesOf(records, 'supplier_topup').map(({ line, account }) => ({
    ...sharedFields(line),
    supplier_id: line.supplier_id,
    supplier_name: line.recipient,
    from_account_id: account.id,
    from_account_name: account.account_name,
    from_account_currency: account.currency,
    converted_amount: creditOf(line),
    rate: line.exchange_rate,
  }));
}

function sharedFields({ reference, date, amount, status, description, created_at }: BankLine) {
  return { id: reference, date, amount, status, description, created_at };
}

function shownAccount({ id, account_name, bank_name, currency }: BankAccount) {
  return { id, account_name, bank_name, currency };
}
