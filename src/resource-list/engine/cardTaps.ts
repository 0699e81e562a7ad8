import type { OpenList } from '@/resource-list/contract/openList';

const GUARD_MS = 500;

const armedAt = new WeakMap<OpenList, number>();

/** A control inside a card has taken the touch: a tap on a card that comes with it does nothing. */
export function armRowAction(list: OpenList): void {
  armedAt.set(list, Date.now());
}

/** True for the one tap that belongs to a control's touch. */
export function isTapTaken(list: OpenList): boolean {
  const age = Date.now() - (armedAt.get(list) ?? Number.NEGATIVE_INFINITY);
  armedAt.delete(list);
  return age >= 0 && age < GUARD_MS;
}
