import type { RefObject } from 'react';
import type { ScrollView } from 'react-native';

/** A finger needs no help with a line that scrolls sideways. */
export function useSideWheel(_line: RefObject<ScrollView | null>): void {}
