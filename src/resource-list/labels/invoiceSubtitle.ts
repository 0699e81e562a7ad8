import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import type { formatInvoiceStoredMoneyLine } from '@/records/invoices/invoiceMoney';
import { readInvoiceCustomerName, readInvoiceRouteFromTo } from '@/records/invoices/invoiceParties';
import { formatDisplayDateOnly } from '@/records/rowDates';
import type { Row } from '@/resource-list/contract/row';

import { factLine } from './endpointRules';

const DATE = fieldList('invoice_date', 'date');

/** When, for whom, from where to where, and what is still owed. */
export function invoiceSubtitle(money: typeof formatInvoiceStoredMoneyLine): (invoice: Row) => string {
  return factLine(
    ' · ',
    ['', (invoice) => formatDisplayDateOnly(firstFilledText(invoice, DATE), '')],
    ['', readInvoiceCustomerName],
    ['', readInvoiceRouteFromTo],
    [
      'Unpaid ',
      (invoice) => {
        const { unpaid_amount, unpaid_amount_usd } = invoice;
        const isUnpaid = [unpaid_amount, unpaid_amount_usd].some((amount) => readableAmount(amount) > 0);
        return isUnpaid ? money(invoice, unpaid_amount, unpaid_amount_usd) : '';
      },
    ],
  );
}
