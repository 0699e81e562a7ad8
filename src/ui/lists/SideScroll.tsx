import { type PropsWithChildren, type Ref, useImperativeHandle, useRef } from 'react';
import { type Role, ScrollView, type StyleProp, type ViewStyle } from 'react-native';

import { useSideWheel } from './useSideWheel';

interface SideScrollProps extends PropsWithChildren {
  readonly ref?: Ref<ScrollView>;
  readonly label?: string;
  readonly role?: Role;
  readonly style?: StyleProp<ViewStyle>;
  readonly contentStyle?: StyleProp<ViewStyle>;
}

/** One line of chips or tabs that scrolls sideways. */
export function SideScroll({ ref, label, role = 'group', style, contentStyle, children }: SideScrollProps) {
  const line = useRef<ScrollView>(null);
  useImperativeHandle<ScrollView | null, ScrollView | null>(ref, () => line.current);
  useSideWheel(line);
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
