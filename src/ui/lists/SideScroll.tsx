import { type Ref, useImperativeHandle, useRef } from 'react';
import { ScrollView, type ScrollViewInstance, type ScrollViewProps } from 'react-native';

import { useHorizontalWheelScroll } from './useHorizontalWheelScroll';

interface SideScrollProps extends Pick<ScrollViewProps, 'role' | 'style' | 'onLayout' | 'children'> {
  readonly ref?: Ref<ScrollViewInstance>;
  readonly label?: string;
  readonly contentStyle?: ScrollViewProps['contentContainerStyle'];
}

/** One line of chips or tabs that scrolls sideways. */
export function SideScroll({ ref, label, role = 'group', contentStyle, ...props }: SideScrollProps) {
  const line = useRef<ScrollViewInstance>(null);
  useImperativeHandle<ScrollViewInstance | null, ScrollViewInstance | null>(ref, () => line.current);
  useHorizontalWheelScroll(line);
  return (
    <ScrollView
      {...props}
      ref={line}
      horizontal
      role={role}
      aria-label={label}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={contentStyle}
    />
  );
}
