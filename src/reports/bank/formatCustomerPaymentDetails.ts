import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { truncateText } from '@/core/text/cutText';
import type { AccountStatementLine } from '@/records/treasury/statementLines';
import { formatExportDateCell } from '@/reports/writers/exportDates';

import { fmtMoney } from './statementMoney';
import { formatLabelledValue } from './statementTexts';

const NOTE = fieldList('payment_description', 'transaction_payment_note', 'description', 'payment_detail_note');
const INVOICE_ID = fieldList('invoice_id', 'invoiceId');
const INVOICE_DATE = fieldList('invoice_date', 'invoiceDate');
const INVOICE_TOTAL = fieldList('invoice_total_amount', 'invoiceTotalAmount');
const INVOICE_STATUS = fieldList('invoice_status', 'invoiceStatus');
const INVOICE_DESCRIPTION = fieldList('invoice_description', 'invoiceDescription');
const AMOUNT_PAID = fieldList('payment_amount_paid', 'amount_paid');
const PAYMENT_DATE = fieldList('transaction_payment_date', 'transactionPaymentDate', 'payment_date');

const NOTHING_KNOWN = 'Invoice payment (open the invoice list to match this deposit if details are missing).';

/** All we know about a customer's payment, in one text. Empty for other lines. */
export function formatCustomerPaymentDetails(line: AccountStatementLine, currency: string): string {
  if (!line.isInvoicePayment) return '';
  const { record, invoiceNumber, customer, truck } = line;
  const description = firstFilledText(record, INVOICE_DESCRIPTION);
  const pieces = [
    invoiceNumber ? `Invoice ${invoiceNumber}` : invoiceRef(firstFilledText(record, INVOICE_ID)),
    formatLabelledValue('Customer', customer),
    formatLabelledValue('Truck', truck),
    formatLabelledValue('Invoice date', formatExportDateCell(firstFilledText(record, INVOICE_DATE))),
    formatLabelledValue('Invoice total', fmtMoney(firstFilledText(record, INVOICE_TOTAL), currency)),
    formatLabelledValue('Amount paid', fmtMoney(firstFilledText(record, AMOUNT_PAID), currency)),
    formatLabelledValue('Payment date', formatExportDateCell(firstFilledText(record, PAYMENT_DATE))),
    formatLabelledValue('Invoice status', firstFilledText(record, INVOICE_STATUS)),
    truncateText(description, 180),
  ];
  const known = joinFilled(pieces, ' · ');
  if (!known) return truncateText(line.reference, 240) || NOTHING_KNOWN;

  const note = firstFilledText(record, NOTE);
  const repeated = [invoiceNumber, customer, truck, description.slice(0, 24)];
  const isNews = !isUnhelpfulPaymentNote(note) && !repeated.some((fact) => fact && note.includes(fact));
  return joinFilled([known, isNews && truncateText(note, 140)], ' · ');
}

function invoiceRef(id: string): string {
  return id && !looksLikeUuid(id) ? `Invoice ref ${id.slice(0, 8)}…` : '';
}

/** Some servers fill an empty note with an internal reference. */
function isUnhelpfulPaymentNote(note: string): boolean {
  return looksLikeUuid(note) || /invoice payment ref/i.test(note);
}
