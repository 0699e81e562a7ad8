import { type ComponentType, type ReactNode, useState } from 'react';

import type { LazyCode } from './lazyCode';
import { useLazyCode } from './useLazyCode';

interface LazyComponentProps<Props> {
  readonly source: LazyCode<ComponentType<Props>>;
  readonly props: Props;
  readonly whileLoading?: ReactNode;
  /** Without this, the error boundary around the component shows a failed download. */
  readonly whenFailed?: (error: unknown) => ReactNode;
}

/**
 * Downloads a component's code on first use. After a failure, mounting it again retries. Later changes of `source` are
 * ignored.
 */
export function LazyComponent<Props extends object>(lazy: LazyComponentProps<Props>) {
  const [source] = useState(lazy.source);
  const state = useLazyCode(source);
  if (state.status === 'loading') return lazy.whileLoading;
  if (state.status === 'failed') {
    if (lazy.whenFailed) return lazy.whenFailed(state.error);
    throw state.error;
  }
  const Part = state.code;
  return <Part {...lazy.props} />;
}
