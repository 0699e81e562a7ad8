import { useLayoutEffect } from 'react';

import { scrollingElement } from '@/ui/keyboard/scrollingElement';

import type { useHorizontalWheelScroll as UseSideWheel } from './useHorizontalWheelScroll';

/** Width of the faded edge that shows where a line continues. */
const FADE = 28;

/**
 * In browsers, an ordinary mouse wheel scrolls the line, its edges show where it continues, and the Tab key can always
 * reach it.
 */
export const useHorizontalWheelScroll: typeof UseSideWheel = (scroller) => {
  useLayoutEffect(() => {
    const line = scrollingElement(scroller.current);
    if (!line) return;
    const show = () => {
      const before = line.scrollLeft > 1;
      const after = line.scrollLeft + line.clientWidth < line.scrollWidth - 1;
      const from = before ? `transparent, #000 ${FADE}px` : '#000';
      const to = after ? `#000 calc(100% - ${FADE}px), transparent` : '#000';
      line.style.maskImage = before || after ? `linear-gradient(to right, ${from}, ${to})` : '';
      // If something in the line can have the focus, the Tab key leads into the line anyway.
      const isReached = line.querySelector('[tabindex="0"]') !== null;
      if ((before || after) && !isReached) line.tabIndex = 0;
      else line.removeAttribute('tabindex');
    };
    const turn = (event: WheelEvent) => {
      const isSideways = Math.abs(event.deltaX) > Math.abs(event.deltaY);
      const room = event.deltaY > 0 ? line.scrollWidth - line.clientWidth - line.scrollLeft : line.scrollLeft;
      // At the end of the line, the wheel scrolls the page.
      if (isSideways || event.ctrlKey || room < 1) return;
      event.preventDefault();
      line.scrollLeft += event.deltaY;
    };
    // The first report comes once the page is laid out.
    const sizes = new ResizeObserver(show);
    sizes.observe(line);
    const presses = new MutationObserver(show);
    if (line.firstElementChild) {
      sizes.observe(line.firstElementChild);
      presses.observe(line.firstElementChild, { subtree: true, attributeFilter: ['tabindex'] });
    }
    line.addEventListener('scroll', show, { passive: true });
    line.addEventListener('wheel', turn, { passive: false });
    return () => {
      sizes.disconnect();
      presses.disconnect();
      line.removeEventListener('scroll', show);
      line.removeEventListener('wheel', turn);
    };
  }, [scroller]);
};
