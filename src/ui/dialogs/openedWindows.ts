import { createListeners } from '@/platform/listeners';

let count = 0;
const listeners = createListeners();

export function tellWindowOpened(): void {
  count += 1;
  listeners.tell();
}

/** Includes windows that are closed again. */
export function openedWindows(): number {
  return count;
}

export const subscribeOpenedWindows = listeners.add;
