import { useEffect, useState } from 'react';

import type { LazyCode } from './lazyCode';

export type LazyCodeState<T> =
  | { readonly status: 'loading' }
  | { readonly status: 'ready'; readonly code: T }
  | { readonly status: 'failed'; readonly error: unknown };

/** Loads the code when the component is mounted. One component asks for one code as long as it lives. */
export function useLazyCode<T>(source: LazyCode<T>): LazyCodeState<T> {
  const [state, setState] = useState<LazyCodeState<T>>(() => {
    const code = source.current();
    return code === undefined ? { status: 'loading' } : { status: 'ready', code };
  });

  useEffect(() => {
    let mounted = true;
    source.load().then(
      (code) => mounted && setState((known) => (known.status === 'ready' ? known : { status: 'ready', code })),
      (error: unknown) => mounted && setState({ status: 'failed', error }),
    );
    return () => {
      mounted = false;
    };
  }, [source]);
  return state;
}
