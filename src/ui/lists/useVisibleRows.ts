import { type RefObject, startTransition, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { ScrollViewInstance } from 'react-native';

import { scrollingElement } from '@/ui/keyboard/scrollingElement';

import { createRowCardTracker, type RowOnCard } from './rowCards';
import {
  containsRange,
  createRowPositions,
  findRowsBetween,
  joinRanges,
  type RowPositions,
  type RowRange,
} from './rowPositions';

/** Screens of rows that are drawn above and below the visible ones, so that scrolling doesn't show empty space. */
const SCREENS_AHEAD = 1.5;
/** Rows outside the screen are drawn once the list has been still for this long. */
const REST_MS = 100;
/** Half a screen is drawn ahead in the direction of scrolling. That is faster than a few rows in every frame. */
const SCREENS_ON_THE_WAY = 0.5;
/** A little more than the screen is drawn at once, because rows may turn out lower than expected. */
const SCREENS_SPARE = 0.1;

interface Sight {
  /** How far the rows are scrolled past the upper edge of the list. */
  readonly top: number;
  readonly height: number;
  /** Direction of scrolling: -1 is up, 1 is down, and 0 is a jump to rows that weren't drawn. */
  readonly way: number;
}

/** Where the list last stopped scrolling, and the rows that it had then. */
interface Rest {
  readonly keys: readonly string[];
  readonly sight: Sight;
}

interface DrawnRow<Item> extends RowOnCard {
  readonly item: Item;
  readonly index: number;
  /** For a row out of sight that stays because it has the focus: its distance from the first drawn row. */
  readonly aside: number | null;
}

interface RowsInSight<Item> {
  readonly scroller: RefObject<ScrollViewInstance | null>;
  /** Contains the drawn rows and the empty space around them. */
  readonly body: RefObject<HTMLDivElement | null>;
  /** Contains only the drawn rows. It is sticky. */
  readonly drawn: RefObject<HTMLDivElement | null>;
  /** Pass this as `ref` to the element above the rows. */
  watchHeader(header: HTMLDivElement): () => void;
  readonly rows: readonly DrawnRow<Item>[];
  readonly spaceBefore: number;
  readonly spaceAfter: number;
  /** Pass this as `ref` to each row's element, which needs the row's key in `data-row`. */
  watch(row: HTMLDivElement): () => void;
  topOf(index: number): number;
}

/** Decides which rows of a long list to draw in a browser: first those on screen, then the ones around them. */
export function useVisibleRows<Item>(
  items: readonly Item[],
  keyOf: (item: Item, index: number) => string,
): RowsInSight<Item> {
  const scroller = useRef<ScrollViewInstance>(null);
  const body = useRef<HTMLDivElement>(null);
  const drawn = useRef<HTMLDivElement>(null);
  const headerHeight = useRef<number>(null);
  const [places] = useState(createRowPositions);
  const [cards] = useState(() => createRowCardTracker<DrawnRow<Item>>());
  const [rowSizes] = useState(createSizeWatch);
  const [headerSize] = useState(createSizeWatch);
  const [sight, setSight] = useState<Sight>(() => ({ top: 0, height: globalThis.innerHeight || 800, way: 0 }));
  const [rest, setRest] = useState<Rest | null>(null);
  const keys = places.steady(items.map(keyOf));
  const layout = layOut(places, cards, items, keys, sight, rest);

  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setRest({ keys, sight })), REST_MS);
    return () => clearTimeout(timer);
  }, [keys, sight]);

  const look = () => {
    const page = scrollingElement(scroller.current);
    if (!page?.clientHeight || !body.current) return;
    const top = page.getBoundingClientRect().top - body.current.getBoundingClientRect().top;
    const inSight = findRowsBetween(places.tops(keys), top, top + page.clientHeight);
    const isDrawn = containsRange(layout.range, inSight);
    const way = joinRanges(layout.range, inSight) ? Math.sign(top - sight.top) : 0;
    // More rows are drawn once half of the extra ones have come into view.
    const isNear = Math.abs(top - sight.top) <= (page.clientHeight * SCREENS_AHEAD) / 2;
    if (!isDrawn || !isNear) setSight({ top, height: page.clientHeight, way });
    if (drawn.current) stayInSight(drawn.current, page.clientHeight);
  };

  const measureRows = (elements: Iterable<Element>) => {
    const page = scrollingElement(scroller.current);
    // In a hidden tab, every height is 0.
    if (!page?.clientHeight) return;
    const edge = page.getBoundingClientRect().top;
    let growthAbove = 0;
    for (const element of elements) {
      const row = layout.rows.find(({ key }) => element instanceof HTMLElement && key === element.dataset.row);
      // A row that only stays because it has the focus doesn't push others down.
      if (!row || row.aside !== null) continue;
      const { height, bottom } = element.getBoundingClientRect();
      const growth = places.measure(keys, row.index, height);
      if (bottom <= edge) growthAbove += growth;
    }
    // If rows above the screen turn out higher than expected, scroll by the difference.
    if (growthAbove !== 0) page.scrollTop += growthAbove;
    look();
  };

  const measureHeader = ([header]: readonly HTMLElement[]) => {
    const page = scrollingElement(scroller.current);
    if (!header || !page?.clientHeight) return;
    const growth = header.offsetHeight - (headerHeight.current ?? header.offsetHeight);
    headerHeight.current = header.offsetHeight;
    // Once the rows fill the screen, they stay in place even if the header changes its height.
    const bottom = header.getBoundingClientRect().bottom - Math.max(0, growth);
    if (bottom < page.getBoundingClientRect().top + page.clientHeight / 10) page.scrollTop += growth;
    look();
  };

  const latest = useRef({ look, measureRows });
  useLayoutEffect(() => {
    latest.current = { look, measureRows };
    rowSizes.tell(measureRows);
    headerSize.tell(measureHeader);
  });
  // `ResizeObserver` doesn't notice when a card shows another row of the same height.
  useLayoutEffect(() => {
    cards.keep(layout.rows);
    latest.current.measureRows(drawn.current?.children ?? []);
  }, [cards, layout.rows]);

  useEffect(() => {
    const page = scrollingElement(scroller.current);
    // Draws the rows before the browser shows the new scroll position.
    const follow = () => flushSync(() => latest.current.look());
    page?.addEventListener('scroll', follow, { passive: true });
    return () => page?.removeEventListener('scroll', follow);
  }, []);

  const { rows, spaceBefore, spaceAfter } = layout;
  const topOf = (index: number) => places.tops(keys)[index] ?? 0;
  return {
    scroller,
    body,
    drawn,
    rows,
    spaceBefore,
    spaceAfter,
    watchHeader: headerSize.watch,
    watch: rowSizes.watch,
    topOf,
  };
}

