import { type RefObject, useEffect, useState } from 'react';

import { scrollCanMove } from './geometry';
import { currentVisibleBottom } from './overlapStore';
import { type Frame, type Measurable, windowFrame } from './windowFrame';

/** A scroll container that can bring a field into view. */
export interface FormScrollHost {
  /** In the window; null until it is measured. */
  readonly frame: Frame | null;
  readonly contentHeight: number;
  /** Of what comes back over the content as soon as it is scrolled up; 0 for nothing. */
  readonly headHeight: number;
  /** When it was mounted or last touched. */
  readonly activatedAt: number;
  /** The user has dragged it since a field last took the focus. */
  userScrolled: boolean;
  refreshFrame(): Promise<void>;
  /** Slowly, unless told otherwise. */
  scrollBy(delta: number, animated?: boolean): void;
}

/** A scroll view or a list of the toolkit. */
interface ScrollContainer {
  scrollTo?(target: { y: number; animated: boolean }): void;
  scrollToOffset?(target: { offset: number; animated: boolean }): void;
  getNativeScrollRef?(): unknown;
  getScrollableNode?(): unknown;
}

/** What a screen attaches to its own scroll container. */
export interface ScrollHostBinding<T> {
  ref(container: T | null): void;
  onScroll(event: { readonly nativeEvent: { readonly contentOffset: { readonly y: number } } }): void;
  onLayout(): void;
  /** For the start of a touch. */
  activate(): void;
  onContentSizeChange(width: number, height: number): void;
  onScrollBeginDrag(): void;
  /** Scrolls down until so much of the content's upper end is out of sight. */
  scrollPast(height: number): void;
  /** For the returning head of the content; 0 when it goes. */
  onHeadHeight(height: number): void;
}

/** A field lies inside a container when its middle is at most this far outside of it. */
const HOST_SLACK = 8;
/** Containers whose areas differ by less count as equally large. */
const AREA_TIE = 0.92;

/** Kept free between a field or its list and the edges of the container. */
const EDGE = 8;

const hosts: FormScrollHost[] = [];

export interface MeasuredField {
  readonly frame: Frame;
  readonly host: FormScrollHost | undefined;
  /** Between these heights of the window, the container shows what it holds. */
  readonly visibleTop: number;
  readonly visibleBottom: number;
}

/** Null when the field isn't there. */
export async function measureField(field: Measurable | null | undefined): Promise<MeasuredField | null> {
  await Promise.all(hosts.map((host) => host.refreshFrame()));
  // The field last: it may be moving, and whoever scrolls it needs its newest place.
  const frame = await windowFrame(field);
  if (!frame) return null;

  const { y, height } = frame;
  const host = hostForField(hosts, y, height);
  const visibleBottom = currentVisibleBottom();
  if (!host?.frame) return { frame, host, visibleTop: 0, visibleBottom };
  const visibleTop = host.frame.y + EDGE;
  // The middle of a long part may lie far below: it is this container that will bring it up.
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

/** The innermost container around a field that can still move. */
export function hostForField(all: readonly FormScrollHost[], y: number, height: number): FormScrollHost | undefined {
  const around = all.filter((host) => isAround(host, y, height));
  // Those of screens that stand behind this one have no frame.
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
 * Lets the form kit scroll a screen's own scroll view or list. `holder`, always the same one,
 * receives the container too.
 */
export function useFormScrollBinding<T extends ScrollContainer>(holder?: RefObject<T | null>): ScrollHostBinding<T> {
  const [{ host, binding }] = useState(() => createHost(holder));
  useEffect(() => {
    hosts.push(host);
    return () => {
      hosts.splice(hosts.lastIndexOf(host), 1);
    };
  }, [host]);
  return binding;
}

function createHost<T extends ScrollContainer>(holder: RefObject<T | null> | undefined) {
  let container: T | null = null;
  let offset = 0;
  const offsetNow = () => browserOffset(container) ?? offset;
  const host = {
    frame: null as Frame | null,
    contentHeight: 0,
    headHeight: 0,
    activatedAt: Date.now(),
    userScrolled: false,
    async refreshFrame() {
      const frame = await windowFrame(nativeView(container));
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
    onLayout: host.refreshFrame,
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
    // At once: the next letter would stop it half-way.
    scrollPast: (height) => host.scrollBy(Math.max(0, height - offsetNow()), false),
    onHeadHeight(height) {
      host.headHeight = height;
    },
  };
  return { host, binding };
}

/** Typing stops a browser's scrolling half-way, so that the last target tells nothing. */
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
