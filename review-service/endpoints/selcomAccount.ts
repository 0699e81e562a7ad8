/*
 * Handles the account at Selcom: topping it up from a bank account or a supplier's funds, reading
 * its statement and previewing a payout. A top-up starts as pending and moves no money. Confirming
 * it, in the same request or a later one, runs `receive`, which takes the amount from the source,
 * raises both Selcom balances and adds a deposit line. `statementOf` calculates backwards from the
 * book balance through these lines, so a change to the balance needs a matching line.
 */
import { randomUUID } from 'node:crypto';

import { normalizeDestinationAccount } from '@/records/payouts/destinationRules';
import { findInstitution } from '@/records/payouts/institutions';

import { type Call, endpoints, refuse, reply } from '../call';
import { amount, currency, day, flag, oneOf, optional, readFields, recordAt, text, wrongField } from '../fields';
import { spendFunds } from '../funds';
import { datedWithin, sumOf } from '../listPages';
import { madeFile } from '../madeFiles';
import { changeBook } from '../records/bankBook';
import type { SelcomFunding, SelcomLine } from '../records/selcomAccount';

/** Selcom's fee for one payout, in shillings. */
const FEE = 1_500;

export const selcomAccountEndpoints = endpoints()
  .get('/payments/selcom/funding-sources', (call) => {
    const { bankAccounts, suppliers } = call.var.side.records;
    // Cash accounts and accounts that aren't active can't be picked as a source.
    const banks = bankAccounts.filter(({ status, bank_name }) => status === 'active' && bank_name !== 'Cash');
    return reply(call, {
      banks: banks.map(({ id, account_name, account_number, currency, current_balance }) => {
        return { id, name: account_name, number: account_number, kind: 'bank', currency, available: current_balance };
      }),
      suppliers: suppliers.map(({ id, supplier_name, available_amount }, index) => ({
        id,
        name: supplier_name,
        kind: 'supplier',
        available: available_amount,
        payable_debt: index % 4 === 1 ? 1_250_000 : 0,
        blocked_reason: index % 6 === 5 ? 'This supplier confirms each transfer by phone.' : null,
      })),
      pending: 'Pending: the transfer is saved, but no balance changes yet.',
      confirmed: 'Confirmed: the money moves from the source to the Selcom account.',
      payoutLater: 'Payouts are sent later, from Make payment.',
    });
  })
  .get('/payments/selcom/funding', (call) => reply(call, call.var.side.records.selcom.fundings))
  .post('/payments/selcom/funding', async (call) => {
    const { fundings } = call.var.side.records.selcom;
    // `confirm` is split off because it is an instruction for this request and must not be stored
    // with the transfer.
    const { confirm, ...sent } = await readFields(call, { ...FUNDING, confirm: flag });
    // The id comes from the caller, so sending the same transfer twice finds the stored one
    // instead of adding another. The stored values then stay as they are, but `confirm` can still
    // book it.
    const known = fundings.find(({ id }) => id === sent.id);
    // A used reference under a new id is reported as a duplicate, and nothing is saved or booked.
    if (!known && fundings.some(({ reference }) => reference === sent.reference)) {
      return reply(call, { duplicate: true });
    }
    // `sourceOf` throws for an unknown source, so such a transfer is refused even if it would only
    // be pending.
    const funding = known ?? {
      ...sent,
      source_id: sourceOf(call, sent).id,
      destination_account_id: 'Selcom disbursement',
      status: 'pending',
      books_posted: false,
    };
    // Booking comes before saving: if it throws, a new transfer never enters the list.
    if (confirm) receive(call, funding);
    if (!known) fundings.unshift(funding);
    return reply(call, funding);
  })
  .post('/payments/selcom/funding/:id/confirm', (call) => {
    const funding = recordAt(call, call.var.side.records.selcom.fundings, 'transfer');
    receive(call, funding);
    return reply(call, funding);
  })
  .get('/payments/selcom/statement', (call) => reply(call, statementOf(call)))
  .get('/payments/selcom/statement/export', async (call) => {
    const { from, to, format = 'pdf' } = call.req.query();
    // The export uses the same query filters as the statement itself, so the file holds the same
    // rows.
    const rows = statementOf(call).rows.map((line) => [line.date, line.reference, line.direction, line.amount]);
    const table = [['Date', 'Reference', 'Direction', 'Amount (TZS)'], ...rows];
    // Without dates the name is `selcom-statement-all-all`, and without a format the file is a
    // PDF.
    return reply(call, await madeFile(`selcom-statement-${from ?? 'all'}-${to ?? 'all'}`, format, table));
  })
  .get('/payments/selcom/status', (call) => reply(call, { environment: 'sandbox', liveSendAllowed: false }))
  .get('/payments/selcom/funding-map', (call) => {
    const { selcom, bankAccounts } = call.var.side.records;
    const [bank] = bankAccounts;
    // The first bank account is the one compared here. With no bank accounts, its two values are
    // undefined and the reply is still sent.
    return reply(call, {
      providerDisbursementAccount: { providerAvailable: selcom.available, booksBalance: selcom.books },
      harboBank: { accountNumber: bank?.account_number, matchedBalance: bank?.current_balance },
    });
  })
  .post('/payments/selcom/preview', async (call) => {
    const { recipient_fi_code, recipient_account, ...sent } = await readFields(call, {
      recipient_fi_code: text,
      recipient_account: text,
      amount,
    });
    const institution = findInstitution(recipient_fi_code);
    if (!institution) return refuse(call, 422, 'Select a supported institution first.');
    // Only the error is used; the account number is checked and nothing is stored or sent.
    const { error } = normalizeDestinationAccount(institution, recipient_account);
    if (error) return refuse(call, 422, error);
    // The fee is flat: a payout of 100,000 shows a total debit of 101,500.
    return reply(call, {
      lookup: { verified: true, label: `${institution.name} knows this account.` },
      lookupName: 'ASHA MWAKALINGA',
      amount: sent.amount,
      fees: { known: true, amount: FEE },
      totalDebit: { known: true, amount: sent.amount + FEE },
      funding: { source: 'Selcom disbursement' },
    });
  });

