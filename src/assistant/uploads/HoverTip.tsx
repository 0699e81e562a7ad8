/*
 * Wraps a control in a view that listens to pointer and focus events and draws a small label above
 * it. `isShown` decides whether the label is drawn, while `isPressing` tells focus that comes from
 * a press apart from focus that comes from the keyboard.
 */
import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE } from '@/core/theme/palette';

interface HoverTipProps {
  readonly tip: string;
  readonly children: ReactNode;
}

/** Shows a tip while the mouse or the keyboard focus is on a button. */
export function HoverTip({ tip, children }: HoverTipProps) {
  const [isShown, setIsShown] = useState(false);
  // A ref, because the focus handler must see the new value at once, and changing it needs no new
  // render.
  const isPressing = useRef(false);
  const hide = () => setIsShown(false);
  return (
    <View
      style={isShown && styles.above}
      onPointerEnter={({ nativeEvent }) => setIsShown(nativeEvent.pointerType === 'mouse')}
      onPointerLeave={hide}
      onPointerDown={() => {
        // Pointer down comes before the focus it causes, so `onFocus` then keeps the tip hidden
        // during a click.
        isPressing.current = true;
        hide();
      }}
      onPointerUp={() => {
        isPressing.current = false;
      }}
      onFocus={() => setIsShown(!isPressing.current)}
      onBlur={hide}
    >
      {children}
      {isShown && (
        <View role="tooltip" style={styles.place}>
          <Text style={styles.tip}>{tip}</Text>
        </View>
      )}
    </View>
  );
}

/**
 * Needed as a number for centring: the left edge starts at 50% and moves back by 100, half the
 * width.
 */
const WIDTH = 200;

const styles = StyleSheet.create({
  above: { zIndex: 1 },
  place: {
    position: 'absolute',
    bottom: '100%',
    left: '50%',
    width: WIDTH,
    marginLeft: -WIDTH / 2,
    marginBottom: PREMIUM_SPACE.xs,
    pointerEvents: 'none',
  },
  tip: {
    paddingHorizontal: PREMIUM_SPACE.sm,
    paddingVertical: PREMIUM_SPACE.xs,
    borderRadius: PREMIUM_RADIUS.control,
    fontSize: PREMIUM_TYPE.caption,
    textAlign: 'center',
    color: '#F8FAFC',
    backgroundColor: '#0F172A',
  },
});
