import type { RefObject } from 'react';
import type { ScrollViewInstance } from 'react-native';

/** Does nothing on phones, because a finger can scroll sideways without help. */
export function useHorizontalWheelScroll(_line: RefObject<ScrollViewInstance | null>): void {}
