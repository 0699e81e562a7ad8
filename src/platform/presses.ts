import type { GestureResponderEvent } from 'react-native';

import { createListeners } from './listeners';

/** In points from the top left corner of the screen. */
export interface PressPlace {
  readonly x: number;
  readonly y: number;
  readonly by: 'finger' | 'mouse';
}

/** Reports where each press begins. Null for a key press, which has no place. */
export const presses = createListeners<[place: PressPlace | null]>();

/** Properties for the view around the whole app. It sees every press first, even those in windows. */
export const PRESS_REPORTER: object = {
  onStartShouldSetResponderCapture({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean {
    presses.tell({ x: pageX, y: pageY, by: 'finger' });
    return false;
  },
};
