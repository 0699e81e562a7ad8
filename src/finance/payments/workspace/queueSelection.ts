import { selectEligibleForPerson } from '../queue/payeeGroups';
import { isCombinedPaySelectable, type PaymentQueueItem, paymentItemKey } from '../queue/queueItem';
import { visiblePaymentItems } from './paymentState';
import type { PaymentWorkspaceInternals } from './paymentWorkspaceInternals';

export function createQueueSelection({ store, set }: PaymentWorkspaceInternals) {
  const get = store.getState;
  return {
    toggle(item: PaymentQueueItem): void {
      const selected = new Set(get().selected);
      if (!selected.delete(paymentItemKey(item))) selected.add(paymentItemKey(item));
      set({ selected });
    },
    /** Selects everything that can be paid. If all of it is selected, clears the selection. */
    toggleAll(): void {
      const keys = visiblePaymentItems(get()).filter(isCombinedPaySelectable).map(paymentItemKey);
      const { selected } = get();
      set({ selected: new Set(keys.every((key) => selected.has(key)) ? [] : keys) });
    },
    selectPerson(groupKey: string, members: readonly PaymentQueueItem[]): void {
      const selected = new Set(get().selected);
      for (const member of members) selected.delete(paymentItemKey(member));
      for (const item of selectEligibleForPerson(visiblePaymentItems(get()), groupKey))
        selected.add(paymentItemKey(item));
      set({ selected });
    },
    typeAmount(item: PaymentQueueItem, text: string): void {
      set({ typed: { ...get().typed, [paymentItemKey(item)]: text } });
    },
  };
}
