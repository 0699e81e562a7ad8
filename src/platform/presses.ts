import type { GestureResponderEvent } from 'react-native';

import { createListeners } from './listeners';

/** In points from the upper left corner of the screen. */
export interface PressPlace {
  readonly x: number;
  readonly y: number;
}

/** Hears where each press goes down; null for a key, which has no place. */
export const presses = createListeners<[place: PressPlace | null]>();

/** For the view around the whole app: what is pressed in its windows passes it, too. */
export const PRESS_WATCH: object = {
  onStartShouldSetResponderCapture({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean {
    presses.tell({ x: pageX, y: pageY });
    return false;
  },
};
