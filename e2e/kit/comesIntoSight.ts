import type { Locator } from 'playwright-core';

import { until } from './until';

/** Waits until the element is visible in the window. Unlike a click, this doesn't scroll to it. */
export function comesIntoSight(element: Locator): Promise<void> {
  return until(() =>
    element.evaluate(
      (watched) =>
        new Promise<boolean>((resolve) => {
          new IntersectionObserver(([entry]) => resolve(entry?.isIntersecting === true)).observe(watched);
        }),
    ),
  );
}
