import { useEffect, useRef } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance } from 'react-native';

/** Scroll position: at the newest exchange, at the end of the chat, or further up. */
type Place = 'newest' | 'end' | 'earlier';

/** Tolerance in pixels, less than a line of text. */
const NEAR = 16;

/**
 * Scrolls to the beginning of each new exchange, unless the user has scrolled elsewhere. `space` is the padding above
 * and below the newest exchange.
 */
export function useChatScrollPosition(newestId: string | undefined, search: string, space: number) {
  const list = useRef<ScrollViewInstance>(null);
  const at = useRef({ place: 'newest' as Place, view: 0, content: 0, newest: 0, newestTop: 0 });

  function keepPlace(): void {
    const { place, view, content, newest } = at.current;
    if (search || !view || !content || !newest || place === 'earlier') return;
    const end = Math.max(0, content - view);
    at.current.newestTop = Math.min(end, Math.max(0, content - newest - space));
    list.current?.scrollTo({ y: place === 'end' ? end : at.current.newestTop, animated: false });
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new exchange, and the end of a search, are looked at.
  useEffect(() => {
    at.current.place = 'newest';
    if (search) list.current?.scrollTo({ y: 0, animated: false });
    else keepPlace();
  }, [newestId, search]);

  return {
    /** Properties for the scrolling list. */
    list: {
      ref: list,
      scrollEventThrottle: 50,
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        at.current.view = nativeEvent.layout.height;
        keepPlace();
      },
      onContentSizeChange: (_: number, height: number) => {
        at.current.content = height;
        keepPlace();
      },
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        const { view, content, newestTop } = at.current;
        const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
        // If the list becomes shorter, it scrolls by itself. Only scrolling by the user counts.
        const isByHand =
          Math.abs(contentSize.height - content) < 2 && Math.abs(layoutMeasurement.height - view) < 2 && !search;
        if (!isByHand) return;
        const { y } = contentOffset;
        if (Math.abs(y - newestTop) < NEAR) at.current.place = 'newest';
        else at.current.place = y > content - view - NEAR ? 'end' : 'earlier';
      },
    },
    /** For the element that contains the newest exchange. */
    onNewestLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      at.current.newest = nativeEvent.layout.height;
      keepPlace();
    },
  };
}
