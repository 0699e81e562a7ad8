/** Code that is fetched on first use. A fetch that fails is not kept: the next use asks again. */
export interface LazyCode<T> {
  /** The code once it is here, so that it can be used at once. */
  current(): T | undefined;
  load(): Promise<T>;
}

const NOT_FETCHED = 'This part of the app could not be loaded. Check your connection and try again.';

export function lazyCode<T>(fetchCode: () => Promise<T>): LazyCode<T> {
  let code: T | undefined;
  return {
    current: () => code,
    async load() {
      code ??= await fetchCode().catch((error: unknown) => {
        throw isFailedFetch(error) ? new Error(NOT_FETCHED, { cause: error }) : error;
      });
      return code;
    },
  };
}

/** What the bundler's loader throws in a browser: its message is the address of a script. */
function isFailedFetch(error: unknown): boolean {
  return error instanceof Error && error.name === 'AsyncRequireError';
}