/**
 * The handler reads this constant only while a request runs, so it can stand below the endpoints.
 * Reading it while the module loads, before this line, would throw.
 */
const FUNDING = {
  id: text,
  source_kind: oneOf('bank', 'supplier_available'),
  source_id: text,
  amount,
  currency,
  transfer_date: day,
  reference: text,
  proof_name: optional(text),
};

/**
 * Looks up the id among bank accounts first and suppliers second, so an id must not occur in both
 * lists.
 */
function sourceOf(call: Call, { source_id }: Pick<SelcomFunding, 'source_id'>) {
  const { bankAccounts, suppliers } = call.var.side.records;
  const source = [...bankAccounts, ...suppliers].find(({ id }) => id === source_id);
  if (!source) throw wrongField('source_id', 'Choose where the money comes from.');
  return source;
}

/** Books a top-up. Calling it again changes nothing. */
function receive(call: Call, funding: SelcomFunding): void {
  // This check is what keeps a repeated confirmation from moving the money twice.
  if (funding.status === 'confirmed') return;
  const { records } = call.var.side;
  const { id, transfer_date, amount: received, reference } = funding;
  // The source is charged first. If that throws, the transfer stays pending and the Selcom
  // balances and lines are untouched.
  takeFrom(call, funding);
  funding.status = 'confirmed';
  funding.books_posted = true;
  records.selcom.books += received;
  records.selcom.available += received;
  records.selcom.lines.unshift({
    id,
    date: transfer_date,
    transaction_type: 'deposit',
    status: 'completed',
    direction: 'in',
    amount: received,
    recipient: null,
    reference,
  });
}

function takeFrom(call: Call, funding: SelcomFunding): void {
  const { id, amount: taken, transfer_date, reference } = funding;
  const source = sourceOf(call, funding);
  // Only suppliers have a `supplier_name`, so its presence tells the two kinds of source apart.
  // Supplier money is spent through `spendFunds`; a bank account gets a debit line in its book.
  if ('supplier_name' in source) {
    const payment = { supplier_id: source.id, date: transfer_date, purpose: 'Selcom disbursement', amount: taken };
    spendFunds(call.var.side.records, [payment]);
    return;
  }
  // The line's `reference` is the id of the transfer, which links the two. The reference that the
  // user typed goes into `description`.
  changeBook(call.var.side.records, (lines) =>
    lines.push({
      id: randomUUID(),
      account_id: source.id,
      reference: id,
      date: transfer_date,
      created_at: new Date().toISOString(),
      direction: 'debit',
      amount: taken,
      running_balance: 0,
      posted: true,
      status: 'completed',
      category: 'selcom_funding',
      recipient: 'Selcom disbursement',
      description: reference,
      supplier_id: null,
      links: {},
    }),
  );
}

function statementOf(call: Call) {
  const { lines, books } = call.var.side.records.selcom;
  const { from, to, status, recipient, reference, type } = call.req.query();
  const dated = datedWithin(lines, ({ date }) => date, from, to);
  // Dates are compared as strings, which gives the right order only if both are written year
  // first, then month and day. Without `to` nothing counts as later, and the closing balance
  // equals the book balance.
  const later = to ? lines.filter(({ date }) => date > to) : [];
  // Undoes the later lines. With 1,000 in the books, and 300 in and 100 out after `to`, the
  // closing balance is 800. If the period itself had 500 in and 200 out, the opening balance is
  // 500.
  const closing = books - total(later, 'in') + total(later, 'out');
  // An absent filter becomes an empty string, which every text contains, so it lets all lines
  // pass. A null recipient is treated as empty text.
  const holds = (value: string | null, wanted = '') => (value ?? '').toLowerCase().includes(wanted.toLowerCase());
  const reclass = lines.find(({ transaction_type }) => transaction_type === 'opening_reclass');
  // The text filters narrow only `rows`. Balances, receipts and payments cover the whole period,
  // so they can differ from the sum of the rows shown.
  return {
    opening_balance: closing - total(dated, 'in') + total(dated, 'out'),
    receipts: total(dated, 'in'),
    payments: total(dated, 'out'),
    closing_balance: closing,
    stored_balance: books,
    rows: dated.filter(
      (line) =>
        holds(line.status, status) &&
        holds(line.recipient, recipient) &&
        holds(line.reference, reference) &&
        holds(line.transaction_type, type),
    ),
    openingReclass: { posted: true, dated: reclass?.date },
  };
}

function total(lines: readonly SelcomLine[], way: SelcomLine['direction']): number {
  return sumOf(
    lines.filter(({ direction }) => direction === way),
    ({ amount }) => amount,
  );
}
