/**
 * Data that a screen loads from the server. "failed" means neither empty nor zero: after a failed reload, the earlier
 * value stays, and the message says why it isn't newer.
 */
export type Loaded<T> =
  | { readonly status: 'loading'; readonly value?: undefined; readonly message?: undefined }
  | { readonly status: 'ready'; readonly value: T; readonly message?: undefined }
  | { readonly status: 'failed'; readonly value?: T; readonly message: string };

export const LOADING: Loaded<never> = { status: 'loading' };

export function ready<T>(value: T): Loaded<T> {
  return { status: 'ready', value };
}

/** The state after a failed load: the message, with the value that was loaded before. */
export function failed<T>(before: Loaded<T>, message: string): Loaded<T> {
  return { status: 'failed', value: before.value, message };
}

/** Applies `transform` to the value, if there is one. */
export function mapLoaded<T, U>(state: Loaded<T>, transform: (value: T) => U): Loaded<U> {
  if (state.status === 'loading') return state;
  if (state.status === 'ready') return ready(transform(state.value));
  return failed(state.value === undefined ? LOADING : ready(transform(state.value)), state.message);
}

/** True if the last load succeeded, so that the value may be saved, exported or cached. */
export function isReady<T>(state: Loaded<T>): state is Extract<Loaded<T>, { status: 'ready' }> {
  return state.status === 'ready';
}
