import type { CDPSession, Locator, Page } from 'playwright-core';

import { median } from './median';

/** The processor at normal speed, and as slow as that of a cheap phone. */
export const SLOWED = [1, 6];

// Scripts for the page stand as text: the compiler of this file adds helpers that a page doesn't have.
export const noteFirst = (selector: string) => `(function look() {
  if (!document.querySelector('${selector}')) return requestAnimationFrame(look);
  afterPaint(() => { window.firstRowAt = performance.now(); });
  function afterPaint(run) { const { port1, port2 } = new MessageChannel(); port1.onmessage = run; port2.postMessage(0); }
})()`;
export const NOTE_FIRST_ROW = noteFirst('[data-row]');
const NOTE_KEYS = `window.keyTimes = [];
addEventListener('keydown', ({ timeStamp }) => requestAnimationFrame(() => {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = () => keyTimes.push(performance.now() - timeStamp);
  port2.postMessage(0);
}), true);`;
/** From now on the page notes its long tasks. `LONGEST_TASK` gives the longest since it was last asked for, in milliseconds. */
export const NOTE_TASKS = `window.tasks = [];
new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask' });`;
export const LONGEST_TASK = 'Math.max(0, ...tasks.splice(0).map(({ duration }) => duration))';
/** The last tasks are told of a moment later. */
export const TASKS_TOLD_MS = 500;

export async function slowDown(processor: CDPSession, rate: number): Promise<void> {
  await processor.send('Emulation.setCPUThrottlingRate', { rate });
}

/** Gives what a script finds, once it finds something: the page's security policy forbids the tool's own way to wait. */
export function waitToFind<T>(page: Page, script: string): Promise<T> {
  return page.evaluate<T>(`new Promise((resolve) => (function look() {
    const found = ${script};
    if (found) resolve(found);
    else requestAnimationFrame(look);
  })())`);
}

/** From the address to the first rows, in milliseconds. The page must have `NOTE_FIRST_ROW`, or `noteFirst` of another sign, as its first script. */
export async function timeFirstRows(page: Page, address: string, runs: number): Promise<string> {
  const times: number[] = [];
  for (let run = 0; run < runs; run += 1) {
    await page.goto(address);
    times.push(await waitToFind<number>(page, 'window.firstRowAt'));
  }
  return median(times).toFixed(0);
}

/** From a keystroke to its drawn result, in milliseconds. */
export async function timeKeystrokes(page: Page, search: Locator, typed: string): Promise<string> {
  await search.click();
  await page.evaluate(NOTE_KEYS);
  await search.pressSequentially(typed, { delay: 200 });
  return median(await waitToFind<number[]>(page, `keyTimes.length >= ${typed.length} && keyTimes`)).toFixed(0);
}

/** From the press to the picture, in milliseconds. */
export function timePress(button: Locator): Promise<number> {
  return button.evaluate(async (element: HTMLElement) => {
    const start = performance.now();
    element.click();
    // The timer fires after the frame was painted.
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    return performance.now() - start;
  });
}

/** From the press to the frame in which something stands on the page, in milliseconds. */
export function timeUntil(button: Locator, selector: string): Promise<number> {
  return button.evaluate(async (element: HTMLElement, wanted) => {
    const start = performance.now();
    element.click();
    while (!document.querySelector(wanted)) await new Promise((resolve) => requestAnimationFrame(resolve));
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    return performance.now() - start;
  }, selector);
}

/** Every task for which a tap would have to wait. */
export const NOTE_WAITS = `window.tasks = [];
new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask', buffered: true });`;
