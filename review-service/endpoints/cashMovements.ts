/*
 * Records deposits, withdrawals, transfers and supplier top-ups as lines in the bank book. A
 * handler reads the fields, newLine turns them into a line, and changeBook puts it in the book.
 * The lines of one movement share a reference, which is the id that callers see and send back to
 * correct or delete it. Top-ups also change the supplier's funds, so creating and deleting them
 * must update both. The lists are rebuilt from the book on request, so no separate record of a
 * movement is kept.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, Refusal, reply } from '../call';
import {
  amount,
  day,
  known,
  optional,
  orElse,
  readFields,
  recordIn,
  text,
  unchanged,
  type Values,
  wrongField,
} from '../fields';
import { type Currency, changeFunds } from '../funds';
import type { BankAccount } from '../records/bankAccounts';
import { changeBook } from '../records/bankBook';
import { type BankLine, creditOf } from '../records/bankLines';
import type { Records } from '../records/records';
import { topupOf } from '../records/supplierMovements';

/** Movements on the company's own accounts. Each kind has its own list, newest first. */
export const cashMovementEndpoints = endpoints()
  .get('/cash-transfer', (call) => reply(call, transfers(call.var.side.records)))
  .get('/supplier-topups', (call) => reply(call, topups(call.var.side.records)))
  .post('/cash-transfer', createTransfer)
  .post('/cash-transfers', createTransfer)
  .post('/supplier-topups', createTopup)
  .post('/supplier-topup', createTopup)
  .delete('/cash-transfer/:id', strike)
  .delete('/supplier-topups/:id', strike);

/** The fields of every movement. The note can be in `notes` or `description`. */
const MOVED = {
  amount,
  date: day,
  status: optional(text),
  notes: optional(text),
  description: optional(text),
  converted_amount: optional(amount),
  rate: optional(amount),
};

type Sent = Values<typeof MOVED>;

// Deposits and withdrawals differ only in path and category, so one loop adds the same four routes
// for both to the endpoints above.
for (const [path, category] of [
  ['/cash-deposit', 'deposit'],
  ['/cash-withdraw', 'withdraw'],
] as const) {
  cashMovementEndpoints
    .get(path, (call) => reply(call, movements(call.var.side.records, category)))
    .post(path, async (call) => {
      const { records } = call.var.side;
      const { account_id: account, ...sent } = await readFields(call, {
        ...MOVED,
        account_id: recordIn(records.bankAccounts),
        method: text,
      });
      // The recipient is the account's own name, since no second party is involved.
      const line = newLine(account, category, sent, { recipient: account.account_name, method: sent.method });
      changeBook(records, (lines) => lines.push(line));
      return reply(call, movement(line, account), 'Saved.');
    })
    .put(`${path}/:id`, correct)
    .delete(`${path}/:id`, strike);
}

/** Corrects a movement. Fields that weren't sent don't change. */
async function correct(call: Call) {
  const { records } = call.var.side;
  const found = linesAt(call);
  const { status, notes, ...sent } = await readFields(call, {
    amount: unchanged(amount),
    date: unchanged(day),
    status: unchanged(text),
    notes: unchanged(orElse(text, '')),
    method: unchanged(text),
  });
  // The note is stored as the line's description, so it has to be renamed before it is merged.
  const said = known({ ...sent, description: notes });
  changeBook(records, (lines) => {
    // Replaces the line at its own place, so the order of the book stays the same. This needs the
    // very line objects that linesAt found: for another object indexOf gives -1, and splice would
    // replace the last line. A sent status sets posted as well, through statusOf.
    for (const line of found)
      lines.splice(lines.indexOf(line), 1, { ...line, ...said, ...(status && statusOf(status)) });
  });
  return reply(call, { id: call.req.param('id') }, 'Saved.');
}

async function createTransfer(call: Call) {
  const { records } = call.var.side;
  const account = recordIn(records.bankAccounts);
  const fields = { ...MOVED, from_account_id: account, to_account_id: account };
  const { from_account_id: from, to_account_id: to, ...sent } = await readFields(call, fields);
  // Compares the two records themselves, which works because both fields are read from the same
  // list of accounts.
  if (to === from) throw wrongField('to_account_id', 'Choose a different account to receive the money.');
  // Both lines get this reference instead of their own ids. It is what pairs them in transfers and
  // lets strike remove them together.
  const reference = randomUUID();
  const exchange = exchangeOf(sent, from.currency, to.currency);
  const left = newLine(from, 'transfer_out', sent, { ...exchange, reference, recipient: to.account_name });
  const arrived = newLine(to, 'transfer_in', sent, { ...exchange, reference, recipient: from.account_name });
  // The receiving account gets the converted amount if there is one. Sending 1,000 USD with a
  // converted amount of 2,500,000 and a rate of 2,500 takes 1,000 from one account and adds
  // 2,500,000 to the other. Without an exchange both lines have the same amount.
  const received = { ...arrived, amount: exchange.destination_amount ?? arrived.amount };
  // Both lines go in with one change, so the book isn't updated with only half of the transfer.
  changeBook(records, (lines) => lines.push(left, received));
  return reply(
    call,
    transfers(records).find(({ id }) => id === reference),
    'Saved.',
  );
}

