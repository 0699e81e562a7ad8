import { navigationRef } from './navigationRef';

const CHECK_MS = 300;

/**
 * Acts at once when the navigation is ready, else at the first of the following checks that finds it so.
 * Returns the function that gives up.
 */
export function whenNavigationReady(act: () => void, checks = Number.POSITIVE_INFINITY): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const check = (left: number) => {
    if (navigationRef.isReady()) act();
    else if (left > 0) timer = setTimeout(() => check(left - 1), CHECK_MS);
  };
  check(checks);
  return () => clearTimeout(timer);
}
