import { readableAmount } from '@/core/money/amounts';
import { invoiceMoneyInBrief } from '@/records/invoices/invoiceMoney';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { isRowOpen } from '@/resource-list/engine/rowDetails';
import { invoiceSubtitle } from '@/resource-list/labels/invoiceSubtitle';

import { completeInvoice } from './invoiceDetail';
import { OverdueLine } from './OverdueLine';

const subtitle = invoiceSubtitle(invoiceMoneyInBrief);

export const invoiceCard: CardPlaces = {
  header: (invoice, list) => ({
    amountAfterPrimary: invoiceTotal(invoice),
    // What the other currency's column holds is told with the details.
    ...(isRowOpen(list, list.rowId(invoice)) ? { alwaysShowMeta: true } : { secondary: subtitle(invoice), meta: '' }),
  }),
  note: OverdueLine,
  onOpen: (invoice, list) => void completeInvoice(list, invoice),
};

function invoiceTotal(invoice: Row): string {
  const { total_amount, total_amount_usd } = invoice;
  const isKnown = [total_amount, total_amount_usd].some((amount) => readableAmount(amount) !== 0);
  return isKnown ? invoiceMoneyInBrief(invoice, total_amount, total_amount_usd) : '';
}