/**
 * Browsers scroll before this code runs. The drawn rows then stay on screen until new ones are ready, instead of empty
 * space.
 */
function stayInSight(rows: HTMLElement, screenHeight: number): void {
  const inset = `${Math.min(0, screenHeight - rows.offsetHeight)}px`;
  rows.style.top = inset;
  rows.style.bottom = inset;
}

function layOut<Item>(
  places: RowPositions,
  cards: ReturnType<typeof createRowCardTracker<DrawnRow<Item>>>,
  items: readonly Item[],
  keys: readonly string[],
  sight: Sight,
  rest: Rest | null,
) {
  const tops = places.tops(keys);
  const onTheWay = rest?.sight === sight ? 0 : sight.way * SCREENS_ON_THE_WAY;
  const seen = rangeAround(tops, sight, Math.max(0, -onTheWay), Math.max(0, onTheWay) + SCREENS_SPARE);
  // Rows around the last resting position stay drawn while they are next to those on screen, even if more rows have
  // been added below.
  const around = rest && rangeAround(tops, rest.sight, SCREENS_AHEAD, SCREENS_AHEAD);
  const range = (around && holdsRows(rest.keys, keys, around) && joinRanges(seen, around)) || seen;
  const spaceBefore = tops[range.start] ?? 0;
  const rowsFrom = (start: number, end: number, aside: number | null) =>
    items.slice(start, end).map((item, place) => {
      const index = start + place;
      return { item, index, key: keys[index] ?? '', aside };
    });
  const inPlace = rowsFrom(range.start, range.end, null);

  // The row with the focus stays on the page, even if it is scrolled out of sight.
  const focused = document.activeElement?.closest<HTMLElement>('[data-row]')?.dataset.row;
  const held = focused === undefined ? -1 : keys.indexOf(focused);
  const isAside = held >= 0 && (held < range.start || held >= range.end);
  const aside = isAside ? rowsFrom(held, held + 1, (tops[held] ?? 0) - spaceBefore) : [];
  const rows = held < range.start ? [...aside, ...inPlace] : [...inPlace, ...aside];

  const dealt = cards.deal(
    rows.map(({ key }) => key),
    focused,
  );
  const isResting = rest?.keys === keys && rest.sight === sight;
  const spare = isResting ? [] : cards.spare(dealt, focused);
  return {
    range,
    rows: [...rows.map((row) => ({ ...row, card: dealt.get(row.key) ?? 0, isSpare: false })), ...spare],
    spaceBefore,
    spaceAfter: (tops[keys.length] ?? 0) - (tops[range.end] ?? 0),
  };
}

function holdsRows(before: readonly string[], keys: readonly string[], { start, end }: RowRange): boolean {
  return before === keys || keys.slice(start, end).every((key, place) => key === before[start + place]);
}

/** `above` and `below` are numbers of additional screens. */
function rangeAround(tops: ArrayLike<number>, { top, height }: Sight, above: number, below: number): RowRange {
  return findRowsBetween(tops, top - height * above, top + height * (1 + below));
}

/** Reports when the height of an element changes, before the browser shows the change. */
function createSizeWatch() {
  let listener = (_elements: readonly HTMLElement[]) => {};
  const observer = new ResizeObserver((entries) => {
    listener(entries.flatMap(({ target }) => (target instanceof HTMLElement && target.isConnected ? [target] : [])));
  });
  return {
    tell(next: typeof listener) {
      listener = next;
    },
    watch(element: HTMLDivElement) {
      observer.observe(element);
      return () => observer.unobserve(element);
    },
  };
}
