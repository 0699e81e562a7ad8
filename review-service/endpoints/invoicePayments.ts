import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { sumOf } from '../listPages';
import { changeBook } from '../records/bankBook';
import type { BankLine } from '../records/bankLines';
import type { InvoicePayment } from '../records/invoicePayments';
import type { Invoice } from '../records/invoices';
import type { Records } from '../records/records';
import { fund } from './cashMovements';

type Body = Readonly<Record<string, unknown>>;

/** What customers pay on their invoices. The invoice, the account and the supplier's funds follow each change. */
export const invoicePaymentEndpoints = endpoints()
  .post('/transactions/update/transaction/:id', async (call) => {
    const { records } = call.var.side;
    const payment = records.invoicePayments.find(({ id }) => id === call.req.param('id'));
    if (!payment) return refuse(call, 404, 'This payment no longer exists.');
    return book(call, payment.invoice, await sentFields(call), payment);
  })
  .post('/transactions/:invoiceId', async (call) => {
    const invoice = call.var.side.records.invoices.find(({ id }) => id === call.req.param('invoiceId'));
    if (!invoice) return refuse(call, 404, 'This invoice no longer exists.');
    return book(call, invoice, await sentFields(call));
  })
  .delete('/transactions/:id', (call) => {
    const { records } = call.var.side;
    const payment = records.invoicePayments.find(({ id }) => id === call.req.param('id'));
    if (!payment) return refuse(call, 404, 'This payment no longer exists.');
    replacePayment(records, payment, null);
    return reply(call, null, 'Deleted.');
  });

/** A payment with a file comes as a form. */
async function sentFields(call: Call): Promise<Body> {
  return call.req.header('content-type')?.includes('multipart') ? call.req.parseBody() : readBody(call);
}

function book(call: Call, invoice: Invoice, body: Body, before: InvoicePayment | null = null) {
  const { records } = call.var.side;
  const amount = (field: 'amount_paid' | 'amount_paid_usd') =>
    field in body ? Number(textField(body, field)) : (before?.[field] ?? 0);
  const source = (field: 'account_id' | 'supplier_id') =>
    'payment_type_id' in body ? textField(body, field) || null : (before?.[field] ?? null);
  const payment: InvoicePayment = {
    id: before?.id ?? randomUUID(),
    invoice_id: invoice.id,
    invoice_number: invoice.invoice_number,
    account_id: source('account_id'),
    supplier_id: source('supplier_id'),
    amount_paid: amount('amount_paid'),
    amount_paid_usd: amount('amount_paid_usd'),
    include_vat_on_bank_deposit:
      'include_vat_on_bank_deposit' in body
        ? [true, '1'].some((yes) => yes === body.include_vat_on_bank_deposit)
        : (before?.include_vat_on_bank_deposit ?? false),
    payment_date: textField(body, 'payment_date') || (before?.payment_date ?? ''),
    description: 'description' in body ? textField(body, 'description') : before?.description,
    attachment_name: body.attachment instanceof File ? body.attachment.name : before?.attachment_name,
    attachment_url: body.attachment instanceof File ? 'https://files.harbo.test/proof' : before?.attachment_url,
    created_at: before?.created_at ?? new Date().toISOString(),
    invoice,
  };
  if (!(payment.amount_paid > 0 || payment.amount_paid_usd > 0)) {
    return refuseFields(call, { amount_paid: 'The amount must be greater than 0.' });
  }
  const isKnown = payment.account_id
    ? records.bankAccounts.some(({ id }) => id === payment.account_id)
    : records.suppliers.some(({ id }) => id === payment.supplier_id);
  if (!isKnown) return refuseFields(call, { account_id: 'Choose the account that received the money.' });
  const owed = invoice.unpaid_amount + (before?.amount_paid ?? 0);
  if (payment.amount_paid > owed) return refuse(call, 422, 'The payment is more than the invoice still owes.');
  replacePayment(records, before, payment);
  const { invoice: _invoice, ...saved } = payment;
  return reply(call, saved, 'Saved.');
}

function replacePayment(records: Records, before: InvoicePayment | null, after: InvoicePayment | null): void {
  const { invoicePayments, invoices, suppliers } = records;
  const place = before ? invoicePayments.indexOf(before) : invoicePayments.length;
  invoicePayments.splice(place, before ? 1 : 0, ...(after ? [after] : []));
  for (const [payment, sign] of [
    [before, -1],
    [after, 1],
  ] as const) {
    const supplier = suppliers.find(({ id }) => id === payment?.supplier_id);
    if (supplier && payment) fund(supplier, sign * payment.amount_paid);
  }
  changeBook(records, (lines) => {
    const line = lines.findIndex(({ reference }) => reference === before?.id);
    const paidIn = after?.account_id ? [lineOf(after, after.account_id, lines[line]?.id)] : [];
    if (line >= 0) lines.splice(line, 1, ...paidIn);
    else lines.push(...paidIn);
  });
  const invoiceId = (after ?? before)?.invoice_id;
  const at = invoices.findIndex(({ id }) => id === invoiceId);
  const invoice = invoices[at];
  if (!invoice) return;
  const settled = settledBy(
    invoice,
    invoicePayments.filter(({ invoice_id }) => invoice_id === invoiceId),
  );
  invoices[at] = settled;
  for (const [index, payment] of invoicePayments.entries()) {
    if (payment.invoice_id === invoiceId) invoicePayments[index] = { ...payment, invoice: settled };
  }
}

function settledBy(invoice: Invoice, payments: readonly InvoicePayment[]): Invoice {
  const paid_amount = sumOf(payments, (payment) => payment.amount_paid);
  const paid_amount_usd = sumOf(payments, (payment) => payment.amount_paid_usd);
  const unpaid_amount = Math.max(0, invoice.total_amount - paid_amount);
  const unpaid_amount_usd = Math.max(0, invoice.total_amount_usd - paid_amount_usd);
  const status = unpaid_amount < 1 && unpaid_amount_usd < 1 ? 'paid' : 'open';
  return { ...invoice, paid_amount, paid_amount_usd, unpaid_amount, unpaid_amount_usd, status };
}

function lineOf(payment: InvoicePayment, account_id: string, id: string = randomUUID()): BankLine {
  const { invoice, payment_date: date } = payment;
  const amount = payment.amount_paid_usd || payment.amount_paid;
  const vat = payment.include_vat_on_bank_deposit ? Math.round(amount * 0.18) : 0;
  return {
    id,
    account_id,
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
