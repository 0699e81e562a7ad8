import { type RefObject, startTransition, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { ScrollView } from 'react-native';

import { createRowCards, type RowOnCard } from './rowCards';
import { createRowPlaces, holdsRange, joinRanges, type RowPlaces, type RowRange, rowsBetween } from './rowWindow';

/** How many screens of rows are drawn beyond each edge, so that scrolling doesn't come to blank ones. */
const SCREENS_AHEAD = 1.5;
/** They are drawn once the rows have rested for so long: a jump or the next letter would only throw them away. */
const REST_MS = 100;
/** So much is drawn at once where a steady scrolling leads: a few rows for each frame would take longer. */
const SCREENS_ON_THE_WAY = 0.5;
/** So much is there at once below the lower edge: rows may turn out lower than they were taken to be. */
const SCREENS_SPARE = 0.1;

interface Sight {
  /** How far the rows have moved up behind the upper edge. */
  readonly top: number;
  readonly height: number;
  /** Which way the rows were scrolled: -1 up, 1 down, 0 after a jump to others. */
  readonly way: number;
}

/** Where the list has come to rest, and with which rows. */
interface Rest {
  readonly keys: readonly string[];
  readonly sight: Sight;
}

interface DrawnRow<Item> extends RowOnCard {
  readonly item: Item;
  readonly index: number;
  /** Of a row out of sight that is drawn for its focus: how far it stands from the first of the others. */
  readonly aside: number | null;
}

interface RowsInSight<Item> {
  readonly scroller: RefObject<ScrollView | null>;
  /** Holds the drawn rows and the empty space around them. */
  readonly body: RefObject<HTMLDivElement | null>;
  /** Holds the drawn rows; it is sticky. */
  readonly drawn: RefObject<HTMLDivElement | null>;
  /** For the element of all that stands above the rows. */
  watchHeader(header: HTMLDivElement): () => void;
  readonly rows: readonly DrawnRow<Item>[];
  readonly spaceBefore: number;
  readonly spaceAfter: number;
  /** For the element of each row, which names its key in `data-row`. */
  watch(row: HTMLDivElement): () => void;
  topOf(index: number): number;
}

/** Which rows of a list in a scrolling page are worth drawing: at once those in sight, then the ones around them. */
export function useRowsInSight<Item>(
  items: readonly Item[],
  keyOf: (item: Item, index: number) => string,
): RowsInSight<Item> {
  const scroller = useRef<ScrollView>(null);
  const body = useRef<HTMLDivElement>(null);
  const drawn = useRef<HTMLDivElement>(null);
  const headerHeight = useRef<number>(null);
  const [places] = useState(createRowPlaces);
  const [cards] = useState(() => createRowCards<DrawnRow<Item>>());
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
    const page = scrollingElement(scroller);
    if (!page?.clientHeight || !body.current) return;
    const top = page.getBoundingClientRect().top - body.current.getBoundingClientRect().top;
    const inSight = rowsBetween(places.tops(keys), top, top + page.clientHeight);
    const isDrawn = holdsRange(layout.range, inSight);
    const way = joinRanges(layout.range, inSight) ? Math.sign(top - sight.top) : 0;
    // Half of what is drawn ahead may be used up before more is drawn.
    const isNear = Math.abs(top - sight.top) <= (page.clientHeight * SCREENS_AHEAD) / 2;
    if (!isDrawn || !isNear) setSight({ top, height: page.clientHeight, way });
    if (drawn.current) stayInSight(drawn.current, page.clientHeight);
  };

  const measureRows = (elements: Iterable<Element>) => {
    const page = scrollingElement(scroller);
    // In a hidden tab nothing has a height: the rows keep theirs.
    if (!page?.clientHeight) return;
    const edge = page.getBoundingClientRect().top;
    let growthAbove = 0;
    for (const element of elements) {
      const row = layout.rows.find(({ key }) => element instanceof HTMLElement && key === element.dataset.row);
      // A row that is drawn for its focus alone pushes no others.
      if (!row || row.aside !== null) continue;
      const { height, bottom } = element.getBoundingClientRect();
      const growth = places.measure(keys, row.index, height);
      if (bottom <= edge) growthAbove += growth;
    }
    // What the user looks at stays where it is, whatever turns out about the rows above.
    if (growthAbove !== 0) page.scrollTop += growthAbove;
    look();
  };

  const measureHeader = ([header]: readonly HTMLElement[]) => {
    const page = scrollingElement(scroller);
    if (!header || !page?.clientHeight) return;
    const growth = header.offsetHeight - (headerHeight.current ?? header.offsetHeight);
    headerHeight.current = header.offsetHeight;
    // Once the rows fill the screen, they stay where they are, whatever comes or goes above them.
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
  // The browser tells only of other heights: the next row on a card may be as high as the one before.
  useLayoutEffect(() => {
    cards.keep(layout.rows);
    latest.current.measureRows(drawn.current?.children ?? []);
  }, [cards, layout.rows]);

  useEffect(() => {
    const page = scrollingElement(scroller);
    // At once: the browser paints right after it has told of the scrolling.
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

function layOut<Item>(
  places: RowPlaces,
  cards: ReturnType<typeof createRowCards<DrawnRow<Item>>>,
  items: readonly Item[],
  keys: readonly string[],
  sight: Sight,
  rest: Rest | null,
) {
  const tops = places.tops(keys);
  const onTheWay = rest?.sight === sight ? 0 : sight.way * SCREENS_ON_THE_WAY;
  const seen = rangeAround(tops, sight, Math.max(0, -onTheWay), Math.max(0, onTheWay) + SCREENS_SPARE);
  // The rows around the place where the list has rested are drawn as long as they join those in sight, also when others
  // have come behind them.
  const around = rest && rangeAround(tops, rest.sight, SCREENS_AHEAD, SCREENS_AHEAD);
  const range = (around && holdsRows(rest.keys, keys, around) && joinRanges(seen, around)) || seen;
  const spaceBefore = tops[range.start] ?? 0;
  const rowsFrom = (start: number, end: number, aside: number | null) =>
    items.slice(start, end).map((item, place) => {
      const index = start + place;
      return { item, index, key: keys[index] ?? '', aside };
    });
  const inPlace = rowsFrom(range.start, range.end, null);

  // The row with the focus stays in the page, wherever it is scrolled to.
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

/** `above` and `below` are further screens. */
function rangeAround(tops: ArrayLike<number>, { top, height }: Sight, above: number, below: number): RowRange {
  return rowsBetween(tops, top - height * above, top + height * (1 + below));
}

/** Follows the heights of drawn rows: a card opens, a text wraps anew. Tells of them before they are painted. */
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
