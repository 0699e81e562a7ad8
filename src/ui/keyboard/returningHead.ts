import type { RefObject } from 'react';
import type { ScrollView, ScrollViewProps, View } from 'react-native';

/** For a scroll container whose first child is its head: it comes back as soon as the user scrolls up. */
export const RETURNING_HEAD: Partial<ScrollViewProps> = { stickyHeaderIndices: [0], stickyHeaderHiddenOnScroll: true };

/** In a browser the head itself does it. */
export function useReturningHead(_page: RefObject<ScrollView | null>, _head: RefObject<View | null>): void {}
