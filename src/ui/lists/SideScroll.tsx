import { type PropsWithChildren, type Ref, useImperativeHandle, useRef } from 'react';
import { type Role, ScrollView, type ScrollViewInstance, type StyleProp, type ViewStyle } from 'react-native';

import { useHorizontalWheelScroll } from './useHorizontalWheelScroll';

interface SideScrollProps extends PropsWithChildren {
  readonly ref?: Ref<ScrollViewInstance>;
  readonly label?: string;
  readonly role?: Role;
  readonly style?: StyleProp<ViewStyle>;
  readonly contentStyle?: StyleProp<ViewStyle>;
}

/** One line of chips or tabs that scrolls sideways. */
export function SideScroll({ ref, label, role = 'group', style, contentStyle, children }: SideScrollProps) {
  const line = useRef<ScrollViewInstance>(null);
  useImperativeHandle<ScrollViewInstance | null, ScrollViewInstance | null>(ref, () => line.current);
  useHorizontalWheelScroll(line);
  return (
    <ScrollView
      ref={line}
      horizontal
      role={role}
      aria-label={label}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={style}
      contentContainerStyle={contentStyle}
    >
      {children}
    </ScrollView>
  );
}
