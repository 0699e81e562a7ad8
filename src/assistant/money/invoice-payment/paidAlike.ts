import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readInvoice } from '@/records/invoices/payments/bookInvoicePayment';
import { isPaymentOf } from '@/records/invoices/payments/openPayment';
import { readInvoiceTransactions } from '@/records/invoices/payments/paymentLines';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

const hasPayments = ({ paid_amount, paid_amount_usd }: JsonRecord) =>
  parseMoneyDigitsOnly(paid_amount) > 0 || parseMoneyDigitsOnly(paid_amount_usd) > 0;

/**
 * Half of an invoice may be paid twice on one day, but mostly the same money was told twice: whoever says yes to it has to
 * know. `payment` is as it would be sent.
 */
export async function paidAlike(invoice: JsonRecord, payment: JsonRecord, token: string): Promise<string> {
  const { description: _, ...sent } = payment;
  const isComplete = fieldText(sent.account_id) !== '' || fieldText(sent.supplier_id) !== '';
  const known =
    hasPayments(invoice) && isComplete ? await readInvoice(token, fieldText(invoice.id)).catch(() => null) : null;
  return known && readInvoiceTransactions(known).some((each) => isPaymentOf(each, sent))
    ? 'Angalia: vitabu tayari vina malipo kama haya: invoice, kiasi, akaunti na tarehe ni vile vile. Andika ndio kama haya ni mengine.'
    : '';
}
