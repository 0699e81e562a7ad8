import { useSyncExternalStore } from 'react';
import { Dimensions, useWindowDimensions } from 'react-native';

import { deviceInfo } from '@/platform/deviceInfo';
import { onKeyboardHeight } from '@/platform/keyboard';
import { createListeners } from '@/platform/listeners';
import { subscribeNativeChromeRestore } from '@/reports/sharing/nativeChrome';

import { keyboardCoveredInset, visibleContentBottom } from './geometry';

const subscribers = createListeners();
let overlap = 0;
let listening = false;

/** The height of the on-screen keyboard, 0 while it is hidden. */
function keyboardOverlap(): number {
  return overlap;
}

/** Hears each movement of the keyboard; returns the function that stops listening. */
export function subscribeKeyboardOverlap(subscriber: () => void): () => void {
  if (!listening) {
    listening = true;
    onKeyboardHeight(announce);
    // A share sheet or another app closes the keyboard without its usual event.
    subscribeNativeChromeRestore(() => announce(0));
  }
  return subscribers.add(subscriber);
}

function announce(height: number): void {
  overlap = height;
  subscribers.tell();
}

export function useKeyboardOverlap(): number {
  return useSyncExternalStore(subscribeKeyboardOverlap, keyboardOverlap, keyboardOverlap);
}

/** How much of the window the keyboard hides: the room that a scrolling form needs after its last field. */
export function useKeyboardCoveredInset(): number {
  const keyboardHeight = useKeyboardOverlap();
  const { height } = useWindowDimensions();
  return keyboardCoveredInset({ ...windowAbove(keyboardHeight), windowHeight: height, overlap: keyboardHeight });
}

/** The lowest y at which content can be seen now. */
export function currentVisibleBottom(): number {
  return visibleContentBottom(windowAbove(overlap));
}

function windowAbove(keyboardHeight: number) {
  return {
    platform: deviceInfo().os,
    windowHeight: Dimensions.get('window').height,
    screenHeight: Dimensions.get('screen').height,
    keyboardHeight,
  };
}