async function createTopup(call: Call) {
  const { records } = call.var.side;
  const {
    from_account_id: from,
    supplier_id: supplier,
    ...sent
  } = await readFields(call, {
    ...MOVED,
    from_account_id: recordIn(records.bankAccounts),
    supplier_id: recordIn(records.suppliers),
  });
  // The supplier's side is counted in TZS, so an account in another currency needs a rate and a
  // converted amount.
  const line = newLine(from, 'supplier_topup', sent, {
    ...exchangeOf(sent, from.currency, 'TZS'),
    recipient: supplier.supplier_name,
    supplier_id: supplier.id,
  });
  changeBook(records, (lines) => lines.push(line));
  // The funds are changed with topupOf, the same function that strike uses to take the top-up
  // back. The two must stay in step.
  changeFunds(records, topupOf(line));
  return reply(
    call,
    topups(records).find(({ id }) => id === line.reference),
    'Saved.',
  );
}

/**
 * Finds the lines by reference and not by their own id, so a transfer gives two. Callers can count
 * on at least one line, because an empty result is refused with a 404.
 */
function linesAt(call: Call): readonly BankLine[] {
  const found = call.var.side.records.bankLines.filter(({ reference }) => reference === call.req.param('id'));
  if (found.length === 0) throw new Refusal(404, 'This record no longer exists.');
  return found;
}

/**
 * Deletes a movement with all its lines, because a transfer has one in each account. A supplier's top-up is taken back.
 */
function strike(call: Call) {
  const { records } = call.var.side;
  const struck = linesAt(call);
  // Turns each top-up around: one of 500 goes back as -500.
  const back = struck.flatMap(topupOf).map((topup) => ({ ...topup, amount: -topup.amount }));
  changeFunds(records, back);
  changeBook(records, (lines) => {
    // The position is looked up again for each line, because removing one moves those after it.
    for (const line of struck) lines.splice(lines.indexOf(line), 1);
  });
  return reply(call, null, 'Deleted.');
}

/** Requires a rate and the arriving amount if the two currencies differ. */
function exchangeOf(
  { amount: source_amount, converted_amount: destination_amount, rate }: Sent,
  from: Currency,
  to: Currency,
): Pick<BankLine, 'source_amount' | 'destination_amount' | 'exchange_rate'> {
  if (from !== to && !(destination_amount && rate)) throw wrongField('rate', 'The exchange rate is required.');
  return destination_amount && rate ? { source_amount, destination_amount, exchange_rate: rate } : {};
}

/**
 * Only "pending" keeps a line unposted. Other values, and no status at all, are stored as
 * completed and posted, so the two fields can't disagree.
 */
function statusOf(status: string | null): Pick<BankLine, 'status' | 'posted'> {
  return status === 'pending' ? { status, posted: false } : { status: 'completed', posted: true };
}

/**
 * The category decides the direction: deposit and transfer_in are credits, and the others are
 * debits. The facts are spread last so that they can replace defaults, as a transfer does with the
 * reference and the recipient.
 */
function newLine(account: BankAccount, category: string, sent: Sent, facts: Partial<BankLine>): BankLine {
  const id = randomUUID();
  return {
    id,
    reference: id,
    account_id: account.id,
    date: sent.date,
    created_at: new Date().toISOString(),
    direction: category === 'deposit' || category === 'transfer_in' ? 'credit' : 'debit',
    amount: sent.amount,
    running_balance: 0,
    category,
    recipient: '',
    description: sent.notes ?? sent.description,
    supplier_id: null,
    links: {},
    ...statusOf(sent.status),
    ...facts,
  };
}

/**
 * New lines are added at the end of the book, so reversing gives the newest first. The filter has
 * already made a new array, which keeps the book itself in order. A line whose account isn't found
 * is left out.
 */
function linesOf({ bankLines, bankAccounts }: Records, category: string) {
  return bankLines
    .filter((line) => line.category === category)
    .reverse()
    .flatMap((line) => {
      const account = bankAccounts.find(({ id }) => id === line.account_id);
      return account ? [{ line, account }] : [];
    });
}

/**
 * Starts from the outgoing lines and finds each partner by reference, so a transfer appears once.
 * If the arriving line isn't found, the transfer is still listed, with its receiving fields
 * undefined.
 */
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
  // The supplier's name comes from the line's recipient, as it was stored when the top-up was
  // made.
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

/**
 * Shows the reference as the id. The correct and delete handlers search by reference, so the
 * line's own id wouldn't find a transfer.
 */
function sharedFields({ reference, date, amount, status, description, created_at }: BankLine) {
  return { id: reference, date, amount, status, description, created_at };
}

function shownAccount({ id, account_name, bank_name, currency }: BankAccount) {
  return { id, account_name, bank_name, currency };
}
