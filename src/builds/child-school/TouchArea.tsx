import { type PropsWithChildren, useRef } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';

import type { Touch } from './drawing';

export interface TouchAreaProps extends PropsWithChildren {
  readonly label: string;
  /** For the start of a touch and each of its moves. */
  onTouch(touch: Touch): void;
  /** An iPhone scrolls the page along with a touch, whoever holds it: the page must stand still until it ends. */
  onHold(held: boolean): void;
}

/** Fills its parent and keeps every touch that starts on it. */
export function TouchArea({ label, onTouch, onHold, children }: TouchAreaProps) {
  const width = useRef(304);
  const report = ({ nativeEvent }: GestureResponderEvent) =>
    onTouch({ x: nativeEvent.locationX, y: nativeEvent.locationY, width: width.current });
  return (
    <View
      role="img"
      aria-label={label}
      style={styles.area}
      onLayout={({ nativeEvent }) => {
        width.current = nativeEvent.layout.width;
      }}
      onStartShouldSetResponder={() => true}
      onMoveShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={(event) => {
        onHold(true);
        report(event);
      }}
      onResponderMove={report}
      onResponderRelease={() => onHold(false)}
      onResponderTerminate={() => onHold(false)}
    >
      {/* Positions count from the view under the finger: that must be the area itself. */}
      <View style={styles.picture}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({ area: { flex: 1 }, picture: { flex: 1, pointerEvents: 'none' } });
