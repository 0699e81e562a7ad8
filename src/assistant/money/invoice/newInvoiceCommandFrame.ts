import { businessDay } from '@/core/time/businessTime';
import type { CommandFrame } from '../command-frame/commandFrame';
import { idOrLabel } from '../command-frame/idOrLabel';
import { type InvoiceCreateDraft, withWaitingTripRoute } from './invoiceDraft';

/** As in "invoice HC-0392 Mto Copper, T 315 DXS, $3700, kwa HARBO CARRIERS" (… by HARBO CARRIERS). */
export const newInvoiceCommandFrame: CommandFrame<InvoiceCreateDraft> = {
  slots: { customer: { takes: ['customer'], isOptional: true }, company: { takes: ['company'], isOptional: true } },
  facts: ['number', 'invoice', 'truck', 'trip'],
  needs: [['number', 'bill']],
  verbs: ['make'],
  topics: ['bill'],
  besides: ['put'],
  isNoted: false,
  // Replies to an open invoice are read by `invoiceDraft.ts`, which also finds the route.
  isOf: () => false,
  draft({ parties, trucks: [truck, another], trip, number, invoice, amount, day }, { session }) {
    if (another) return null;
    const company = idOrLabel(parties.company);
    const draft: InvoiceCreateDraft = {
      routeQuery: idOrLabel(parties.customer).label,
      truckPlate: truck,
      routeNumber: trip,
      invoicePersonId: company.id,
      invoicePersonLabel: company.label,
      // The number may exist already, because another company has used it.
      invoiceNumber: number ?? invoice,
      amount: amount?.value,
      invoiceType: amount?.currency === 'USD' ? 'usd' : 'tzs',
      invoiceDate: day ?? businessDay(),
    };
    return withWaitingTripRoute(draft, session);
  },
};
