import { Pressable, type PressableProps } from 'react-native';

import { spaceKeyProps } from '@/platform/spaceKeyProps';

interface CheckPressableProps extends Omit<PressableProps, 'role' | 'aria-checked' | 'onPress'> {
  readonly checked: boolean;
  onPress(): void;
}

/** A checkbox whose tick is drawn by the caller. The space key works, too. */
export function CheckPressable({ checked, onPress, disabled, ...props }: CheckPressableProps) {
  const space = disabled ? {} : spaceKeyProps(onPress);
  return (
    <Pressable {...props} {...space} role="checkbox" aria-checked={checked} disabled={disabled} onPress={onPress} />
  );
}
