import { readInvoice } from '@/records/invoices/invoice';
import { formatInvoiceStoredMoneyLine } from '@/records/invoices/invoiceMoney';
import {
  readInvoicePersonDisplayName,
  readInvoiceRouteFromTo,
  readInvoiceTruckNumber,
} from '@/records/invoices/invoiceParties';
import { formatDisplayDateOnly } from '@/records/rowDates';
import type { Row } from '@/resource-list/contract/row';

export function formatInvoiceDetails(invoice: Row): readonly string[] {
  const money = (column: string) =>
    formatInvoiceStoredMoneyLine(invoice, invoice[`${column}_amount`], invoice[`${column}_amount_usd`]);
  const { number, date, customer, narration, status } = readInvoice(invoice);
  return [
    `Invoice Number: ${number ?? '-'}`,
    `Invoice name: ${readInvoicePersonDisplayName(invoice) || '-'}`,
    `Date: ${formatDisplayDateOnly(date, '-')}`,
    `Customer: ${customer ?? '-'}`,
    `Truck: ${readInvoiceTruckNumber(invoice) || '-'}`,
    `Route (from → to): ${readInvoiceRouteFromTo(invoice) || '-'}`,
    ...(narration ? [`Narration: ${narration}`] : []),
    `Status: ${status ?? '-'}`,
    `Total amount: ${money('total')}`,
    `Paid: ${money('paid')}`,
    `Unpaid: ${money('unpaid')}`,
  ];
}
