import { isFuelLabel } from '@/records/documents/fuelWords';
import { normTruckPlate } from '@/records/trucks/plates';

import { type CustomerExpenseDraft, type ListedFill, startDraft } from './expenseDraft';

function factsOf({ truckPlate, expenseDate, totalAmount, expenseTypeLabel, ...draft }: CustomerExpenseDraft): string {
  const what = isFuelLabel(expenseTypeLabel) ? draft.quantity : draft.description;
  return [normTruckPlate(truckPlate), expenseDate, totalAmount, what, draft.twin].join('|');
}

/** One receipt may stand twice on a list, which then books it once: which line each later one only repeats. */
export function repeatedFills(draft: CustomerExpenseDraft): ReadonlyMap<ListedFill, number> {
  const places = new Map([[factsOf(draft), draft.place ?? 1]]);
  const repeated = new Map<ListedFill, number>();
  for (const fill of draft.next ?? []) {
    const facts = factsOf(startDraft(fill, ''));
    const first = places.get(facts);
    if (first !== undefined) repeated.set(fill, first);
    else if (fill.place !== undefined) places.set(facts, fill.place);
  }
  return repeated;
}
