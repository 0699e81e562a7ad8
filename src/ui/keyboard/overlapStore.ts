import { useSyncExternalStore } from 'react';
import { Dimensions, useWindowDimensions } from 'react-native';

import { getDeviceInfo } from '@/platform/deviceInfo';
import { watchKeyboardHeight } from '@/platform/keyboard';
import { createListeners } from '@/platform/listeners';
import { subscribeNativeChromeRestore } from '@/reports/sharing/nativeChrome';

import { keyboardCoveredInset, visibleContentBottom } from './geometry';

const subscribers = createListeners();
let overlap = 0;
let listening = false;

export function keyboardOverlap(): number {
  return overlap;
}

/** Calls `subscriber` whenever the keyboard moves. Returns a function that stops this. */
export function subscribeKeyboardOverlap(subscriber: () => void): () => void {
  if (!listening) {
    listening = true;
    watchKeyboardHeight(announce);
    // A share sheet or another app closes the keyboard without the usual event.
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

/** How much of the window the keyboard hides. A scrolling form needs this much space after its last field. */
export function useKeyboardCoveredInset(): number {
  const keyboardHeight = useKeyboardOverlap();
  const { height } = useWindowDimensions();
  return keyboardCoveredInset({ ...windowAbove(keyboardHeight), windowHeight: height, overlap: keyboardHeight });
}

/** The lowest position in the window that the keyboard doesn't hide. */
export function currentVisibleBottom(): number {
  return visibleContentBottom(windowAbove(overlap));
}

function windowAbove(keyboardHeight: number) {
  return {
    platform: getDeviceInfo().os,
    windowHeight: Dimensions.get('window').height,
    screenHeight: Dimensions.get('screen').height,
    keyboardHeight,
  };
}
