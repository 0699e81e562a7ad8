import type { Locator } from 'playwright-core';

/** Waits until the element is in the visible part of the page. Unlike a click, this doesn't scroll to it. */
export function comesIntoSight(element: Locator): Promise<void> {
  return element.evaluate(SEEN);
}

const SEEN = `(element) => new Promise((resolve) => {
  new IntersectionObserver(([entry]) => entry.isIntersecting && resolve()).observe(element);
})`;
