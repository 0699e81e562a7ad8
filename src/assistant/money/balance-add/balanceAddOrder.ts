import { businessDay } from '@/core/time/businessTime';

import type { OrderFrame } from '../order-frame/orderFrame';
import { inShillings, noteOf, settled } from '../order-frame/settled';
import type { SupplierBalanceAddDraft } from './balanceAddDraft';

/** "Gurudumu ongeza balance 1,350,000" */
export const balanceAddOrder: OrderFrame<SupplierBalanceAddDraft> = {
  slots: { supplier: { takes: ['supplier'], side: 'to', isKey: true } },
  // "Add it to the truck's costs" puts nothing into anybody's funds: they only grow where they are named.
  needs: [['balance']],
  verbs: ['put'],
  topics: ['balance'],
  // "PUMA wametupa bonus, iingie kwenye salio lao"
  besides: ['earn'],
  needsDeed: true,
  isNoted: true,
  draft({ parties, amount, day, ...said }) {
    const { id, label } = settled(parties.supplier);
    return {
      supplierId: id,
      supplierLabel: label,
      ...inShillings(amount),
      date: day ?? businessDay(),
      description: noteOf(said),
    };
  },
};
