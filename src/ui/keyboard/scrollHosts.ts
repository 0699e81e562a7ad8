import { type RefObject, useEffect, useState } from 'react';

import { createListeners } from '@/platform/listeners';
import { useIsInFrontCheck } from '@/ui/dialogs/windowOrder';

import { scrollCanMove } from './geometry';
import { type Measurable, measureWindowFrame, type ViewFrame } from './measureWindowFrame';
import { currentVisibleBottom } from './overlapStore';

/** A scroll view that can bring its fields into view. */
export interface FormScrollHost {
  /** Null while the scroll view isn't measured or visible. */
  readonly frame: ViewFrame | null;
  readonly contentHeight: number;
  /** Height of the page's head, which covers the content when the user scrolls up. */
  readonly headHeight: number;
  /** When the scroll view was mounted or last touched. */
  readonly activatedAt: number;
  /** The user has scrolled since a field last got the focus. */
  userScrolled: boolean;
  /** False for the page behind a window. */
  isInFront(): boolean;
  refreshFrame(): Promise<void>;
  /** Animated by default. */
  scrollBy(delta: number, animated?: boolean): void;
}

/** A `ScrollView` or a list component. */
interface ScrollContainer {
  scrollTo?(target: { y: number; animated: boolean }): void;
  scrollToOffset?(target: { offset: number; animated: boolean }): void;
  getNativeScrollRef?(): unknown;
  getScrollableNode?(): unknown;
}

/** Connects a screen's own scroll view or list with the fields in it. */
export interface ScrollHostBinding<T> {
  ref(container: T | null): void;
  onScroll(event: { readonly nativeEvent: { readonly contentOffset: { readonly y: number } } }): void;
  onLayout(): void;
  /** Call this when a touch begins. */
  activate(): void;
  onContentSizeChange(width: number, height: number): void;
  onScrollBeginDrag(): void;
  scrollPast(height: number): void;
  /** Call this with 0 when the page's head disappears. */
  onHeadHeight(height: number): void;
}

/** A field counts as inside a scroll view if its middle is at most this far outside. */
const HOST_SLACK = 8;
/** Two scroll views count as equally large above this ratio of their areas. */
const AREA_TIE = 0.92;

/** Space between a field or its list and the edges of the scroll view. */
const EDGE = 8;

const hosts: FormScrollHost[] = [];
const layoutListeners = createListeners();

/** Calls `subscriber` when a scroll view gets another size, for example because the keyboard has opened. */
export const subscribeScrollViewSize = layoutListeners.add;

export interface MeasuredField {
  readonly frame: ViewFrame;
  readonly host: FormScrollHost | undefined;
  /** The scroll view shows its content between these two positions in the window. */
  readonly visibleTop: number;
  readonly visibleBottom: number;
}

/** Null if the field isn't on screen. */
export async function measureField(field: Measurable | null | undefined): Promise<MeasuredField | null> {
  await Promise.all(hosts.map((host) => host.refreshFrame()));
  // Measure the field last. It may be moving, and the caller needs its latest position.
  const frame = await measureWindowFrame(field);
  if (!frame) return null;

  const { y, height } = frame;
  const host = findScrollHost(hosts, y, height);
  const visibleBottom = currentVisibleBottom();
  if (!host?.frame) return { frame, host, visibleTop: 0, visibleBottom };
  const visibleTop = host.frame.y + EDGE;
  // The middle of a tall field may be far below the scroll view, which will still scroll it up.
  if (!isAround(host, y, height)) return { frame, host, visibleTop, visibleBottom };
  return {
    frame,
    host,
    visibleTop,
    visibleBottom: Math.min(visibleBottom, host.frame.y + host.frame.height - EDGE),
  };
}

function isAround({ frame }: FormScrollHost, y: number, height: number): boolean {
  const middle = y + height / 2;
  return frame !== null && middle >= frame.y - HOST_SLACK && middle <= frame.y + frame.height + HOST_SLACK;
}

