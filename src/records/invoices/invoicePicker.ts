import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';

import {
  type InvoiceCurrency,
  readInvoiceRowCurrency,
  readInvoiceRowFxTzsPerUsd,
  readInvoiceRowTotal,
  readInvoiceRowUnpaid,
} from './invoiceBalance';
import { readInvoiceCustomerName, readInvoiceNumber, readInvoiceParty } from './invoiceParties';

export interface InvoiceOption {
  readonly id: string;
  readonly label: string;
  readonly subtitle: string;
}

/** The fields that choosing an invoice fills in the form for a route expense. */
export interface InvoiceExpenseFields {
  readonly invoice_id: string;
  readonly invoice_pick_query: string;
  readonly invoice_currency: InvoiceCurrency;
  readonly exchange_rate_tzs_per_usd: string;
}

/** Such as "#INV-17 · Beta Freight". */
export function readInvoiceHeaderLabel(invoice: JsonRecord): string {
  const number = readInvoiceNumber(invoice);
  return joinFilled([number && `#${number}`, readInvoiceParty(invoice)], ' · ') || shortId(invoice);
}

export function formatInvoiceTypeaheadOption(invoice: JsonRecord): InvoiceOption | null {
  const { id, number, customer, code, rate, total, unpaid } = readPickedInvoice(invoice);
  if (!id) return null;
  return {
    id,
    label: joinFilled([`#${number || shortId(invoice)}`, code, rate && `FX ${rate}`], ' · '),
    subtitle: joinFilled([customer && `Mteja: ${customer}`, `Jumla: ${total}`, `Baki: ${unpaid}`], ' · '),
  };
}

export function routeInvoiceRowsToTypeaheadOptions(invoices: readonly JsonRecord[]): readonly InvoiceOption[] {
  return invoices.map(formatInvoiceTypeaheadOption).filter((option) => option !== null);
}

export function patchExpenseFormFromInvoiceRow(invoice: JsonRecord): InvoiceExpenseFields {
  const { id, number, customer, rate, unpaid } = readPickedInvoice(invoice);
  const currency = readInvoiceRowCurrency(invoice);
  return {
    invoice_id: id,
    invoice_pick_query: joinFilled([number ? `Invoice #${number}` : 'Invoice', customer, `baki ${unpaid}`], ' · '),
    invoice_currency: currency,
    exchange_rate_tzs_per_usd: currency === 'usd' ? rate : '',
  };
}

/** The lines below the invoice picker. */
export function formatSelectedInvoiceSummary(
  invoice: JsonRecord | null | undefined,
  deductionText?: string | null,
): readonly string[] {
  if (!invoice) return [];
  const { number, customer, code, rate, total, unpaid } = readPickedInvoice(invoice);
  const deduction = deductionText?.trim();
  return [
    number ? `Invoice #${number}` : 'Invoice iliyochaguliwa',
    customer && `Mteja: ${customer}`,
    `Jumla ya invoice: ${total}`,
    `Baki (haijalipwa): ${unpaid}`,
    rate && `FX: 1 USD = ${rate} TZS`,
    deduction
      ? `Utakata kwenye invoice: ${deduction} ${code}`
      : 'Utakata kwenye invoice: jumla ya gharama (kama hujaweka kiasi maalum)',
  ].filter(Boolean);
}

function readPickedInvoice(invoice: JsonRecord) {
  const code = readInvoiceRowCurrency(invoice).toUpperCase();
  const rate = readInvoiceRowFxTzsPerUsd(invoice);
  return {
    id: fieldText(invoice.id),
    number: readInvoiceNumber(invoice),
    customer: readInvoiceCustomerName(invoice),
    code,
    rate: rate === null ? '' : String(Math.round(rate)),
    total: `${readInvoiceRowTotal(invoice)} ${code}`,
    unpaid: `${readInvoiceRowUnpaid(invoice)} ${code}`,
  };
}

function shortId(invoice: JsonRecord): string {
  return fieldText(invoice.id).slice(0, 8);
}
