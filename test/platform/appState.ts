import type { ForegroundState } from '../../src/platform/appState';
import { createListeners } from '../../src/platform/listeners';

let state: ForegroundState = 'active';
const listeners = createListeners<[state: ForegroundState]>();

export function setForegroundState(next: ForegroundState): void {
  state = next;
  listeners.tell(next);
}

export function getForegroundState(): ForegroundState {
  return state;
}

export const watchForegroundState = listeners.add;

export async function waitUntilIdle(): Promise<void> {}
