import { AppState } from 'react-native';

export type ForegroundState = 'active' | 'inactive' | 'background';

function known(state: string | null | undefined): ForegroundState {
  return state === 'background' || state === 'inactive' ? state : 'active';
}

export function getForegroundState(): ForegroundState {
  return known(AppState.currentState);
}

export function watchForegroundState(listener: (state: ForegroundState) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => listener(known(state)));
  return () => subscription.remove();
}

const LONGEST_WAIT_MS = 1_000;

/** Waits until the app has nothing else to do, but no longer than a second: a busy browser is never idle. */
export function waitUntilIdle(): Promise<void> {
  return new Promise((resolve) => {
    // Not every browser has `requestIdleCallback`.
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve(), { timeout: LONGEST_WAIT_MS });
    else setTimeout(resolve);
  });
}
