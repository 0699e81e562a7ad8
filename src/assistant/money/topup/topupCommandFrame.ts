/*
 * Builds a supplier top-up draft from an order given in a single sentence. The frame says which
 * kinds of names the two sides take and which words point to a top-up, and `draft` turns the
 * parties, the amount and the day that were read into the draft's fields.
 */
import { businessDay } from '@/core/time/businessTime';
import type { CommandFrame } from '../command-frame/commandFrame';
import { findAccountInCurrency, idOrLabel, joinPurposesAndNote, readShillingAmount } from '../command-frame/idOrLabel';
import type { SupplierTopupDraft } from './topupDraft';

/** Orders such as "weka 8m Mkuki Chalinze kutoka operations" (put 8m into Mkuki Chalinze from operations). */
export const topupCommandFrame: CommandFrame<SupplierTopupDraft> = {
  slots: {
    from: { takes: ['account'], side: 'from' },
    to: { takes: ['supplier'], side: 'to', isKey: true },
  },
  verbs: ['put', 'give', 'pay'],
  topics: ['topup'],
  besides: ['move', 'take', 'balance', 'bill'],
  isNoted: true,
  // Without a day in the order, the date is today's business day, because a draft can't be without
  // one.
  draft({ parties, amount, day, ...said }) {
    const [from, to] = [findAccountInCurrency(parties.from), idOrLabel(parties.to)];
    return {
      fromAccountId: from.id,
      fromAccountLabel: from.label,
      supplierId: to.id,
      supplierLabel: to.label,
      ...readShillingAmount(amount),
      date: day ?? businessDay(),
      description: joinPurposesAndNote(said),
    };
  },
};
