/*
 * Books one identified bank line as an invoice payment, a transfer between own accounts or a
 * top-up of a supplier's funds. An invoice goes its own way through payInvoice; the other two
 * differ only in path and body and share one submission. Each request runs through the caller's
 * sendOnce under a name, and its isEarlier decides whether the outcome is "booked" or "there". A
 * supplier's order is paid last, as it draws on the top-up, and its failure comes back as a reason
 * instead of an error.
 */
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { deriveCashTransferExchangeType } from '@/core/money/exchange';
import { bookInvoicePayment } from '@/records/invoices/payments/bookInvoicePayment';
import { orderPayments, readOrderPaymentVerdict } from '@/records/orders/orderPayments';
import { buildMovementSubmission, type MovementPaths, TOPUP_PATHS } from '@/records/treasury/buildMovementSubmission';

import type { SendOnce } from '../money/confirmAndPost';
import { paymentFields } from './paidInvoices';
import type { Posting } from './postingPlans';
import type { BankReconDraft, OwnTransfer, PaidInvoice, PaidSupplier } from './reconciliationTypes';

const TRANSFER_PATHS: MovementPaths = ['/cash-transfers', '/cash-transfer'];

interface Booked {
  readonly outcome: 'booked' | 'there';
  /** What is still open after booking, such as an unpaid order. Otherwise empty. */
  readonly reason: string;
}

type Account = Pick<BankReconDraft, 'accountId' | 'currency'>;

/** Accounts in different currencies have different amounts. */
function transferBody(
  { amount, finding }: Posting,
  { id, amount: moved, rate }: OwnTransfer,
  { accountId, currency }: Account,
): JsonRecord {
  const isOut = (finding.bankLine?.debit ?? 0) > 0;
  // A rate marks two currencies, so the other account then holds the other one of USD and TZS. For
  // 1,000 USD going out at 2,600, with 2,600,000 moved, from and to are USD and TZS, sent is 1,000
  // and received 2,600,000.
  const other = rate === undefined ? currency : currency === 'USD' ? 'TZS' : 'USD';
  const [from, to] = isOut ? [currency, other] : [other, currency];
  const [sent, received] = isOut ? [amount, moved] : [moved, amount];
  return {
    from_account_id: isOut ? accountId : id,
    to_account_id: isOut ? id : accountId,
    amount: sent,
    exchange_type: deriveCashTransferExchangeType(from, to),
    ...(rate !== undefined && { converted_amount: received, rate: Math.round(rate) }),
  };
}

async function payInvoice(
  token: string,
  { date, notes }: Posting,
  invoice: PaidInvoice,
  description: string,
  name: string,
  { accountId }: Account,
  sendOnce: SendOnce,
): Promise<Booked> {
  const fields = paymentFields(invoice, accountId, date, description);
  const { isEarlier } = await sendOnce.book(
    notes,
    async (form) => {
      const payment = { fields, file: null, form, invoiceName: invoice.number };
      const booked = await bookInvoicePayment(token, invoice.id, payment);
      return { record: { ...booked.amounts }, isEarlier: booked.isEarlier };
    },
    name,
  );
  return { outcome: isEarlier ? 'there' : 'booked', reason: '' };
}

/** Pays the order from the supplier's funds, after their top-up. Returns an error text if this fails. */
async function payOrder({ order, label }: PaidSupplier, name: string, sendOnce: SendOnce): Promise<string> {
  if (!order) return '';
  try {
    const payment = orderPayments([order.id], `${label} · ${order.number}`);
    // The top-up has taken the plain name, so the order goes under one of its own.
    await sendOnce.submit({ ...payment, judge: readOrderPaymentVerdict }, `${name}:order`);
    return '';
  } catch (error) {
    // The top-up stands by now, so throwing would tell the caller that nothing was booked. If
    // parseApiError gives no text, trim drops the space behind the colon.
    return `Pesa imefika kwa supplier, lakini kwenye mfumo order ${order.number} bado inaonekana haijalipwa: ${parseApiError(error, '')}`.trim();
  }
}

/** Sends the same requests as the forms for payments, top-ups and transfers. Throws if nothing was booked. */
export async function bookIdentifiedPayment(
  token: string,
  posting: Posting,
  name: string,
  account: Account,
  sendOnce: SendOnce,
): Promise<Booked> {
  const { date, amount, notes, finding, invoice, supplier, transfer } = posting;
  const description = finding.bankLine?.narration ?? notes;
  if (invoice) return payInvoice(token, posting, invoice, description, name, account, sendOnce);
  // The converted amount of a top-up uses the unrounded rate: 100 USD at 2,605.4 give 260,540
  // beside a rate of 2,605. Without a rate, all three exchange fields stay out.
  const [paths, moved] = transfer
    ? [TRANSFER_PATHS, transferBody(posting, transfer, account)]
    : [
        TOPUP_PATHS,
        {
          from_account_id: account.accountId,
          supplier_id: supplier?.id,
          amount,
          ...(supplier?.rate && {
            exchange_type: deriveCashTransferExchangeType('USD', 'TZS'),
            converted_amount: Math.round(amount * supplier.rate),
            rate: Math.round(supplier.rate),
          }),
        },
      ];
  const submission = buildMovementSubmission(token, paths, { ...moved, date, description });
  const { isEarlier } = await sendOnce.submit({ ...submission, title: notes }, name);
  // The order is tried even if the top-up was there already, so a repeated run can still settle
  // it.
  return {
    outcome: isEarlier ? 'there' : 'booked',
    reason: supplier ? await payOrder(supplier, name, sendOnce) : '',
  };
}
