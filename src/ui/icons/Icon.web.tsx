import { View } from 'react-native';

import { lazyPart } from '@/ui/lazy/lazyPart';

import type { IconProps } from './Icon';
import { ICON_SHAPES } from './iconShapes';

export type { IconName, IconProps } from './Icon';

/** An icon that can't be fetched leaves its place empty; the text beside it still tells everything. */
const FontIcon = lazyPart(() =>
  import('@expo/vector-icons/Ionicons').then(
    (module) => module.default,
    () => () => null,
  ),
);

export function Icon({ name, size = 20, color }: IconProps) {
  const shape = ICON_SHAPES[name];
  if (!shape) {
    return (
      <View aria-hidden style={{ minWidth: size, height: size, justifyContent: 'center' }}>
        <FontIcon name={name} size={size} color={color} />
      </View>
    );
  }
  return (
    <svg aria-hidden="true" width={size} height={size} viewBox="0 0 512 512" fill={color}>
      <path d={shape} />
    </svg>
  );
}
