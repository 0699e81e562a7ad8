import { useEffect, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance, ViewInstance } from 'react-native';

/** Scrolls a list to the row that the user has reached with the arrow keys. The page around the list doesn't move. */
export function useScrollToMarkedRow(markedAt: number, listHeight: number) {
  const listRef = useRef<ScrollViewInstance>(null);
  const rowsRef = useRef<ViewInstance>(null);
  const markedRowRef = useRef<ViewInstance>(null);
  const offset = useRef(0);

  useEffect(() => {
    const list = listRef.current;
    if (markedAt < 0 || !list || !rowsRef.current) return;
    markedRowRef.current?.measureLayout(rowsRef.current, (_left, top, _width, height) => {
      const lowest = top + height - listHeight + 2;
      const y = Math.min(top, Math.max(lowest, offset.current));
      if (y !== offset.current) list.scrollTo({ y, animated: false });
    });
  }, [markedAt, listHeight]);

  return {
    listRef,
    rowsRef,
    markedRowRef,
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      offset.current = nativeEvent.contentOffset.y;
    },
  };
}
