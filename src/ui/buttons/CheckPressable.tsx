import { Pressable, type PressableProps } from 'react-native';

import { pressedBySpace } from '@/platform/spaceKey';

interface CheckPressableProps extends Omit<PressableProps, 'role' | 'aria-checked' | 'onPress'> {
  readonly checked: boolean;
  onPress(): void;
}

/** What ticks something: its tick is drawn by whoever uses it. The space key ticks it too. */
export function CheckPressable({ checked, onPress, disabled, ...props }: CheckPressableProps) {
  const space = disabled ? {} : pressedBySpace(onPress);
  return (
    <Pressable {...props} {...space} role="checkbox" aria-checked={checked} disabled={disabled} onPress={onPress} />
  );
}
