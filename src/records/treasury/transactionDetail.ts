import type { JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';

import { readInvoiceTruckNumber } from '../invoices/invoiceParties';
import { supplierNameFromTransactionRecord } from './transactionRecord';

export interface TransactionDetailSection {
  readonly title: string;
  readonly lines: readonly string[];
}

export function buildTransactionDetailSections(record: JsonRecord): readonly TransactionDetailSection[] {
  const [type, supplier, invoice, account] = ['payment_type', 'supplier', 'invoice', 'account'].map((name) =>
    nestedRecord(record, name),
  );
  const sections = [
    section('Transaction', [
      line('Description: ', record.description),
      line('Invoice # ', record.invoice_number),
      line('Attachment URL: ', record.attachment_url),
      line('Attachment file: ', record.attachment),
    ]),
    section('Amounts', [
      line('Amount paid (TZS): ', record.amount_paid),
      line('Amount paid (USD): ', record.amount_paid_usd),
      line('Payment date: ', record.payment_date),
      line('Payment type: ', record.payment_name),
    ]),
    section('Payment type', type ? [line('Name: ', type.payment_name), line('Description: ', type.description)] : []),
    section('Supplier', [
      ...(supplier
        ? [
            line('Name: ', supplierNameFromTransactionRecord(supplier)),
            line('Phone: ', supplier.phone_number),
            line('Email: ', supplier.email),
          ]
        : []),
    ]),
    section(
      'Invoice / route',
      invoice
        ? [
            line('Invoice # ', invoice.invoice_number),
            line('Invoice type: ', invoice.invoice_type),
            line('Invoice date: ', invoice.invoice_date),
            line('Truck: ', readInvoiceTruckNumber(invoice)),
            line('Trailer: ', invoice.trailer_reg_number),
          ]
        : [],
    ),
    section('Bank account', [
      ...(account ? [line('Bank: ', account.bank_name), line('Account: ', account.account_name)] : []),
    ]),
    section('Audit', [line('Created: ', moment(record.created_at)), line('Updated: ', moment(record.updated_at))]),
  ];
  return sections.filter(({ lines }) => lines.length > 0);
}

function section(title: string, lines: readonly string[]): TransactionDetailSection {
  return { title, lines: lines.filter(Boolean) };
}

function line(label: string, value: unknown): string {
  const text = shown(value);
  return text && `${label}${text}`;
}

function moment(value: unknown): string {
  const text = shown(value);
  const at = parseTime(text);
  return Number.isNaN(at) ? text : formatShortDateTime(at);
}

/** Amounts aren't formatted, because this view is for checking what the server has stored. */
function shown(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
}
