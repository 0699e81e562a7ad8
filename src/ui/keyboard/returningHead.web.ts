import { type RefObject, useEffect } from 'react';
import type { ScrollView, ScrollViewProps, View } from 'react-native';

/** A finger that rests on the page moves it a little, too. */
const MEANT = 24;

export const RETURNING_HEAD: Partial<ScrollViewProps> = {};

export function useReturningHead(page: RefObject<ScrollView | null>, head: RefObject<View | null>): void {
  useEffect(() => {
    const scroller: HTMLElement | undefined = page.current?.getScrollableNode();
    const element: unknown = head.current;
    if (!scroller || !(element instanceof HTMLElement)) return;
    let isReturning = false;
    let turn = 0;
    const follow = () => {
      const { scrollTop } = scroller;
      const back = isReturning ? scrollTop - turn : turn - scrollTop;
      if (back > MEANT) isReturning = !isReturning;
      if (back > MEANT || back < 0) turn = scrollTop;
      // It never comes to lie over the field that somebody types in, or over what the keyboard has reached.
      const reached = scroller.querySelector(':focus-visible');
      const isFree = reached === null || element.contains(reached);
      element.style.position = isReturning && isFree ? 'sticky' : '';
    };
    scroller.addEventListener('scroll', follow, { passive: true });
    return () => scroller.removeEventListener('scroll', follow);
  }, [page, head]);
}
