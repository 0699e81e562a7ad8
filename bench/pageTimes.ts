import type { CDPSession, Locator, Page } from 'playwright-core';

import { median } from './median';

/** Factors by which the processor is slowed down: 1 is this machine's speed, 6 is a cheap phone. */
export const SLOWDOWN_FACTORS = [1, 6];

// Saves in `window.firstRowAt` when the first match of `selector` was drawn. The script is a string, because the
// compiler would add helper functions that the page doesn't have.
export const recordFirstMatch = (selector: string) => `(function look() {
  if (!document.querySelector('${selector}')) return requestAnimationFrame(look);
  afterPaint(() => { window.firstRowAt = performance.now(); });
  function afterPaint(run) { const { port1, port2 } = new MessageChannel(); port1.onmessage = run; port2.postMessage(0); }
})()`;
export const RECORD_FIRST_ROW = recordFirstMatch('[data-row]');
const NOTE_KEYS = `window.keyTimes = [];
addEventListener('keydown', ({ timeStamp }) => requestAnimationFrame(() => {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = () => keyTimes.push(performance.now() - timeStamp);
  port2.postMessage(0);
}), true);`;
/** Makes the page record its long tasks. `LONGEST_TASK` returns the longest since the last call, in milliseconds. */
export const RECORD_LONG_TASKS = `window.tasks = [];
new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask' });`;
export const LONGEST_TASK = 'Math.max(0, ...tasks.splice(0).map(({ duration }) => duration))';
/** Wait this long before you use `LONGEST_TASK`: browsers report long tasks late. */
export const LONG_TASK_REPORT_MS = 500;

export async function slowDown(processor: CDPSession, rate: number): Promise<void> {
  await processor.send('Emulation.setCPUThrottlingRate', { rate });
}

/**
 * Repeats a script until it returns something. Playwright's `waitForFunction` can't run a string here, because the
 * page's security policy forbids `eval`.
 */
export function waitToFind<T>(page: Page, script: string): Promise<T> {
  return page.evaluate<T>(`new Promise((resolve) => (function look() {
    const found = ${script};
    if (found) resolve(found);
    else requestAnimationFrame(look);
  })())`);
}

/**
 * Median time in ms from opening the address to the first drawn rows. Needs a `recordFirstMatch` script as the page's
 * init script.
 */
export async function timeFirstRows(page: Page, address: string, runs: number): Promise<string> {
  const times: number[] = [];
  for (let run = 0; run < runs; run += 1) {
    await page.goto(address);
    times.push(await waitToFind<number>(page, 'window.firstRowAt'));
  }
  return median(times).toFixed(0);
}

/** Median time in ms from a keystroke to the next drawn frame. */
export async function timeKeystrokes(page: Page, search: Locator, typed: string): Promise<string> {
  await search.click();
  await page.evaluate(NOTE_KEYS);
  await search.pressSequentially(typed, { delay: 200 });
  return median(await waitToFind<number[]>(page, `keyTimes.length >= ${typed.length} && keyTimes`)).toFixed(0);
}

/** Time in ms from the press to the next drawn frame. */
export function timePress(button: Locator): Promise<number> {
  return button.evaluate(async (element: HTMLElement) => {
    const start = performance.now();
    element.click();
    // This timer fires after the browser has drawn the frame.
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    return performance.now() - start;
  });
}

/** Time in ms from the press until an element that matches `selector` is drawn. */
export function timeUntil(button: Locator, selector: string): Promise<number> {
  return button.evaluate(async (element: HTMLElement, wanted) => {
    const start = performance.now();
    element.click();
    while (!document.querySelector(wanted)) await new Promise((resolve) => requestAnimationFrame(resolve));
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    return performance.now() - start;
  }, selector);
}

/** Makes the page record its long tasks, including earlier ones. A tap has to wait until such a task ends. */
export const RECORD_ALL_LONG_TASKS = `window.tasks = [];
new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask', buffered: true });`;
