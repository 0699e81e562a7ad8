import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import {
  fieldList,
  firstFilledText,
  firstPresent,
  firstPresentText,
  joinFilled,
  nestedRecord,
} from '@/core/json/recordFields';
import { readInvoiceCustomerName } from '../invoices/invoiceParties';

/** The texts on a card that tell who paid an expense. */
export interface ExpensePaymentDisplay {
  readonly primary: string;
  readonly secondary: string;
  readonly short: string;
}

const SUPPLIER_ID = fieldList('supplierId', 'supplier.id', 'supplier.supplier_id', 'supplier.uuid');
const ACCOUNT_ID = fieldList('accountId', 'account.id', 'account.account_id', 'account.uuid');
const SUPPLIER_NAME = fieldList('supplier.supplier_name', 'supplier.name', 'supplier_name', 'vendor_name');
const SUPPLIER_LINK = fieldList('supplier_id', 'supplier.id');
const ACCOUNT_LINK = fieldList('account_id', 'account.id');
const ROUTE_CUSTOMER = fieldList('route.customer_name', 'route.customer.customer_name');
const INVOICE_IDENTITY = fieldList('invoice_number', 'id');

export function readExpenseSupplierId(expense: JsonRecord): string {
  return fieldText(expense.supplier_id) || firstPresentText(expense, SUPPLIER_ID);
}

export function readExpenseAccountId(expense: JsonRecord): string {
  return fieldText(expense.account_id) || firstPresentText(expense, ACCOUNT_ID);
}

export function readExpenseSupplierName(expense: JsonRecord): string {
  return firstFilledText(expense, SUPPLIER_NAME);
}

export function readExpenseAccountLabel(expense: JsonRecord): string {
  const account = nestedRecord(expense, 'account');
  return joinFilled(
    [fieldText(account?.bank_name), fieldText(account?.account_name), fieldText(expense.account_name)],
    ' - ',
  );
}

/** The customer's invoice that the expense is deducted from, or what the expense says about it. */
export function readExpenseLinkedInvoiceRow(expense: JsonRecord): JsonRecord | null {
  const route = nestedRecord(expense, 'route');
  for (const invoice of [nestedRecord(expense, 'invoice'), route && nestedRecord(route, 'invoice')]) {
    if (firstPresent(invoice, INVOICE_IDENTITY) !== undefined) return invoice;
  }
  const id = fieldText(expense.invoice_id);
  return id ? { id, invoice_number: expense.invoice_number ?? '' } : null;
}

export function readExpenseInvoiceNumber(expense: JsonRecord): string {
  const invoice = readExpenseLinkedInvoiceRow(expense);
  const number = fieldText(invoice?.invoice_number ?? expense.invoice_number);
  if (number) return number;
  const id = fieldText(invoice?.id ?? expense.invoice_id);
  return looksLikeUuid(id) ? '' : id;
}

export function readExpenseCustomerName(expense: JsonRecord): string {
  const invoice = readExpenseLinkedInvoiceRow(expense);
  return firstFilledText(expense, ROUTE_CUSTOMER) || (invoice ? readInvoiceCustomerName(invoice) : '');
}

function hasInvoiceLink(expense: JsonRecord): boolean {
  return fieldText(expense.invoice_id ?? readExpenseLinkedInvoiceRow(expense)?.id) !== '';
}

/** True if the customer paid the cost directly, so that it's deducted from the customer's invoice. */
export function isExpenseCustomerInvoicePayment(expense: JsonRecord): boolean {
  if (!hasInvoiceLink(expense)) return false;
  if (!firstPresentText(expense, SUPPLIER_LINK) && !firstPresentText(expense, ACCOUNT_LINK)) return true;
  const description = fieldText(expense.description).toLowerCase();
  return description.includes('customer paid invoice') || description.includes('customer direct');
}

/** True if a supplier or an account is named, and the customer's invoice is still reduced. */
export function isExpenseInvoiceOffsetPayment(expense: JsonRecord): boolean {
  return hasInvoiceLink(expense) && (readExpenseSupplierName(expense) || readExpenseAccountLabel(expense)) !== '';
}

export function readExpensePaymentDisplay(expense: JsonRecord): ExpensePaymentDisplay {
  const number = readExpenseInvoiceNumber(expense);
  const customer = readExpenseCustomerName(expense);
  const customerText = customer && `Mteja: ${customer}`;
  if (isExpenseCustomerInvoicePayment(expense)) {
    return {
      primary: number ? `Imekatwa kwenye invoice #${number}` : 'Imelipwa na mteja (invoice)',
      secondary: customerText,
      short: number ? `Invoice #${number}` : 'Mteja (invoice)',
    };
  }

  const supplier = readExpenseSupplierName(expense);
  const account = readExpenseAccountLabel(expense);
  const payerText = supplier ? `Supplier: ${supplier}` : account && `Benki: ${account}`;
  if (isExpenseInvoiceOffsetPayment(expense)) {
    return {
      primary: number ? `Invoice #${number} imekatwa` : 'Invoice ya mteja imekatwa',
      secondary: joinFilled([payerText, customerText], ' · '),
      short: number ? `Inv #${number}` : 'Invoice offset',
    };
  }
  return { primary: payerText, secondary: '', short: supplier || account };
}
