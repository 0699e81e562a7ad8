import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent, joinFilled } from '@/core/json/recordFields';
import { compareTexts } from '@/core/text/compareTexts';

import { cell, parseMoneyForExport } from '@/records/invoices/invoiceCells';
import { normalizeInvoiceListRow } from '@/records/invoices/invoiceListRow';

/** Marks a line that stands for all payments, if the server sends only their sum. */
const SYNTHETIC = 'synthetic-paid:';

const PAYMENTS = fieldList('transaction', 'transactions', 'payment_transactions');
const PAID_ON = fieldList('payment_date', 'created_at');
const LAST_PAID_ON = fieldList('payment_date', 'invoice_date', 'date');
const LABEL = fieldList(
  'payment_name',
  'payment_type.payment_name',
  'payment_type.name',
  'payment_type.type_name',
  'description',
);
const SUPPLIER = fieldList('supplier_name', 'supplier.supplier_name', 'supplier.name');
const BANK = fieldList('bank_name', 'account.bank_name');
const ACCOUNT = fieldList('account_name', 'account.account_name');
const FIRST = /advance|first|partial|deposit|prepay/;
const SECOND = /balance|second|final|remainder|settle|closing/;

/** Rows of a list don't have their payments. Load the full invoice first. */
export function readInvoiceTransactions(invoice: JsonRecord): readonly JsonRecord[] {
  return readPaymentRecords(firstPresent(invoice, PAYMENTS));
}

/** The server sends one payment as an object, and several as a list, sometimes inside `data`. */
export function readPaymentRecords(payments: unknown): readonly JsonRecord[] {
  if (isJsonRecord(payments) && Array.isArray(payments.data)) return readRecords(payments.data);
  return readRecords(Array.isArray(payments) ? payments : [payments]);
}

/** True if the server sent the invoice's payments, even if there are none. */
export function hasInvoiceTransactionData(invoice: JsonRecord): boolean {
  return firstPresent(invoice, PAYMENTS) !== undefined;
}

/** The payments, or a single line if the server sends only their sum. */
export function readInvoiceTransactionsWithFallback(row: JsonRecord): readonly JsonRecord[] {
  const payments = readInvoiceTransactions(row);
  if (payments.length > 0) return payments;
  const invoice = normalizeInvoiceListRow(row);
  const [tzs, usd] = [invoice.paid_amount, invoice.paid_amount_usd].map((paid) => parseMoneyForExport(paid) ?? 0);
  if (!(tzs && tzs > 0) && !(usd && usd > 0)) return [];
  return [
    {
      id: `${SYNTHETIC}${cell(invoice, 'id') || 'invoice'}`,
      amount_paid: tzs,
      amount_paid_usd: usd,
      payment_date: firstFilledText(invoice, LAST_PAID_ON) || cell(invoice, 'updated_at').slice(0, 10),
      description: '',
      payment_name: 'Recorded on invoice (no per-payment rows)',
      payment_type: null,
    },
  ];
}

export function isSyntheticPayment(payment: JsonRecord): boolean {
  return cell(payment, 'id').startsWith(SYNTHETIC);
}

/** By date, then by id. Payments without a date come last. */
export function sortTransactionsChrono(payments: readonly JsonRecord[]): readonly JsonRecord[] {
  const day = (payment: JsonRecord) => transactionDateYmd(payment) || '~';
  return [...payments].sort((a, b) => {
    const [dayA, dayB] = [day(a), day(b)];
    if (dayA !== dayB && (dayA === '~' || dayB === '~')) return dayA === '~' ? 1 : -1;
    return compareTexts(dayA, dayB) || compareTexts(cell(a, 'id'), cell(b, 'id'));
  });
}

export function transactionDateYmd(payment: JsonRecord): string {
  return firstFilledText(payment, PAID_ON).slice(0, 10);
}

export function transactionPaymentLabel(payment: JsonRecord): string {
  return firstFilledText(payment, LABEL) || 'Payment';
}

/** "Supplier", "Bank" or "Cash". If we can't tell, the payment's own name. */
export function transactionPaidViaKind(payment: JsonRecord): string {
  const label = transactionPaymentLabel(payment);
  const says = (word: string) => label.toLowerCase().includes(word);
  if (cell(payment, 'supplier_id') || firstFilledText(payment, SUPPLIER)) return 'Supplier';
  if (cell(payment, 'account_id') || bankOf(payment) || says('bank')) return 'Bank';
  if (says('supplier')) return 'Supplier';
  return says('cash') ? 'Cash' : label;
}

/** The supplier or the bank account that the payment went through. */
export function transactionPaidViaName(payment: JsonRecord): string {
  const kind = transactionPaidViaKind(payment);
  if (kind === 'Supplier') return firstFilledText(payment, SUPPLIER) || '—';
  return kind === 'Bank' ? bankOf(payment) || '—' : '';
}

function bankOf(payment: JsonRecord): string {
  return joinFilled([firstFilledText(payment, BANK), firstFilledText(payment, ACCOUNT)], ' · ');
}

interface FirstAndSecond {
  readonly first?: JsonRecord;
  readonly second?: JsonRecord;
}

/** Finds the advance and the balance payment by their names, or else by their order. */
export function pickFirstSecondPayments(payments: readonly JsonRecord[]): FirstAndSecond {
  const named = (names: RegExp) =>
    payments.find((payment) => names.test(transactionPaymentLabel(payment).toLowerCase()));
  const advance = named(FIRST);
  const first = advance ?? payments[0];
  const other = payments.find((payment) => payment !== first);
  const balance = named(SECOND);
  // A payment whose name fits both counts as the advance.
  const second = balance && balance === advance ? other : (balance ?? other);
  return { first, second: second === first ? undefined : second };
}

/** True if part of the invoice is unpaid. */
export function invoiceHasOutstanding(invoice: JsonRecord): boolean {
  return [invoice.unpaid_amount, invoice.unpaid_amount_usd].some((amount) => (parseMoneyForExport(amount) ?? 0) > 0);
}
