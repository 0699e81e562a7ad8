import { type Ref, useImperativeHandle, useRef } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

import { FormLayer } from './FormLayer';
import { useKeyboardCoveredInset } from './overlapStore';
import { useFormScrollBinding } from './scrollHosts';

export interface FormScrollViewProps extends ScrollViewProps {
  /** False when the screen itself makes room for the keyboard after the last field. */
  readonly keyboardInsetTail?: boolean;
  readonly ref?: Ref<ScrollView>;
}

/** The scroll container of a form: it keeps the focused field above the keyboard. */
export function FormScrollView({
  ref,
  children,
  keyboardInsetTail = true,
  keyboardShouldPersistTaps = 'handled',
  onScroll,
  onLayout,
  onTouchStart,
  onScrollBeginDrag,
  onContentSizeChange,
  ...scroll
}: FormScrollViewProps) {
  const container = useRef<ScrollView>(null);
  const host = useFormScrollBinding(container);
  const inset = useKeyboardCoveredInset();
  useImperativeHandle<ScrollView | null, ScrollView | null>(ref, () => container.current);
  return (
    <ScrollView
      {...scroll}
      ref={host.ref}
      keyboardShouldPersistTaps={keyboardShouldPersistTaps}
      keyboardDismissMode="none"
      scrollEventThrottle={16}
      onScroll={(event) => {
        host.onScroll(event);
        onScroll?.(event);
      }}
      onLayout={(event) => {
        host.onLayout();
        onLayout?.(event);
      }}
      onTouchStart={(event) => {
        host.activate();
        onTouchStart?.(event);
      }}
      onScrollBeginDrag={(event) => {
        host.onScrollBeginDrag();
        onScrollBeginDrag?.(event);
      }}
      onContentSizeChange={(width, height) => {
        host.onContentSizeChange(width, height);
        onContentSizeChange?.(width, height);
      }}
    >
      <FormLayer keyboardInset={keyboardInsetTail ? inset : 0}>{children}</FormLayer>
    </ScrollView>
  );
}
