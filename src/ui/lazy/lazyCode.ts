/** Code that is fetched on first use. A fetch that fails is not kept: the next use asks again. */
export interface LazyCode<T> {
  /** The code once it is here, so that it can be used at once. */
  current(): T | undefined;
  load(): Promise<T>;
}

export function lazyCode<T>(fetchCode: () => Promise<T>): LazyCode<T> {
  let code: T | undefined;
  return {
    current: () => code,
    async load() {
      code ??= await fetchCode();
      return code;
    },
  };
}
