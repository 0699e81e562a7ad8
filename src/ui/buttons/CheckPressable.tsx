import { Pressable, type PressableProps } from 'react-native';

import { pressedBySpace } from '@/platform/spaceKey';

interface CheckPressableProps extends Omit<PressableProps, 'role' | 'aria-checked' | 'onPress'> {
  readonly checked: boolean;
  onPress(): void;
}

/** What ticks something: its tick is drawn by whoever uses it. The space key ticks it too. */
export function CheckPressable({ checked, onPress, ...props }: CheckPressableProps) {
  return <Pressable {...props} {...pressedBySpace(onPress)} role="checkbox" aria-checked={checked} onPress={onPress} />;
}
