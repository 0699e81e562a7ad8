import { type PropsWithChildren, type RefObject, useEffect, useRef } from 'react';
import { type ScrollViewInstance, StyleSheet, View, type ViewInstance } from 'react-native';

import { useReappearingHeader } from './reappearingHeader';
import { useIsScreenCrowded } from './useIsScreenCrowded';

interface ScrollingHeadProps extends PropsWithChildren {
  readonly page: RefObject<ScrollViewInstance | null>;
  /** Scrolls down until at least this height of the content is out of sight. */
  scrollPast(height: number): void;
  onHeight(height: number): void;
}

/** The top part of a page. It comes back as soon as the user scrolls up. */
export function ScrollingHead({ page, scrollPast, onHeight, children }: ScrollingHeadProps) {
  const head = useRef<ViewInstance>(null);
  const height = useRef(0);
  const isCrowded = useIsScreenCrowded();
  useReappearingHeader(page, head);
  useEffect(() => {
    if (isCrowded) scrollPast(height.current);
  }, [isCrowded, scrollPast]);
  useEffect(() => () => onHeight(0), [onHeight]);
  return (
    <View
      ref={head}
      onLayout={({ nativeEvent }) => {
        height.current = nativeEvent.layout.height;
        onHeight(height.current);
      }}
      style={styles.head}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { top: 0, zIndex: 2 },
});
