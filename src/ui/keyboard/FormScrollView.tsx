import { type Ref, use, useImperativeHandle, useRef } from 'react';
import { ScrollView, type ScrollViewInstance, type ScrollViewProps, StyleSheet } from 'react-native';

import { FormLayer } from './FormLayer';
import { useKeyboardCoveredInset } from './overlapStore';
import { REAPPEARING_HEADER_PROPS } from './reappearingHeader';
import { ScrollingHead } from './ScrollingHead';
import { useFormScrollBinding } from './scrollHosts';
import { ScrollingHeadContext } from './scrollingHeadContext';

export interface FormScrollViewProps extends ScrollViewProps {
  /** Set this to false if the screen itself leaves room for the keyboard after the last field. */
  readonly keyboardInsetTail?: boolean;
  readonly ref?: Ref<ScrollViewInstance>;
}

/** The scroll view of a form. It keeps the focused field above the keyboard. */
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
  contentContainerStyle,
  ...scroll
}: FormScrollViewProps) {
  const container = useRef<ScrollViewInstance>(null);
  const host = useFormScrollBinding(container);
  const inset = useKeyboardCoveredInset();
  const head = use(ScrollingHeadContext);
  useImperativeHandle<ScrollViewInstance | null, ScrollViewInstance | null>(ref, () => container.current);
  return (
    <ScrollView
      {...scroll}
      {...(head && REAPPEARING_HEADER_PROPS)}
      contentContainerStyle={styles.whole}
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
      {head && (
        <ScrollingHead page={container} scrollPast={host.scrollPast} onHeight={host.onHeadHeight}>
          {head}
        </ScrollingHead>
      )}
      <ScrollingHeadContext value={null}>
        <FormLayer style={contentContainerStyle} keyboardInset={inset} hasKeyboardTail={keyboardInsetTail}>
          {children}
        </FormLayer>
      </ScrollingHeadContext>
    </ScrollView>
  );
}

const styles = StyleSheet.create({ whole: { flexGrow: 1 } });
