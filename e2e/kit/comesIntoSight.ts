import type { Locator } from 'playwright-core';

/** Waits until the user sees it, without scrolling to it as a click would. */
export function comesIntoSight(element: Locator): Promise<void> {
  return element.evaluate(SEEN);
}

const SEEN = `(element) => new Promise((resolve) => {
  new IntersectionObserver(([entry]) => entry.isIntersecting && resolve()).observe(element);
})`;
