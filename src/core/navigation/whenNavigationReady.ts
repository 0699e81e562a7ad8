import { navigationRef } from './navigationRef';

const CHECK_MS = 300;

/**
 * Calls `action` as soon as the navigation is ready. Gives up after `maxChecks` further checks. Returns a function that
 * stops waiting.
 */
export function whenNavigationReady(action: () => void, maxChecks = Number.POSITIVE_INFINITY): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const check = (left: number) => {
    if (navigationRef.isReady()) action();
    else if (left > 0) timer = setTimeout(() => check(left - 1), CHECK_MS);
  };
  check(maxChecks);
  return () => clearTimeout(timer);
}
