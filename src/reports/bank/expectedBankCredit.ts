import { fieldText, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

const INVOICE_TYPE = fieldList('invoice.invoice_type', 'invoice.invoiceType');

/**
 * The amount that an invoice payment should show on the bank statement, in the invoice's currency. May include 18 %
 * VAT, although the invoice is credited without it. Null for a payment that reached no bank account.
 */
export function computeExpectedBankCreditFromInvoicePaymentTx(payment: JsonRecord): number | null {
  if (!fieldText(payment.account_id) || fieldText(payment.supplier_id)) return null;
  const [shillings, dollars] = [amountOrZero(payment.amount_paid), amountOrZero(payment.amount_paid_usd)];
  const type = firstFilledText(payment, INVOICE_TYPE).toLowerCase() || (dollars >= 1 && shillings < 1 ? 'usd' : 'tzs');
  if (type === 'usd') return dollars > 0 ? dollars : null;
  if (shillings <= 0) return null;
  // 118 / 100, because 1.18 is inexact and would lose some half shillings.
  return Math.round(type === 'tzs' && hasDepositVat(payment) ? (shillings * 118) / 100 : shillings);
}

export function hasDepositVat({ include_vat_on_bank_deposit: flag }: JsonRecord): boolean {
  return isYesValue(flag);
}
