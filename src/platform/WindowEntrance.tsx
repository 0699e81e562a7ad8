import type { PropsWithChildren } from 'react';
import type { ModalProps } from 'react-native';

type Entrance = Pick<ModalProps, 'animationType'>;

export type WindowEntranceProps = PropsWithChildren<Entrance>;

/** Animation of React Native's `Modal` when it opens. */
export function modalAnimation(animationType: Entrance['animationType']): Entrance['animationType'] {
  return animationType;
}

/** Animates the window's content in browsers. */
export function WindowEntrance({ children }: WindowEntranceProps) {
  return children;
}
