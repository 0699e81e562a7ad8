import { type ComponentType, type ReactNode, useState } from 'react';

import type { LazyCode } from './lazyCode';
import { useLazyCode } from './useLazyCode';

interface LazyComponentProps<Props> {
  readonly source: LazyCode<ComponentType<Props>>;
  readonly props: Props;
  readonly whileLoading?: ReactNode;
  /** Without it, code that can't be loaded fails to draw, for the error boundary around it. */
  readonly whenFailed?: (error: unknown) => ReactNode;
}

/**
 * Shows a component whose code is fetched on first use, and stays with it as long as it lives. After a failure the
 * next one that is mounted asks again.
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
