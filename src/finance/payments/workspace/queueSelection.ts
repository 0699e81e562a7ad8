import { selectEligibleForPerson } from '../queue/payeeGroups';
import { isCombinedPaySelectable, itemKey, type PaymentQueueItem } from '../queue/queueItem';
import { visibleItems } from './paymentState';
import type { PaymentWorkspaceInternals } from './paymentWorkspaceInternals';

export function createQueueSelection({ store, set }: PaymentWorkspaceInternals) {
  const get = store.getState;
  return {
    toggle(item: PaymentQueueItem): void {
      const selected = new Set(get().selected);
      if (!selected.delete(itemKey(item))) selected.add(itemKey(item));
      set({ selected });
    },
    /** Selects everything that can be paid. If all of it is selected, clears the selection. */
    toggleAll(): void {
      const keys = visibleItems(get()).filter(isCombinedPaySelectable).map(itemKey);
      const { selected } = get();
      set({ selected: new Set(keys.every((key) => selected.has(key)) ? [] : keys) });
    },
    selectPerson(groupKey: string, members: readonly PaymentQueueItem[]): void {
      const selected = new Set(get().selected);
      for (const member of members) selected.delete(itemKey(member));
      for (const item of selectEligibleForPerson(visibleItems(get()), groupKey)) selected.add(itemKey(item));
      set({ selected });
    },
    typeAmount(item: PaymentQueueItem, text: string): void {
      set({ typed: { ...get().typed, [itemKey(item)]: text } });
    },
  };
}
