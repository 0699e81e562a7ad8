/*
 * Lists, books, corrects and deletes customers' payments while keeping four sets of records in
 * step: payments, supplier funds, bank lines and invoices. Creating and correcting both go through
 * book, which builds the complete payment and checks it before anything is changed. It then hands
 * the old and new versions to replacePayment, which deletion calls directly with no new version.
 * Invoice totals are worked out again from the full list of payments, so the list has to be
 * updated first.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, reply } from '../call';
import { day, flag, idIn, optional, quantity, readFields, recordAt, text, unchanged, wrongField } from '../fields';
import { changeFunds } from '../funds';
import { sumOf } from '../listPages';
import type { BankAccount } from '../records/bankAccounts';
import { changeBook } from '../records/bankBook';
import type { BankLine } from '../records/bankLines';
import type { InvoicePayment } from '../records/invoicePayments';
import type { Invoice } from '../records/invoices';
import type { Records } from '../records/records';

/** Customers' payments. Each change also updates the invoice and the account or supplier's funds. */
export const invoicePaymentEndpoints = endpoints()
  .get('/revenues/invoice-payments', (call) =>
    reply(
      call,
      call.var.side.records.invoicePayments.map(({ invoice: _invoice, ...payment }) => payment),
    ),
  )
  .post('/transactions/update/transaction/:id', async (call) => {
    const payment = paymentAt(call);
    // The invoice inside the payment is a copy, which replacePayment refreshes after every change
    // to that invoice's payments.
    return book(call, payment.invoice, payment);
  })
  .post('/transactions/:invoiceId', async (call) =>
    book(call, recordAt(call, call.var.side.records.invoices, 'invoice', 'invoiceId')),
  )
  .delete('/transactions/:id', (call) => {
    replacePayment(call.var.side.records, paymentAt(call), null);
    return reply(call, null, 'Deleted.');
  });

function paymentAt(call: Call): InvoicePayment {
  return recordAt(call, call.var.side.records.invoicePayments, 'payment');
}

/** Books a new payment or corrects one. Fields missing from a correction don't change. */
async function book(call: Call, invoice: Invoice, before: InvoicePayment | null = null) {
  const { records } = call.var.side;
  // The payment type is required only for a new payment. Its value isn't stored; book only looks
  // at whether it was sent.
  const { payment_type_id: names, ...sent } = await readFields(call, {
    payment_type_id: before ? optional(text) : text,
    account_id: optional(idIn(records.bankAccounts)),
    supplier_id: optional(idIn(records.suppliers)),
    amount_paid: unchanged(quantity),
    amount_paid_usd: unchanged(quantity),
    include_vat_on_bank_deposit: unchanged(flag),
    payment_date: day,
    description: unchanged(optional(text)),
  });
  const { attachment } = await readBody(call);
  // Without an uploaded file this is false, and spreading false adds nothing, so an earlier
  // attachment stays.
  const file = attachment instanceof File && {
    attachment_name: attachment.name,
    attachment_url: 'https://files.harbo.test/proof',
  };
  // If a payment type was sent, both ids come from the request, so moving a payment from an
  // account to a supplier clears the account. Otherwise both come from the earlier payment, and
  // ids in the request are ignored.
  const { account_id = null, supplier_id = null } = names ? sent : (before ?? {});
  // A correction keeps its id and creation time. An undefined description keeps the earlier text,
  // while null becomes an empty string.
  const payment: InvoicePayment = {
    id: before?.id ?? randomUUID(),
    invoice_id: invoice.id,
    invoice_number: invoice.invoice_number,
    account_id,
    supplier_id,
    amount_paid: sent.amount_paid ?? before?.amount_paid ?? 0,
    amount_paid_usd: sent.amount_paid_usd ?? before?.amount_paid_usd ?? 0,
    include_vat_on_bank_deposit: sent.include_vat_on_bank_deposit ?? before?.include_vat_on_bank_deposit ?? false,
    payment_date: sent.payment_date,
    description: sent.description === undefined ? before?.description : (sent.description ?? ''),
    attachment_name: before?.attachment_name,
    attachment_url: before?.attachment_url,
    ...file,
    created_at: before?.created_at ?? new Date().toISOString(),
    invoice,
  };
  if (payment.amount_paid + payment.amount_paid_usd === 0) {
    throw wrongField('amount_paid', 'The amount must be greater than 0.');
  }
  // The two sides are equal when both ids are set or both are missing, so exactly one receiver
  // gets through.
  if (!account_id === !supplier_id)
    throw wrongField('account_id', 'Choose one account or supplier that received the money.');
  const account = records.bankAccounts.find(({ id }) => id === account_id);
  // A line is built only to see its amount in the account's currency. A payment of 50,000 in
  // amount_paid and 0 in amount_paid_usd gives 0 for a USD account and is refused.
  if (account && lineOf(payment, account).amount === 0) {
    const { account_name, currency } = account;
    throw wrongField('account_id', `${account_name} is ${currency}, and this payment is not. Choose another account.`);
  }
  // A correction may reuse its own earlier amount. With a total of 1,000 and a single payment of
  // 400, unpaid_amount is 600, and the corrected payment can go up to 1,000.
  const owed = invoice.unpaid_amount + (before?.amount_paid ?? 0);
  if (payment.amount_paid > owed) throw wrongField('amount_paid', 'The payment is more than the invoice still owes.');
  // Every check has to come before this call, because it changes several records one after
  // another.
  replacePayment(records, before, payment);
  const { invoice: _invoice, ...saved } = payment;
  return reply(call, saved, 'Saved.');
}

