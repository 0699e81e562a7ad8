import type { GestureResponderEvent } from 'react-native';

import { createListeners } from './listeners';

/** In points from the top left corner of the screen. */
export interface PressPosition {
  readonly x: number;
  readonly y: number;
  readonly by: 'finger' | 'mouse';
}

/** Reports where each press begins. Null for a key press, which has no place. */
export const pressListeners = createListeners<[place: PressPosition | null]>();

/** Properties for the view around the whole app. It sees every press first, even those in windows. */
export const PRESS_TRACKING_PROPS: object = {
  onStartShouldSetResponderCapture({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean {
    pressListeners.tell({ x: pageX, y: pageY, by: 'finger' });
    return false;
  },
};
