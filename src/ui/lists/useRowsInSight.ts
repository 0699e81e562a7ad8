import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { ScrollView } from 'react-native';

import { createRowPlaces, holdsRange, type RowPlaces, type RowRange, rowsBetween } from './rowWindow';

/** How many screens of rows are drawn beyond each edge, so that fast scrolling doesn't come to blank ones. */
const SCREENS_AHEAD = 1.5;

interface Sight {
  /** How far the rows have moved up behind the upper edge. */
  readonly top: number;
  readonly height: number;
}

interface RowsInSight {
  readonly scroller: RefObject<ScrollView | null>;
  /** Holds the drawn rows and the empty space around them. */
  readonly body: RefObject<HTMLDivElement | null>;
  /** Holds the drawn rows; it is sticky. */
  readonly drawn: RefObject<HTMLDivElement | null>;
  /** For the element of all that stands above the rows. */
  watchHeader(header: HTMLDivElement): () => void;
  readonly range: RowRange;
  readonly spaceBefore: number;
  readonly spaceAfter: number;
  /** For the element of each row, which names its key in `data-row`. */
  watch(row: HTMLDivElement): () => void;
  topOf(index: number): number;
}

/** Which rows of a list in a scrolling page are worth drawing. `isRoomy` adds those around the ones in sight. */
export function useRowsInSight(keys: readonly string[], isRoomy: boolean): RowsInSight {
  const scroller = useRef<ScrollView>(null);
  const body = useRef<HTMLDivElement>(null);
  const [places] = useState(createRowPlaces);
  const [sight, setSight] = useState<Sight>(() => ({ top: 0, height: globalThis.innerHeight || 800 }));
  const screensAhead = isRoomy ? SCREENS_AHEAD : 0;
  const layout = layOut(places, keys, sight, screensAhead);
  const drawn = useRef<HTMLDivElement>(null);
  const drawnRange = useRef(layout.range);

  const look = () => {
    const page = scrollingElement(scroller);
    if (!page || !body.current) return;
    const top = page.getBoundingClientRect().top - body.current.getBoundingClientRect().top;
    const now = { top, height: page.clientHeight };
    // Half of what is drawn ahead may be used up before more is drawn.
    const needed = rangeInSight(places.tops(keys), now, screensAhead / 2);
    if (!holdsRange(drawnRange.current, needed)) setSight(now);
    if (drawn.current) stayInSight(drawn.current, page.clientHeight);
  };
  const latestLook = useRef(look);

  useLayoutEffect(() => {
    drawnRange.current = layout.range;
    latestLook.current = look;
    look();
  });

  useEffect(() => {
    const page = scrollingElement(scroller);
    // At once: the browser paints right after it has told of the scrolling.
    const follow = () => flushSync(() => latestLook.current());
    page?.addEventListener('scroll', follow, { passive: true });
    return () => page?.removeEventListener('scroll', follow);
  }, []);

  const [watch] = useState(() =>
    createWatch((rows) => {
      const page = scrollingElement(scroller);
      // In a hidden tab nothing has a height: the rows keep theirs.
      if (page?.clientHeight === 0) return;
      const edge = page?.getBoundingClientRect().top ?? 0;
      let growthAbove = 0;
      for (const row of rows) {
        const growth = places.measure(row.dataset.row ?? '', row.offsetHeight);
        if (row.getBoundingClientRect().bottom <= edge) growthAbove += growth;
      }
      // What the user looks at stays where it is, whatever turns out about the rows above.
      if (page && growthAbove !== 0) page.scrollTop += growthAbove;
      latestLook.current();
    }),
  );
  const [watchHeader] = useState(() => {
    let height: number | null = null;
    return createWatch(([header]) => {
      const page = scrollingElement(scroller);
      if (!header || !page?.clientHeight) return;
      const growth = header.offsetHeight - (height ?? header.offsetHeight);
      height = header.offsetHeight;
      // Once the rows fill the screen, they stay where they are, whatever comes or goes above them.
      const bottom = header.getBoundingClientRect().bottom - Math.max(0, growth);
      if (bottom < page.getBoundingClientRect().top + page.clientHeight / 10) page.scrollTop += growth;
      latestLook.current();
    });
  });
  return { scroller, body, drawn, watchHeader, ...layout, watch, topOf: (index) => places.tops(keys)[index] ?? 0 };
}

function scrollingElement(scroller: RefObject<ScrollView | null>): HTMLElement | null {
  return scroller.current?.getScrollableNode() ?? null;
}

/**
 * A browser scrolls ahead of the page's own code. Where it comes to the end of the drawn rows before new ones
 * are there, these last ones stay in sight, in place of nothing.
 */
function stayInSight(rows: HTMLElement, screenHeight: number): void {
  const inset = `${Math.min(0, screenHeight - rows.offsetHeight)}px`;
  rows.style.top = inset;
  rows.style.bottom = inset;
}

function layOut(places: RowPlaces, keys: readonly string[], sight: Sight, screensAhead: number) {
  const tops = places.tops(keys);
  const range = rangeInSight(tops, sight, screensAhead);
  const spaceBefore = tops[range.start] ?? 0;
  return { range, spaceBefore, spaceAfter: (tops.at(-1) ?? 0) - (tops[range.end] ?? 0) };
}

function rangeInSight(tops: readonly number[], { top, height }: Sight, screensAhead: number): RowRange {
  const ahead = height * screensAhead;
  return rowsBetween(tops, top - ahead, top + height + ahead);
}

/** Follows the heights of drawn rows: a card opens, a text wraps anew. Tells of them before they are painted. */
function createWatch(onResize: (rows: readonly HTMLElement[]) => void) {
  const observer = new ResizeObserver((entries) => {
    onResize(entries.flatMap(({ target }) => (target instanceof HTMLElement && target.isConnected ? [target] : [])));
  });
  return (row: HTMLDivElement) => {
    observer.observe(row);
    return () => observer.unobserve(row);
  };
}