/** The innermost scroll view around a field that has something to scroll. A window's form goes before the page behind. */
export function findScrollHost(
  mounted: readonly FormScrollHost[],
  y: number,
  height: number,
): FormScrollHost | undefined {
  const inFront = mounted.filter((host) => host.frame !== null && host.isInFront());
  const all = inFront.length > 0 ? inFront : mounted;
  const around = all.filter((host) => isAround(host, y, height));
  // Scroll views on hidden screens have no frame.
  const pool = around.length > 0 ? around : all.filter(({ frame }) => frame !== null);
  const movable = pool.filter(({ contentHeight, frame }) => scrollCanMove(contentHeight, frame?.height ?? 0));
  const candidates = movable.length > 0 ? movable : pool;
  const latestFirst = (a: FormScrollHost, b: FormScrollHost) => b.activatedAt - a.activatedAt;
  if (around.length === 0) return [...candidates].sort(latestFirst)[0];
  return [...candidates].sort((a, b) => {
    if (area(a) < area(b) * AREA_TIE) return -1;
    return area(b) < area(a) * AREA_TIE ? 1 : latestFirst(a, b);
  })[0];
}

function area({ frame }: FormScrollHost): number {
  return frame ? frame.width * frame.height : 0;
}

/**
 * Lets form fields scroll a screen's own scroll view or list. `holder` also receives it, and must always be the same
 * ref.
 */
export function useFormScrollBinding<T extends ScrollContainer>(holder?: RefObject<T | null>): ScrollHostBinding<T> {
  const isInFront = useIsInFrontCheck();
  const [{ host, binding }] = useState(() => createHost(holder, isInFront));
  useEffect(() => {
    hosts.push(host);
    return () => {
      hosts.splice(hosts.lastIndexOf(host), 1);
    };
  }, [host]);
  return binding;
}

function createHost<T extends ScrollContainer>(holder: RefObject<T | null> | undefined, isInFront: () => boolean) {
  let container: T | null = null;
  let offset = 0;
  const offsetNow = () => browserOffset(container) ?? offset;
  const host = {
    frame: null as ViewFrame | null,
    contentHeight: 0,
    headHeight: 0,
    activatedAt: Date.now(),
    userScrolled: false,
    isInFront,
    async refreshFrame() {
      const frame = await measureWindowFrame(nativeView(container));
      host.frame = frame && frame.width > 2 && frame.height > 2 ? frame : null;
    },
    scrollBy(delta: number, animated = true) {
      if (delta === 0 || !container) return;
      const target = Math.max(0, offsetNow() + delta);
      if (container.scrollToOffset) container.scrollToOffset({ offset: target, animated });
      else if (container.scrollTo) container.scrollTo({ y: target, animated });
      else return;
      offset = target;
    },
  };
  const binding: ScrollHostBinding<T> = {
    ref(next) {
      container = next;
      if (holder) holder.current = next;
      if (next) requestAnimationFrame(host.refreshFrame);
    },
    onScroll({ nativeEvent }) {
      offset = nativeEvent.contentOffset.y;
    },
    onLayout: layoutListeners.tell,
    activate() {
      host.activatedAt = Date.now();
      host.refreshFrame();
    },
    onContentSizeChange(_width, height) {
      host.contentHeight = height;
      host.refreshFrame();
    },
    onScrollBeginDrag() {
      host.userScrolled = true;
    },
    // No animation, because the next typed letter would stop it halfway.
    scrollPast: (height) => host.scrollBy(Math.max(0, height - offsetNow()), false),
    onHeadHeight(height) {
      host.headHeight = height;
    },
  };
  return { host, binding };
}

/** In browsers, typing can stop an animation halfway, so the last target may be wrong. */
function browserOffset(container: ScrollContainer | null): number | null {
  const element = container?.getScrollableNode?.();
  const isElement = typeof element === 'object' && element !== null && 'scrollTop' in element;
  return isElement && typeof element.scrollTop === 'number' ? element.scrollTop : null;
}

function nativeView(container: ScrollContainer | null): Measurable | null {
  const view = container?.getNativeScrollRef?.() ?? container;
  return isMeasurable(view) ? view : null;
}

function isMeasurable(view: unknown): view is Measurable {
  return typeof view === 'object' && view !== null && 'measureInWindow' in view;
}
