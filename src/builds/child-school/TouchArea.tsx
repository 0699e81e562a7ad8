import { type PropsWithChildren, useRef } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';

import type { DrawingTouch } from './drawing';

export interface TouchAreaProps extends PropsWithChildren {
  readonly label: string;
  /** Called when a touch starts, and each time it moves. */
  onTouch(touch: DrawingTouch): void;
  /** True when a touch starts, false when it ends. In between, the page must not scroll, as iPhones would do. */
  onHold(held: boolean): void;
}

/** Fills its parent, and receives every touch that starts on it until it ends. */
export function TouchArea({ label, onTouch, onHold, children }: TouchAreaProps) {
  const width = useRef(304);
  const report = ({ nativeEvent }: GestureResponderEvent) =>
    onTouch({ x: nativeEvent.locationX, y: nativeEvent.locationY, width: width.current });
  return (
    <View
      accessible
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
      {/* Touches are measured from the view under the finger, which must be the area and not the picture. */}
      <View style={styles.picture}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({ area: { flex: 1 }, picture: { flex: 1, pointerEvents: 'none' } });
