import { createListeners } from '@/platform/listeners';

let count = 0;
const listeners = createListeners();

export function registerOpenedWindow(): void {
  count += 1;
  listeners.tell();
}

/** Includes windows that are closed again. */
export function getOpenedWindowCount(): number {
  return count;
}

export const subscribeOpenedWindows = listeners.add;
