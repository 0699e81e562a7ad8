/**
 * What a screen knows of something that it reads from the server. Failed is neither empty nor
 * zero: a failed reload keeps what was shown and says why it is not newer.
 */
export type Loaded<T> =
  | { readonly status: 'loading'; readonly value?: undefined; readonly message?: undefined }
  | { readonly status: 'ready'; readonly value: T; readonly message?: undefined }
  | { readonly status: 'failed'; readonly value?: T; readonly message: string };

export const LOADING: Loaded<never> = { status: 'loading' };

export function ready<T>(value: T): Loaded<T> {
  return { status: 'ready', value };
}

/** The state after a read has failed: the sentence, beside the last value that is known. */
export function failed<T>(before: Loaded<T>, message: string): Loaded<T> {
  return { status: 'failed', value: before.value, message };
}

/** What follows from the value, as far as that was read. */
export function mapLoaded<T, U>(state: Loaded<T>, follow: (value: T) => U): Loaded<U> {
  if (state.status === 'loading') return state;
  if (state.status === 'ready') return ready(follow(state.value));
  return failed(state.value === undefined ? LOADING : ready(follow(state.value)), state.message);
}

/** True when the value may be saved, exported or cached: it is whole and from a read that worked. */
export function isReady<T>(state: Loaded<T>): state is Extract<Loaded<T>, { status: 'ready' }> {
  return state.status === 'ready';
}
