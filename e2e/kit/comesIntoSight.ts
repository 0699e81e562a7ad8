import type { Locator } from 'playwright-core';

/** Waits until the element is visible in the window. Unlike a click, this doesn't scroll to it. */
export function comesIntoSight(element: Locator): Promise<void> {
  return element.evaluate(SEEN);
}

const SEEN = `(element) => new Promise((resolve) => {
  new IntersectionObserver(([entry]) => entry.isIntersecting && resolve()).observe(element);
})`;
