import { type ComponentType, lazy, type ReactNode, Suspense, useState } from 'react';

/**
 * A part of the app that is fetched when it is first drawn. React keeps a failed fetch for good; here a part
 * that could not be fetched is asked for again the next time it is mounted, so that "Try again" can succeed.
 */
export function lazyPart<P extends object>(
  load: () => Promise<ComponentType<P>>,
  whileLoading: ReactNode = null,
): ComponentType<P> {
  const fetchPart = () =>
    lazy(async () => {
      try {
        return { default: await load() };
      } catch (error) {
        latest = fetchPart();
        throw error;
      }
    });
  let latest = fetchPart();

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each part, when its module loads
  return function LazyPart(props: P) {
    const [Part] = useState(() => latest);
    return (
      <Suspense fallback={whileLoading}>
        <Part {...props} />
      </Suspense>
    );
  };
}
