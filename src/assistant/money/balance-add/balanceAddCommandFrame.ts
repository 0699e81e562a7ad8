import { businessDay } from '@/core/time/businessTime';
import type { CommandFrame } from '../command-frame/commandFrame';
import { idOrLabel, joinPurposesAndNote, readShillingAmount } from '../command-frame/idOrLabel';
import type { SupplierBalanceAddDraft } from './balanceAddDraft';

/** Orders such as "Gurudumu ongeza balance 1,350,000" (add 1,350,000 to Gurudumu's balance). */
export const balanceAddCommandFrame: CommandFrame<SupplierBalanceAddDraft> = {
  slots: { supplier: { takes: ['supplier'], side: 'to', isKey: true } },
  // An order has to mention a balance. "Add it to the truck's costs" must not increase a supplier's funds.
  needs: [['balance']],
  verbs: ['put'],
  topics: ['balance'],
  // Allows "PUMA wametupa bonus, iingie kwenye salio lao" (PUMA gave us a bonus, add it to their balance).
  besides: ['earn'],
  needsDeed: true,
  isNoted: true,
  draft({ parties, amount, day, ...said }) {
    const { id, label } = idOrLabel(parties.supplier);
    return {
      supplierId: id,
      supplierLabel: label,
      ...readShillingAmount(amount),
      date: day ?? businessDay(),
      description: joinPurposesAndNote(said),
    };
  },
};
