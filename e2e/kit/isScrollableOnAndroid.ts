import type { Locator } from 'playwright-core';

/** Android only scrolls a list that is inside all views around it. `row` must be in sight. */
export function isScrollableOnAndroid(row: Locator): Promise<boolean> {
  return row.evaluate((element) => {
    const { top, bottom } = element.getBoundingClientRect();
    for (let view = element.parentElement; view && view !== document.body; view = view.parentElement) {
      const around = view.getBoundingClientRect();
      if (around.top > top || around.bottom < bottom) return false;
    }
    return true;
  });
}
