import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';

import { readExpense } from '@/records/expenses/expense';
import { readExpenseRowPostedBy, readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import {
  isExpenseCustomerInvoicePayment,
  isExpenseInvoiceOffsetPayment,
  readExpensePaymentDisplay,
  readExpenseSupplierName,
} from '@/records/expenses/expensePayment';

export interface RouteExpenseFunding {
  readonly label: string;
  readonly meaning: 'customer_invoice' | 'supplier' | 'bank_account';
}

/** A route expense on a review card. Missing values are null. */
export interface RouteExpensePresentation {
  readonly id: string;
  readonly title: string;
  readonly quantity: string | null;
  readonly unitPrice: string | null;
  readonly totalAmount: string | null;
  readonly currency: string | null;
  readonly totalAmountUsd: string | null;
  readonly expenseDate: string | null;
  readonly recordedBy: string | null;
  readonly funding: RouteExpenseFunding | null;
  readonly paymentStatus: string | null;
  readonly paidAmount: string | null;
  readonly remainingAmount: string | null;
  readonly note: string | null;
  readonly attachmentLabel: string | null;
  readonly attachmentUrl: string | null;
}

const TITLE = fieldList('expense_name', 'name', 'title', 'description', 'narration', 'expense_description');
const NARRATIVE = fieldList('narration', 'narrative', 'note', 'remarks', 'comment');
const DESCRIPTION = fieldList('description', 'expense_description');
const ATTACHMENT_URL = fieldList('document_url', 'receipt_url', 'attachment_url', 'file_url', 'receipt');
const ATTACHMENT_NAME = fieldList('document', 'attachment_name', 'receipt_name', 'file_name', 'filename');
const INVOICE_ID = fieldList('invoice_id', 'invoiceId');

const PAID_STATUSES: ReadonlySet<string> = new Set(['paid', 'partial', 'partially paid']);

export function presentRouteExpenseFunding(expense: JsonRecord): RouteExpenseFunding | null {
  const { primary, secondary, short } = readExpensePaymentDisplay(expense);
  if (isExpenseCustomerInvoicePayment(expense) || isExpenseInvoiceOffsetPayment(expense)) {
    return { label: joinFilled([primary, secondary], ' · '), meaning: 'customer_invoice' };
  }
  if (readExpenseSupplierName(expense)) return { label: primary, meaning: 'supplier' };
  return short ? { label: `Paid from account: ${short}`, meaning: 'bank_account' } : null;
}

export function presentRouteExpenseFields(expense: JsonRecord): RouteExpensePresentation {
  const record = readExpense(expense);
  const { id } = record;
  const title = readExpenseRowTypeName(expense) || firstFilledText(expense, TITLE) || 'Expense';
  const attachmentUrl = firstFilledText(expense, ATTACHMENT_URL) || null;
  return {
    id,
    title,
    quantity: numberText(record.quantity),
    unitPrice: numberText(record.unitPrice),
    totalAmount: numberText(record.total),
    currency: record.currency || null,
    totalAmountUsd: numberText(record.totalUsd),
    expenseDate: record.day || null,
    recordedBy: readExpenseRowPostedBy(expense) || null,
    funding: presentRouteExpenseFunding(expense),
    paymentStatus: record.status || null,
    paidAmount: numberText(record.paid),
    remainingAmount: numberText(record.unpaid),
    note: noteOf(expense, title),
    attachmentLabel: firstFilledText(expense, ATTACHMENT_NAME) || (attachmentUrl && 'Receipt'),
    attachmentUrl,
  };
}

function noteOf(expense: JsonRecord, title: string): string | null {
  const narrative = firstFilledText(expense, NARRATIVE);
  const description = firstFilledText(expense, DESCRIPTION);
  const saysMore = description !== title && description !== narrative;
  return joinFilled([narrative, saysMore && description], '\n') || null;
}

function numberText(amount: number | null): string | null {
  return amount?.toString() ?? null;
}

/** True if the expense is paid, even in part, or deducted from an invoice. It can't be deleted or voided then. */
export function expenseLooksPaidOrLinked(expense: JsonRecord): boolean {
  const { status, paid } = readExpense(expense);
  return PAID_STATUSES.has(status.toLowerCase()) || (paid ?? 0) > 0 || firstFilledText(expense, INVOICE_ID) !== '';
}
