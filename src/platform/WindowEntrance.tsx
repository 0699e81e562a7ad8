import type { PropsWithChildren } from 'react';
import type { ModalProps } from 'react-native';

type Entrance = Pick<ModalProps, 'animationType'>;

export type WindowEntranceProps = PropsWithChildren<Entrance>;

/** What the toolkit's own window does when it opens. */
export function modalAnimation(animationType: Entrance['animationType']): Entrance['animationType'] {
  return animationType;
}

/** What its content does. */
export function WindowEntrance({ children }: WindowEntranceProps) {
  return children;
}
