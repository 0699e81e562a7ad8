import type { ComponentType, ReactNode } from 'react';

import { LazyComponent } from './LazyComponent';
import { lazyCode } from './lazyCode';

/**
 * A component whose code is downloaded when it is first shown. Mounting it again after a failure retries, so that "Try
 * again" can succeed.
 */
export function createLazyComponent<P extends object>(
  load: () => Promise<ComponentType<P>>,
  whileLoading: ReactNode = null,
): ComponentType<P> {
  const source = lazyCode(load);
  return (props: P) => <LazyComponent source={source} props={props} whileLoading={whileLoading} />;
}
