import { useLayoutEffect, useState } from 'react';

import { watchNetworkReconnect } from '@/platform/connection';

import type { LazyCode } from './lazyCode';

export type LazyCodeState<T> =
  | { readonly status: 'loading' }
  | { readonly status: 'ready'; readonly code: T }
  | { readonly status: 'failed'; readonly error: unknown };

interface Answer<T> {
  readonly source: LazyCode<T>;
  readonly state: LazyCodeState<T>;
}

const LOADING = { status: 'loading' } as const;

export function useLazyCode<T>(source: LazyCode<T>): LazyCodeState<T> {
  const [answer, setAnswer] = useState(() => currentAnswer(source));
  // Code that is already loaded is used at once.
  const now = answer.source === source ? answer : currentAnswer(source);
  if (now !== answer) setAnswer(now);

  // A layout effect starts the download before the browser paints the loading state.
  const isReady = now.state.status === 'ready';
  useLayoutEffect(() => {
    if (isReady) return;
    let isWanted = true;
    const take = (state: LazyCodeState<T>) =>
      isWanted && setAnswer((known) => (known.state.status === 'ready' ? known : { source, state }));
    const load = () =>
      void source.load().then(
        (code) => take({ status: 'ready', code }),
        (error: unknown) => take({ status: 'failed', error }),
      );
    load();
    // Without a connection, the first try has failed.
    const stop = watchNetworkReconnect(load);
    return () => {
      isWanted = false;
      stop();
    };
  }, [source, isReady]);
  return now.state;
}

function currentAnswer<T>(source: LazyCode<T>): Answer<T> {
  const code = source.current();
  return { source, state: code === undefined ? LOADING : { status: 'ready', code } };
}
