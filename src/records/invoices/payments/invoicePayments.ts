import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { inferUsdToTshRateFromAmounts } from '@/core/money/exchange';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import type { DualAmount, InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { calculateShillingVat, normalizeInvoicePayBankLedgerCurrency } from '@/records/invoices/invoiceMoney';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { readPaymentRecords } from './paymentLines';

/** The amount to pay in both currencies, and the exchange rate if both are known. */
export interface InvoicePaymentFx extends DualAmount {
  readonly rate: number | null;
}

export interface InvoicePaymentAttachment {
  readonly label: string;
  readonly url: string;
}

type PaymentCurrency = InvoiceCurrency | 'both';

interface PaymentSummary {
  readonly paymentType: 'bank' | 'supplier';
  readonly currencyMode: PaymentCurrency;
  readonly effectiveTzs: number;
  readonly effectiveUsd: number;
  readonly includeVatOnBankDeposit: boolean;
}

const ATTACHMENT = fieldList('attachment_name', 'file_name', 'filename', 'document_name');
const PAID_ON = fieldList('payment_date', 'date');

/** The unpaid amounts, or the totals if nothing is unpaid. */
export function invoicePaymentFxFromInvoiceRow(invoice: JsonRecord): InvoicePaymentFx {
  const unpaid = pairOf(invoice.unpaid_amount, invoice.unpaid_amount_usd);
  const isPaid = unpaid.tzs <= 0 && unpaid.usd <= 0;
  const { tzs, usd } = isPaid ? pairOf(invoice.total_amount, invoice.total_amount_usd) : unpaid;
  return { tzs, usd, rate: inferUsdToTshRateFromAmounts(tzs, usd) };
}

function pairOf(tzs: unknown, usd: unknown): DualAmount {
  return { tzs: parseMoneyDigitsOnly(tzs), usd: parseMoneyDigitsOnly(usd) };
}

/** What the bank statement will show, and how much of it goes to the invoice. */
export function buildInvoicePaymentBreakdownLines(payment: PaymentSummary): readonly string[] {
  const { effectiveTzs: tzs, effectiveUsd: usd } = payment;
  const invoice = `Toward invoice · ${formatInvoiceDualCurrencyLine(tzs, usd)}`;
  if (payment.paymentType !== 'bank') return [invoice];
  const deposit = 'Bank deposit (statement credit) · ';
  if (payment.currencyMode === 'usd') return [deposit + formatMoneyWhole(usd, 'USD'), invoice];
  const hasVat = payment.includeVatOnBankDeposit && tzs > 0;
  const parts = [
    formatMoneyWhole(hasVat ? tzs + calculateShillingVat(tzs) : tzs),
    hasVat && `Net applied to invoice: ${formatMoneyWhole(tzs)}`,
    usd > 0 && `USD on invoice: ${formatWhole(usd)}`,
  ];
  return [deposit + joinFilled(parts, ' · '), invoice];
}

/** One amount in both currencies, such as "TZS 2,600,000 · USD 1,000". */
export function formatInvoiceDualCurrencyLine(tzs: unknown, usd: unknown): string {
  return `${formatMoneyWhole(parseMoneyDigitsOnly(tzs))} · ${formatMoneyWhole(parseMoneyDigitsOnly(usd), 'USD')}`;
}

/** VAT can only be paid together with an invoice in shillings. */
export function invoiceListRowEligibleForBankVat18(invoice: JsonRecord): boolean {
  const type = fieldText(invoice.invoice_type).toLowerCase();
  if (type === 'usd' || type === 'tzs') return type === 'tzs';
  const { tzs, usd } = invoicePaymentFxFromInvoiceRow(invoice);
  return tzs > 0 && usd <= 0;
}

/** The documents attached to an invoice's payments, without duplicates. */
export function readInvoicePaymentAttachments(invoice: JsonRecord): readonly InvoicePaymentAttachment[] {
  const nested = isJsonRecord(invoice.invoice) ? invoice.invoice : {};
  const payments = [invoice.transaction, invoice.transactions, nested.transaction, nested.transactions].flatMap(
    readPaymentRecords,
  );
  const labels = new Map<string, string>();
  for (const payment of payments) {
    const url = fieldText(payment.attachment_url);
    if (url && !labels.has(url)) labels.set(url, attachmentLabel(payment));
  }
  return [...labels].map(([url, label]) => ({ label, url }));
}

function attachmentLabel(payment: JsonRecord): string {
  const [tzs, usd] = [fieldText(payment.amount_paid), fieldText(payment.amount_paid_usd)];
  return joinFilled(
    [
      firstFilledText(payment, ATTACHMENT) || 'Support',
      firstFilledText(payment, PAID_ON),
      tzs && `TSH ${tzs}`,
      usd && `USD ${usd}`,
    ],
    ' • ',
  );
}

/** The account that receives the payment, such as "TZS account · Balance TZS 1,250,000". */
export function summarizeInvoicePayBankLedgerRow(account: JsonRecord): string {
  const currency = normalizeInvoicePayBankLedgerCurrency(account.currency);
  const balance = amountValue(account.current_balance);
  const shown = Number.isFinite(balance) ? formatWhole(Math.abs(balance)) : '—';
  return `${currency} account · Balance ${currency} ${shown}`;
}
