import { AppState, InteractionManager } from 'react-native';

export type ForegroundState = 'active' | 'inactive' | 'background';

function known(state: string | null): ForegroundState {
  return state === 'background' || state === 'inactive' ? state : 'active';
}

export function foregroundState(): ForegroundState {
  return known(AppState.currentState);
}

/** Follows the app between foreground and background; returns the function that stops following. */
export function onForegroundChange(listener: (state: ForegroundState) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => listener(known(state)));
  return () => subscription.remove();
}

/** Ends when the gestures and animations in progress have finished. */
export function afterInteractions(): Promise<void> {
  return new Promise((resolve) => {
    InteractionManager.runAfterInteractions(() => resolve());
  });
}
