import { type RefObject, useLayoutEffect } from 'react';
import { UIManager } from 'react-native';

/** What is open inside the page; windows lie over it. */
const panels = new Set<unknown>();
/** For each open window and panel, and for the page, where its user was last and all around it; the latest at the end. */
const places = new Map<Element | null, readonly HTMLElement[]>();

// Some browsers give a button that is pressed no focus, and some buttons leave it in the field that they work on.
for (const sign of ['click', 'focusin', 'focusout']) {
  globalThis.document?.addEventListener(sign, ({ target }) => note(target), true);
}

// What was pressed may give way to what it opens, at once or when its code is there; so may a page to the one before it.
for (const sign of ['click', 'popstate']) {
  globalThis.window?.addEventListener?.(
    sign,
    () => {
      for (const wait of [50, 500]) setTimeout(stayAround, wait);
    },
    true,
  );
}

/** Whoever was on something that is gone stays where it was. */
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
  places.set(pane, pressed < 0 ? [] : all.slice(pressed));
}

/**
 * When a window or a panel closes, the focus goes back to what had it before, at once: the next key is meant for it.
 * Where that is gone, it goes to what is left around it. Whoever is elsewhere by then stays there.
 */
export function useFocusReturn(panel?: RefObject<unknown>): void {
  useLayoutEffect(() => {
    const own = panel?.current;
    if (own) panels.add(own);
    return () => {
      panels.delete(own);
      // It leaves the page in this turn.
      queueMicrotask(giveBack);
    };
  }, [panel]);
}

/**
 * For pages that take turns in the same place: whoever was on the one that goes comes along, to where they were when
 * this one was last on view.
 */
export function useFocusInTurn(page: RefObject<unknown>, isShown: boolean): void {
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

function giveBack(): void {
  for (const pane of places.keys()) {
    if (pane && !pane.isConnected) places.delete(pane);
  }
  for (const around of [...places.values()].reverse()) {
    if (hasNoFocus()) around.some(takesFocus);
  }
}

function hasNoFocus(): boolean {
  return !document.activeElement || document.activeElement === document.body;
}

function takesFocus(part: HTMLElement, steps: number): boolean {
  // Between a table and its rows nothing may take the focus: they would no longer belong together.
  const isBetweenRows = steps > 0 && !part.hasAttribute('role') && part.closest('[role=table]') !== null;
  if (!part.isConnected || isBetweenRows) return false;
  if (steps > 0 && !part.hasAttribute('tabindex')) {
    part.tabIndex = -1;
    part.style.outlineStyle = 'none';
  }
  focusInPlace(part);
  return document.activeElement === part;
}

/** Of a head that sticks to the screen, the browser would scroll to where it stands in the page. */
function focusInPlace(part: HTMLElement): void {
  part.focus({ preventScroll: true });
}

/** With this the toolkit keeps the focus in a window, and gives it back a moment later. */
Object.assign(UIManager, {
  focus(part: HTMLElement) {
    if (part.querySelector(':scope > [aria-modal=true]')) part.tabIndex = -1;
    else if (!hasNoFocus()) return;
    focusInPlace(part);
  },
});
