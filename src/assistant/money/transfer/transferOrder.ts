import { businessDay } from '@/core/time/businessTime';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';

import type { OrderFrame } from '../order-frame/orderFrame';
import { inShillings, noteOf, settled } from '../order-frame/settled';
import type { BalanceTransferDraft } from './transferDraft';

/** "Punguza salio la Isaka 6m upeleke Makambako" */
export const transferOrder: OrderFrame<BalanceTransferDraft> = {
  slots: {
    from: { takes: ['supplier'], side: 'from', isKey: true },
    to: { takes: ['supplier'], side: 'to', isKey: true },
  },
  facts: ['whole'],
  verbs: ['move', 'reduce'],
  topics: ['transfer', 'balance'],
  besides: ['give', 'take', 'put', 'pay'],
  isNoted: true,
  async draft({ parties, amount, day, isWhole, ...said }, { options }) {
    const isRest = isWhole && !amount;
    // "Ilipwe yote, ikatwe kwenye balance ya Bima Salama" pays something.
    if (isRest && !(parties.from && parties.to)) return null;
    const [from, to] = [settled(parties.from), settled(parties.to)];
    // Without the figure, the user is asked for it.
    const funds = isRest && from.id ? await fetchSupplierFunds(options.token ?? '', from.id).catch(() => null) : null;
    return {
      fromSupplierId: from.id,
      fromSupplierLabel: from.label,
      toSupplierId: to.id,
      toSupplierLabel: to.label,
      ...(funds ? { amount: funds.available_amount ?? undefined } : inShillings(amount)),
      date: day ?? businessDay(),
      description: noteOf(said),
      awaitingConfirmation: false,
    };
  },
};
