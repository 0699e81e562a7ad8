/*
 * Turns a freely worded message, already split into parties and facts, into a new payment draft.
 * Only the typed amount is set here; `resolveInvoicePaymentDraft` works out `amount` and
 * `amountUsd` from the invoice.
 */
import { businessDay } from '@/core/time/businessTime';

import type { OrderFrame } from '../order-frame/orderFrame';
import { noteOf, settledSource } from '../order-frame/settled';
import type { InvoicePaymentDraft } from './paymentDraft';

/** "Kopa wametuma 3,900,000 collections, QT-0315" */
export const invoicePaymentOrder: OrderFrame<InvoicePaymentDraft> = {
  slots: {
    customer: { takes: ['customer'], isOptional: true },
    source: { takes: ['account', 'supplier'], isOptional: true },
  },
  facts: ['invoice', 'whole'],
  needs: ['invoice'],
  verbs: ['pay', 'earn'],
  topics: ['bill'],
  besides: ['put', 'give', 'balance'],
  isNoted: true,
  draft({ parties, invoice, amount, day, ...said }) {
    // Without an invoice number there's no draft. A currency other than USD or TZS is left
    // undefined, as if none had been typed.
    if (!invoice) return null;
    return {
      invoiceQuery: invoice,
      typedAmount: amount?.value,
      typedCurrency: amount?.currency === 'USD' ? 'usd' : amount?.currency === 'TZS' ? 'tzs' : undefined,
      ...(parties.source && { paymentType: parties.source.sort === 'account' ? 'bank' : 'supplier' }),
      ...settledSource(parties.source, amount),
      paymentDate: day ?? businessDay(),
      note: noteOf(said),
    };
  },
};
