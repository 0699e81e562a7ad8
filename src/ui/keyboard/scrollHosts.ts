import { type RefObject, useEffect, useState } from 'react';

import { scrollCanMove } from './geometry';
import { type Frame, type Measurable, windowFrame } from './windowFrame';

/** A scroll container that can bring a field into view. */
export interface FormScrollHost {
  /** In the window; null until it is measured. */
  readonly frame: Frame | null;
  readonly contentHeight: number;
  /** When it was mounted or last touched. */
  readonly activatedAt: number;
  /** The user has dragged it since a field last took the focus. */
  userScrolled: boolean;
  refreshFrame(): void;
  scrollBy(delta: number): void;
}

/** A scroll view or a list of the toolkit. */
interface ScrollContainer {
  scrollTo?(target: { y: number; animated: boolean }): void;
  scrollToOffset?(target: { offset: number; animated: boolean }): void;
  getNativeScrollRef?(): unknown;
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
}

/** A field lies inside a container when its middle is at most this far outside of it. */
const HOST_SLACK = 8;
/** Containers whose areas differ by less count as equally large. */
const AREA_TIE = 0.92;

const hosts: FormScrollHost[] = [];

export function scrollHosts(): readonly FormScrollHost[] {
  return hosts;
}

/** The innermost container around a field that can still move. */
export function hostForField(all: readonly FormScrollHost[], y: number, height: number): FormScrollHost | undefined {
  const middle = y + height / 2;
  const around = all.filter(
    ({ frame }) => frame && middle >= frame.y - HOST_SLACK && middle <= frame.y + frame.height + HOST_SLACK,
  );
  const pool = around.length > 0 ? around : all;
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
  const host = {
    frame: null as Frame | null,
    contentHeight: 0,
    activatedAt: Date.now(),
    userScrolled: false,
    async refreshFrame() {
      const frame = await windowFrame(nativeView(container));
      host.frame = frame && frame.width > 2 && frame.height > 2 ? frame : null;
    },
    scrollBy(delta: number) {
      const target = Math.max(0, offset + delta);
      if (delta <= 0 || !container) return;
      if (container.scrollToOffset) container.scrollToOffset({ offset: target, animated: true });
      else if (container.scrollTo) container.scrollTo({ y: target, animated: true });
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
  };
  return { host, binding };
}

function nativeView(container: ScrollContainer | null): Measurable | null {
  const view = container?.getNativeScrollRef?.() ?? container;
  return isMeasurable(view) ? view : null;
}

function isMeasurable(view: unknown): view is Measurable {
  return typeof view === 'object' && view !== null && 'measureInWindow' in view;
}
