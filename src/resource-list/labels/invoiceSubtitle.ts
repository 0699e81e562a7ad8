import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import type { formatInvoiceStoredMoneyLine } from '@/records/invoices/invoiceMoney';
import { readInvoiceCustomerName, readInvoiceRouteFromTo } from '@/records/invoices/invoiceParties';
import { formatDisplayDateOnly } from '@/records/rowDates';
import type { Row } from '@/resource-list/contract/row';

import { createFactLineFormatter } from './endpointRules';

const DATE = fieldList('invoice_date', 'date');

export const formatInvoiceFacts = createFactLineFormatter(
  ' · ',
  ['', (invoice) => formatDisplayDateOnly(firstFilledText(invoice, DATE), '')],
  ['', readInvoiceCustomerName],
  ['', readInvoiceRouteFromTo],
);

type MoneyWriter = typeof formatInvoiceStoredMoneyLine;

/** The amount still owed. Empty for a paid invoice. */
export function invoiceUnpaid(invoice: Row, money: MoneyWriter): string {
  const { unpaid_amount, unpaid_amount_usd } = invoice;
  const isUnpaid = [unpaid_amount, unpaid_amount_usd].some((amount) => amountOrZero(amount) > 0);
  return isUnpaid ? `Unpaid ${money(invoice, unpaid_amount, unpaid_amount_usd)}` : '';
}

export function createInvoiceSubtitleFormatter(money: MoneyWriter): (invoice: Row) => string {
  return (invoice) => joinFilled([formatInvoiceFacts(invoice), invoiceUnpaid(invoice, money)], ' · ');
}
