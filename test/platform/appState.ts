import type { ForegroundState } from '../../src/platform/appState';

let state: ForegroundState = 'active';
const listeners = new Set<(state: ForegroundState) => void>();

/** Moves the app between foreground and background. */
export function setForegroundState(next: ForegroundState): void {
  state = next;
  for (const listener of [...listeners]) listener(next);
}

export function foregroundState(): ForegroundState {
  return state;
}

export function onForegroundChange(listener: (state: ForegroundState) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export async function afterInteractions(): Promise<void> {}
