import { randomUUID } from 'node:crypto';

import { normalizeDestinationAccount } from '@/records/payouts/destinationRules';
import { findInstitution } from '@/records/payouts/institutions';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { datedWithin, sumOf } from '../listPages';
import { changeBook } from '../records/bankBook';
import type { SelcomFunding, SelcomLine } from '../records/selcomAccount';

/** What the provider takes for one payout, in TZS. */
const FEE = 1_500;

/** What fills the company's account at Selcom, its statement, and look-ups of where payouts go. */
export const selcomAccountEndpoints = endpoints()
  .get('/payments/selcom/funding-sources', (call) => {
    const { bankAccounts, suppliers } = call.var.side.records;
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
      pending: 'Pending: the transfer is noted, no books move.',
      confirmed: 'Confirmed: the source goes down once, the disbursement books go up once.',
      payoutLater: 'Payouts are sent later, from Make payment.',
    });
  })
  .get('/payments/selcom/funding', (call) => reply(call, call.var.side.records.selcom.fundings))
  .post('/payments/selcom/funding', async (call) => {
    const { fundings } = call.var.side.records.selcom;
    const body = await readBody(call);
    const reference = textField(body, 'reference');
    const known = fundings.find(({ id }) => id === textField(body, 'id'));
    if (!known && fundings.some((funding) => funding.reference === reference)) return reply(call, { duplicate: true });
    const funding = known ?? readFunding(body);
    if (!(funding.amount > 0)) return refuseFields(call, { amount: 'Enter an amount greater than zero.' });
    if (!known) fundings.unshift(funding);
    if (body.confirm === true) receive(call, funding);
    return reply(call, funding);
  })
  .post('/payments/selcom/funding/:id/confirm', (call) => {
    const funding = call.var.side.records.selcom.fundings.find(({ id }) => id === call.req.param('id'));
    if (!funding) return refuse(call, 404, 'This transfer no longer exists.');
    receive(call, funding);
    return reply(call, funding);
  })
  .get('/payments/selcom/statement', (call) => reply(call, statementOf(call)))
  .get('/payments/selcom/statement/export', (call) => {
    const { from, to, format = 'pdf' } = call.req.query();
    const text = statementOf(call).rows.map(({ date, reference, amount }) => [date, reference, amount].join('\t'));
    return reply(call, {
      file_base64: Buffer.from(text.join('\n')).toString('base64'),
      filename: `selcom-statement-${from ?? 'all'}-${to ?? 'all'}.${format}`,
    });
  })
  .get('/payments/selcom/status', (call) => reply(call, { environment: 'sandbox', liveSendAllowed: false }))
  .get('/payments/selcom/funding-map', (call) => {
    const { selcom, bankAccounts } = call.var.side.records;
    const [bank] = bankAccounts;
    return reply(call, {
      providerDisbursementAccount: { providerAvailable: selcom.available, booksBalance: selcom.books },
      harboBank: { accountNumber: bank?.account_number, matchedBalance: bank?.current_balance },
    });
  })
  .post('/payments/selcom/preview', async (call) => {
    const body = await readBody(call);
    const institution = findInstitution(textField(body, 'recipient_fi_code'));
    if (!institution) return refuse(call, 422, 'Select a supported institution first.');
    const { error } = normalizeDestinationAccount(institution, textField(body, 'recipient_account'));
    if (error) return refuse(call, 422, error);
    const amount = Number(textField(body, 'amount'));
    return reply(call, {
      lookup: { verified: true, label: `${institution.name} knows this account.` },
      lookupName: 'ASHA MWAKALINGA',
      amount,
      fees: { known: true, amount: FEE },
      totalDebit: { known: true, amount: amount + FEE },
      funding: { source: 'Selcom disbursement' },
    });
  });

function readFunding(body: Readonly<Record<string, unknown>>): SelcomFunding {
  return {
    id: textField(body, 'id'),
    source_kind: textField(body, 'source_kind'),
    source_id: textField(body, 'source_id'),
    destination_account_id: 'Selcom disbursement',
    amount: Number(textField(body, 'amount')),
    currency: textField(body, 'currency'),
    transfer_date: textField(body, 'transfer_date'),
    reference: textField(body, 'reference'),
    proof_name: textField(body, 'proof_name') || null,
    status: 'pending',
    books_posted: false,
  };
}

/** Moves the books, once. */
function receive(call: Call, funding: SelcomFunding): void {
  if (funding.status === 'confirmed') return;
  funding.status = 'confirmed';
  funding.books_posted = true;
  const { records } = call.var.side;
  const { id, source_id, transfer_date, amount, reference } = funding;
  records.selcom.books += amount;
  records.selcom.lines.unshift({
    id,
    date: transfer_date,
    transaction_type: 'deposit',
    status: 'completed',
    direction: 'in',
    amount,
    recipient: null,
    reference,
  });
  const supplier = records.suppliers.find((one) => one.id === source_id);
  if (supplier) {
    supplier.used_amount += amount;
    supplier.available_amount -= amount;
    return;
  }
  changeBook(records, (lines) =>
    lines.push({
      id: randomUUID(),
      account_id: source_id,
      reference: id,
      date: transfer_date,
      created_at: new Date().toISOString(),
      direction: 'debit',
      amount,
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
  const later = to ? lines.filter(({ date }) => date > to) : [];
  const closing = books - total(later, 'in') + total(later, 'out');
  const holds = (value: string | null, wanted = '') => (value ?? '').toLowerCase().includes(wanted.toLowerCase());
  const reclass = lines.find(({ transaction_type }) => transaction_type === 'opening_reclass');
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
