import { type RefObject, useLayoutEffect } from 'react';
import { UIManager } from 'react-native';

/** Open panels inside the page. Windows have `aria-modal` instead. */
const panels = new Set<unknown>();
/**
 * The last used element, followed by all elements around it, for each open window and panel, and for the page itself
 * (null). The latest entry comes last.
 */
const places = new Map<Element | null, readonly HTMLElement[]>();

// Some browsers don't focus a pressed button, and some buttons leave the focus in the field that they change. So clicks
// count too.
for (const sign of ['click', 'focusin', 'focusout']) {
  globalThis.document?.addEventListener(sign, ({ target }) => note(target), true);
}

// A pressed button may disappear once its page opens or has loaded, and so may a page when the user goes back.
for (const sign of ['click', 'popstate']) {
  globalThis.window?.addEventListener?.(
    sign,
    () => {
      for (const wait of [50, 500]) setTimeout(stayAround, wait);
    },
    true,
  );
}

/** If the focused element is gone, focuses the nearest visible element around it. */
function stayAround(): void {
  const around = [...places.values()].at(-1) ?? [];
  if (!hasNoFocus() || !around[0] || isInSight(around[0])) return;
  around.filter(isInSight).some((part) => takesFocus(part, 1));
}

function note(target: EventTarget | null): void {
  if (!(target instanceof Element) || target === document.body) return;
  const all: HTMLElement[] = [];
  for (let part: Element | null = target; part && part !== document.body; part = part.parentElement) {
    if (part instanceof HTMLElement) all.push(part);
  }
  const pane = all.find((part) => part.getAttribute('aria-modal') === 'true' || panels.has(part)) ?? null;
  const pressed = all.findIndex((part) => part.matches('button, a, input, textarea, [tabindex]'));
  places.delete(pane);
  forgetGone();
  places.set(pane, pressed < 0 ? [] : all.slice(pressed));
}

/**
 * When a window or panel closes, the focus returns to its earlier place at once, because the next key is meant for it.
 * If that element is gone, the nearest one around it gets the focus. A focus that is already elsewhere stays.
 */
export function useRestoreFocus(panel?: RefObject<unknown>): void {
  useLayoutEffect(() => {
    const own = panel?.current;
    if (own) panels.add(own);
    return () => {
      panels.delete(own);
      // The panel is still in the page now, but gone when the microtask runs.
      queueMicrotask(giveBack);
    };
  }, [panel]);
}

/**
 * For pages that replace each other in the same place. If the focus was on the page that is hidden now, it moves to
 * where it last was on the new one.
 */
export function useTransferFocus(page: RefObject<unknown>, isShown: boolean): void {
  useLayoutEffect(() => {
    const own = page.current;
    panels.add(own);
    return () => void panels.delete(own);
  }, [page]);
  useLayoutEffect(() => {
    const own = page.current;
    if (isShown && own instanceof HTMLElement) queueMicrotask(() => comeAlong(own));
  }, [page, isShown]);
}

function comeAlong(page: HTMLElement): void {
  const left = [...places.values()].at(-1)?.[0];
  if (!left || isInSight(left) || (!hasNoFocus() && isInSight(document.activeElement))) return;
  const before = places.get(page) ?? [];
  if (!before.some(takesFocus)) takesFocus(page, 1);
}

function isInSight(part: Element | null): boolean {
  return part?.isConnected === true && part.checkVisibility?.() !== false;
}

function forgetGone(): void {
  for (const pane of places.keys()) {
    if (pane && !pane.isConnected) places.delete(pane);
  }
}

function giveBack(): void {
  forgetGone();
  for (const around of [...places.values()].reverse()) {
    if (hasNoFocus()) around.some(takesFocus);
  }
}

function hasNoFocus(): boolean {
  return !document.activeElement || document.activeElement === document.body;
}

function takesFocus(part: HTMLElement, steps: number): boolean {
  // A focusable element between a table and its rows would separate them for screen readers.
  const isBetweenRows = steps > 0 && !part.hasAttribute('role') && part.closest('[role=table]') !== null;
  if (!part.isConnected || isBetweenRows) return false;
  if (steps > 0 && !part.hasAttribute('tabindex')) {
    part.tabIndex = -1;
    part.style.outlineStyle = 'none';
  }
  focusInPlace(part);
  return document.activeElement === part;
}

/** For a sticky header, the browser would otherwise scroll to the header's original place in the page. */
function focusInPlace(part: HTMLElement): void {
  part.focus({ preventScroll: true });
}

/** React Native's `Modal` calls this to keep the focus inside, and to return it after closing. */
Object.assign(UIManager, {
  focus(part: HTMLElement) {
    if (part.querySelector(':scope > [aria-modal=true]')) part.tabIndex = -1;
    else if (!hasNoFocus()) return;
    focusInPlace(part);
  },
});
