import type { OpenList } from '@/resource-list/contract/openList';

const GUARD_MS = 500;

const armedAt = new WeakMap<OpenList, number>();

/** Call this when a control inside a card is touched, so that the same tap doesn't also open or close the card. */
export function armRowAction(list: OpenList): void {
  armedAt.set(list, Date.now());
}

/** True once, for the tap that belongs to a touched control. */
export function isTapOnControl(list: OpenList): boolean {
  const age = Date.now() - (armedAt.get(list) ?? Number.NEGATIVE_INFINITY);
  armedAt.delete(list);
  return age >= 0 && age < GUARD_MS;
}
