/** Code that is downloaded on first use. If the download fails, the next use tries again. */
export interface LazyCode<T> {
  /** The code if it is already loaded. */
  current(): T | undefined;
  load(): Promise<T>;
}

/** The web server may have deleted the code of this version after an update. Only a reload gets the new version. */
const NOT_FETCHED =
  "Couldn't load this part of the app. Check your connection and try again. If that doesn't help, reload the page.";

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

/**
 * True if a download failed in a browser. The error's own message is only the address of a script. Web servers that send
 * the app's page for every unknown address do so for deleted code too: then the download succeeds, but the code's module
 * is missing.
 */
function isFailedFetch(error: unknown): boolean {
  if (!(error instanceof Error)) return false;
  return error.name === 'AsyncRequireError' || error.message.startsWith('Requiring unknown module');
}
