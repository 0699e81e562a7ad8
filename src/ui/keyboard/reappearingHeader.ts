import type { RefObject } from 'react';
import type { ScrollViewInstance, ScrollViewProps, ViewInstance } from 'react-native';

/** For a scroll view that begins with the head of the page. The head comes back as soon as the user scrolls up. */
export const REAPPEARING_HEADER_PROPS: Partial<ScrollViewProps> = {
  stickyHeaderIndices: [0],
  stickyHeaderHiddenOnScroll: true,
};

/** Does nothing on phones, where `REAPPEARING_HEADER_PROPS` is enough. */
export function useReappearingHeader(
  _page: RefObject<ScrollViewInstance | null>,
  _head: RefObject<ViewInstance | null>,
): void {}