/**
 * Without before it adds, without after it deletes, and with both it corrects.
 */
function replacePayment(records: Records, before: InvoicePayment | null, after: InvoicePayment | null): void {
  const { invoicePayments, invoices } = records;
  // Only payments to a supplier move funds. Correcting 400 to 300 gives two entries, -400 and
  // +300, which also works when the supplier changes.
  const received = (payment: InvoicePayment | null, sign: 1 | -1) => {
    if (!payment?.supplier_id) return [];
    const { supplier_id, payment_date: date, invoice_number, amount_paid } = payment;
    return [{ supplier_id, date, purpose: `Invoice ${invoice_number}`, amount: sign * amount_paid }];
  };
  changeFunds(records, [...received(before, -1), ...received(after, 1)]);
  // A corrected payment keeps its place in the list, and a new one goes to the end.
  const place = before ? invoicePayments.indexOf(before) : invoicePayments.length;
  invoicePayments.splice(place, before ? 1 : 0, ...(after ? [after] : []));
  changeBook(records, (lines) => {
    // The bank line of a payment is found by its reference, which lineOf sets to the payment's id.
    const line = lines.findIndex(({ reference }) => reference === before?.id);
    const account = records.bankAccounts.find(({ id }) => id === after?.account_id);
    // A corrected line keeps its id. If there was no line, the index is -1, the id is undefined
    // and lineOf makes a new one.
    const paidIn = after && account ? [lineOf(after, account, lines[line]?.id)] : [];
    // When the money now goes to a supplier or the payment is deleted, paidIn is empty, so the old
    // line is only removed.
    if (line >= 0) lines.splice(line, 1, ...paidIn);
    else lines.push(...paidIn);
  });
  const invoiceId = (after ?? before)?.invoice_id;
  const at = invoices.findIndex(({ id }) => id === invoiceId);
  const invoice = invoices[at];
  // If the invoice is no longer in the list, the changes above stand and there is nothing to
  // settle.
  if (!invoice) return;
  const settled = settledBy(
    invoice,
    invoicePayments.filter(({ invoice_id }) => invoice_id === invoiceId),
  );
  invoices[at] = settled;
  // Each payment carries its own copy of the invoice, so all payments of this invoice get the new
  // one. A later correction starts from that copy.
  for (const [index, payment] of invoicePayments.entries()) {
    if (payment.invoice_id === invoiceId) invoicePayments[index] = { ...payment, invoice: settled };
  }
}

function settledBy(invoice: Invoice, payments: readonly InvoicePayment[]): Invoice {
  const paid_amount = sumOf(payments, (payment) => payment.amount_paid);
  const paid_amount_usd = sumOf(payments, (payment) => payment.amount_paid_usd);
  // An overpayment shows as 0 owed, not as a negative amount.
  const unpaid_amount = Math.max(0, invoice.total_amount - paid_amount);
  const unpaid_amount_usd = Math.max(0, invoice.total_amount_usd - paid_amount_usd);
  // Less than one unit left counts as settled, so a remainder of 0.5 is paid. Both currencies must
  // be settled.
  const status = unpaid_amount < 1 && unpaid_amount_usd < 1 ? 'paid' : 'open';
  return { ...invoice, paid_amount, paid_amount_usd, unpaid_amount, unpaid_amount_usd, status };
}

/** The account line for a payment, in the account's currency. The invoice's currency may differ. */
function lineOf(payment: InvoicePayment, account: BankAccount, id: string = randomUUID()): BankLine {
  const { invoice, payment_date: date } = payment;
  const amount = account.currency === 'USD' ? payment.amount_paid_usd : payment.amount_paid;
  // VAT of 18% is added on top. For 100,000 it is 18,000, so the line's amount is 118,000 and
  // amount_without_vat is 100,000. Without VAT that second field stays undefined.
  const vat = payment.include_vat_on_bank_deposit ? Math.round(amount * 0.18) : 0;
  return {
    id,
    account_id: account.id,
    reference: payment.id,
    date,
    created_at: payment.created_at,
    direction: 'credit',
    amount: amount + vat,
    amount_without_vat: vat ? amount : undefined,
    running_balance: 0,
    posted: true,
    status: 'completed',
    category: 'invoice_payment',
    recipient: invoice.customer_name,
    description: payment.description ?? null,
    supplier_id: null,
    links: { invoice_id: invoice.id, route_id: invoice.route_id },
  };
}
