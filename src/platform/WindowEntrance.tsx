import type { PropsWithChildren } from 'react';
import { type ModalProps, Platform } from 'react-native';

type Entrance = Pick<ModalProps, 'animationType'>;

export type WindowEntranceProps = PropsWithChildren<Entrance>;

/**
 * Animation of React Native's `Modal`. On iPhones, a window closes without one, because no other window can open while
 * it is still moving.
 */
export function modalAnimation(animationType: Entrance['animationType'], isShown: boolean): Entrance['animationType'] {
  return isShown && Platform.OS === 'ios' ? 'none' : animationType;
}

/** Animates the window's content in browsers. */
export function WindowEntrance({ children }: WindowEntranceProps) {
  return children;
}
