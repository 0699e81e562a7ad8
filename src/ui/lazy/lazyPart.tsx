import type { ComponentType, ReactNode } from 'react';

import { LazyComponent } from './LazyComponent';
import { lazyCode } from './lazyCode';

/**
 * A part of the app that is fetched when it is first drawn. One that could not be fetched is asked for
 * again the next time it is mounted, so that "Try again" can succeed.
 */
export function lazyPart<P extends object>(
  load: () => Promise<ComponentType<P>>,
  whileLoading: ReactNode = null,
): ComponentType<P> {
  const source = lazyCode(load);
  return (props: P) => <LazyComponent source={source} props={props} whileLoading={whileLoading} />;
}
