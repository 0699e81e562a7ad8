import { businessDay } from '@/core/time/businessTime';
import type { CommandFrame } from '../command-frame/commandFrame';
import { idOrLabel, joinPurposesAndNote, readShillingAmount } from '../command-frame/idOrLabel';
import type { BalanceTransferDraft } from './transferDraft';

/** Orders such as "punguza salio la Isaka 6m upeleke Makambako" (take 6m off Isaka's balance, send it to Makambako). */
export const transferCommandFrame: CommandFrame<BalanceTransferDraft> = {
  slots: {
    from: { takes: ['supplier'], side: 'from', isKey: true, hasDefault: true },
    to: { takes: ['supplier'], side: 'to', isKey: true },
  },
  verbs: ['move', 'reduce'],
  topics: ['transfer', 'balance'],
  besides: ['give', 'take', 'put', 'pay'],
  isNoted: true,
  draft({ parties, amount, day, ...said }) {
    const [from, to] = [idOrLabel(parties.from), idOrLabel(parties.to)];
    return {
      fromSupplierId: from.id,
      fromSupplierLabel: from.label,
      toSupplierId: to.id,
      toSupplierLabel: to.label,
      ...readShillingAmount(amount),
      date: day ?? businessDay(),
      description: joinPurposesAndNote(said),
      awaitingConfirmation: false,
    };
  },
};
