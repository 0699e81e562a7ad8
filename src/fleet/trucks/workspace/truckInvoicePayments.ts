import { fieldText, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import {
  fieldList,
  fieldTexts,
  firstFilledText,
  firstPresentText,
  joinFilled,
  nestedRecord,
  prefixFields,
} from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';
import { calculateShillingVat } from '@/records/invoices/invoiceMoney';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { readPaymentRecords } from '@/records/invoices/payments/paymentLines';
import { readTimestamp } from '@/records/rowDates';
import { formatExportDateCell } from '@/reports/writers/exportDates';

type Rows = readonly JsonRecord[];

const ID = fieldList('id', 'invoice_id');
const KEYS = fieldList('invoice_number', 'invoiceNumber', 'id', 'invoice_id', 'reference', 'invoice_reference');
const PAYMENT_ID = fieldList('id', 'transaction_id');
const PAID_ON = fieldList('payment_date', 'created_at');
const OF_INVOICE = fieldList('invoice_id', 'invoiceId', 'invoice.id', 'invoice.invoice_id');
const OF_NUMBER = fieldList('invoice_number', 'invoiceNumber', 'invoice.invoice_number', 'invoice.invoiceNumber');
const TYPE_ID = fieldList('payment_type_id', 'payment_name');
const TYPE = fieldList('payment_type.payment_name', 'payment_name', 'transaction_payment_name');
const ACCOUNT = fieldList(...prefixFields('account', ['bank_name', 'account_name', 'account_number']));
const BANK = fieldList('bank_name');
const ACCOUNT_NAME = fieldList('account_name', 'transaction_account_name');
const SUPPLIER = fieldList('supplier.supplier_name', 'supplier.name', 'supplier_name', 'transaction_supplier_name');

/** Makes different spellings equal: "000-050", "0050" and "50" all become "50". */
export function normalizeInvoiceSearchText(text: string): string {
  return text
    .trim()
    .toLowerCase()
    .replace(/[\s/_-]+/g, '')
    .replace(/^0+(?=\d)/, '');
}

export function readTruckInvoiceId(invoice: JsonRecord): string {
  return firstFilledText(invoice, ID);
}

const searchKeys = memoizeByObject((invoice: JsonRecord) =>
  fieldTexts(invoice, KEYS).map(normalizeInvoiceSearchText).filter(Boolean),
);

/** Finds the invoices whose number contains the search text. Exact matches come first. */
export function searchInvoicesByNumber(invoices: Rows, text: string): Rows {
  const wanted = normalizeInvoiceSearchText(text);
  if (!wanted) return [];
  const found = invoices.filter((invoice) => searchKeys(invoice).some((key) => key.includes(wanted)));
  const isExact = (invoice: JsonRecord) => normalizeInvoiceSearchText(readInvoiceNumber(invoice)) === wanted;
  return [...found.filter(isExact), ...found.filter((invoice) => !isExact(invoice))];
}

function paidAt(payment: JsonRecord): number {
  return readTimestamp(firstPresentText(payment, PAID_ON)) ?? 0;
}

/** Removes duplicate payments, and sorts the rest from the oldest to the newest. */
function inOrder(payments: Rows, keyOf: (payment: JsonRecord) => string): Rows {
  const seen = new Set<string>();
  const once = payments.filter((payment) => {
    const key = keyOf(payment);
    if (!key) return true;
    const isNew = !seen.has(key);
    seen.add(key);
    return isNew;
  });
  return once.sort((a, b) => paidAt(a) - paidAt(b));
}

/** The payments that are part of the invoice's own record. */
export function collectInvoicePaymentTransactions(invoice: JsonRecord): Rows {
  const nested = nestedRecord(invoice, 'invoice');
  const pools = [invoice.transaction, invoice.transactions, nested?.transaction, nested?.transactions];
  return inOrder(pools.flatMap(readPaymentRecords), ({ id }) => fieldText(id));
}

/** All payments of an invoice: those in its own record, and those among the truck's transactions. */
export function searchedInvoicePayments(invoice: JsonRecord | undefined, transactions: Rows): Rows {
  if (!invoice) return [];
  const id = readTruckInvoiceId(invoice);
  const number = normalizeInvoiceSearchText(readInvoiceNumber(invoice));
  const isOfInvoice = (payment: JsonRecord) =>
    (id !== '' && fieldTexts(payment, OF_INVOICE).includes(id)) ||
    (number !== '' && fieldTexts(payment, OF_NUMBER).some((text) => normalizeInvoiceSearchText(text) === number));
  return inOrder(
    [...collectInvoicePaymentTransactions(invoice), ...transactions.filter(isOfInvoice)],
    (payment) =>
      firstFilledText(payment, PAYMENT_ID) ||
      [
        firstPresentText(payment, PAID_ON),
        fieldText(payment.amount_paid),
        fieldText(payment.amount_paid_usd),
        firstPresentText(payment, TYPE_ID),
      ].join('|'),
  );
}

export function readPaymentTypeName(payment: JsonRecord): string {
  return firstFilledText(payment, TYPE);
}

/** Whether the money went to a bank account or a supplier. */
export function paymentDestinationKind(payment: JsonRecord): 'Bank' | 'Supplier' | '—' {
  const type = fieldText(payment.payment_type_id).toLowerCase();
  const name = readPaymentTypeName(payment).toLowerCase();
  if (type === 'bank' || name.includes('bank')) return 'Bank';
  if (type === 'supplier' || name.includes('supplier')) return 'Supplier';
  const [accountId, supplierId] = [fieldText(payment.account_id), fieldText(payment.supplier_id)];
  if ([ACCOUNT, ACCOUNT_NAME, BANK].some((fields) => firstFilledText(payment, fields))) return 'Bank';
  if (firstFilledText(payment, SUPPLIER)) return 'Supplier';
  if (accountId && !supplierId) return 'Bank';
  return supplierId && !accountId ? 'Supplier' : '—';
}

export function paymentDestinationDetail(payment: JsonRecord): string {
  const byId = (what: string, id: string) => id && `${what} id: ${id}`;
  switch (paymentDestinationKind(payment)) {
    case 'Bank':
      return (
        joinFilled(fieldTexts(payment, ACCOUNT), ' · ') ||
        joinFilled([firstFilledText(payment, BANK), firstFilledText(payment, ACCOUNT_NAME)], ' · ') ||
        byId('Account', fieldText(payment.account_id)) ||
        'Bank (account not known)'
      );
    case 'Supplier':
      return (
        firstFilledText(payment, SUPPLIER) ||
        byId('Supplier', fieldText(payment.supplier_id)) ||
        'Supplier (name not known)'
      );
    default:
      return readPaymentTypeName(payment) || '—';
  }
}

export function formatPaymentDate(payment: JsonRecord): string {
  return formatExportDateCell(firstPresentText(payment, PAID_ON));
}

/** If VAT was paid on top of the invoice, shows the whole amount that the bank received. */
function vatSuffix({ include_vat_on_bank_deposit: flag, amount_paid }: JsonRecord): string {
  const paid = Math.round(amountValue(amount_paid));
  return isYesValue(flag) && paid > 0
    ? ` · bank TZS ${formatWhole(paid + calculateShillingVat(paid))} (incl. 18% VAT)`
    : '';
}

/** For example "2026-03-05 — TZS 1,250,000 · USD 500". */
export function formatInvoicePaymentDateAndAmounts(payment: JsonRecord): string {
  const amount = (currency: string, value: unknown) =>
    fieldText(value) !== '' && Number.isFinite(amountValue(value)) && `${currency} ${formatWhole(amountValue(value))}`;
  const amounts = [amount('TZS', payment.amount_paid), amount('USD', payment.amount_paid_usd)];
  return joinFilled([formatPaymentDate(payment), (joinFilled(amounts, ' · ') || '—') + vatSuffix(payment)], ' — ');
}
