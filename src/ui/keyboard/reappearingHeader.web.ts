import { type RefObject, useEffect } from 'react';
import type { ScrollViewInstance, ScrollViewProps, ViewInstance } from 'react-native';

import { scrollingElement } from './scrollingElement';

/** Shorter movements don't count, because even a resting finger moves the page a little. */
const MEANT = 24;

export const REAPPEARING_HEADER_PROPS: Partial<ScrollViewProps> = {};

export function useReappearingHeader(
  page: RefObject<ScrollViewInstance | null>,
  head: RefObject<ViewInstance | null>,
): void {
  useEffect(() => {
    const scroller = scrollingElement(page.current);
    const element: unknown = head.current;
    if (!scroller || !(element instanceof HTMLElement)) return;
    let isReturning = false;
    let turn = 0;
    const follow = () => {
      const { scrollTop } = scroller;
      const back = isReturning ? scrollTop - turn : turn - scrollTop;
      if (back > MEANT) isReturning = !isReturning;
      if (back > MEANT || back < 0) turn = scrollTop;
      // The head must not cover the field that the user types in, or a button that the keyboard has reached.
      const reached = scroller.querySelector(':focus-visible');
      const isFree = reached === null || element.contains(reached);
      element.style.position = isReturning && isFree ? 'sticky' : '';
    };
    scroller.addEventListener('scroll', follow, { passive: true });
    return () => scroller.removeEventListener('scroll', follow);
  }, [page, head]);
}
