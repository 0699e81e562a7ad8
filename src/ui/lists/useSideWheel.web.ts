import { useLayoutEffect } from 'react';

import type { useSideWheel as UseSideWheel } from './useSideWheel';

/** So much of an edge fades where the line goes on. */
const FADE = 28;

/**
 * The browser's twin: an ordinary wheel scrolls the line too, it shows at which end it goes on, and the keyboard
 * reaches it also while nothing in it can be pressed.
 */
export const useSideWheel: typeof UseSideWheel = (scroller) => {
  useLayoutEffect(() => {
    const line: HTMLElement | undefined = scroller.current?.getScrollableNode();
    if (!line) return;
    const show = () => {
      const before = line.scrollLeft > 1;
      const after = line.scrollLeft + line.clientWidth < line.scrollWidth - 1;
      const from = before ? `transparent, #000 ${FADE}px` : '#000';
      const to = after ? `#000 calc(100% - ${FADE}px), transparent` : '#000';
      line.style.maskImage = before || after ? `linear-gradient(to right, ${from}, ${to})` : '';
      // What can be pressed has this, and brings the keyboard into the line.
      const isReached = line.querySelector('[tabindex="0"]') !== null;
      if ((before || after) && !isReached) line.tabIndex = 0;
      else line.removeAttribute('tabindex');
    };
    const turn = (event: WheelEvent) => {
      const isSideways = Math.abs(event.deltaX) > Math.abs(event.deltaY);
      const room = event.deltaY > 0 ? line.scrollWidth - line.clientWidth - line.scrollLeft : line.scrollLeft;
      // At its end the wheel goes on with the page.
      if (isSideways || event.ctrlKey || room < 1) return;
      event.preventDefault();
      line.scrollLeft += event.deltaY;
    };
    // Tells of the first size too, once the page is laid out.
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
