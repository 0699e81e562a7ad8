import { type Ref, useState } from 'react';
import { Pressable, type PressableProps, type StyleProp, StyleSheet, type View, type ViewStyle } from 'react-native';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { deviceInfo } from '@/platform/deviceInfo';

import { chromeFocusRing, chromeHoverFill } from './chromeColours';

interface ChromePressableProps extends Omit<PressableProps, 'style'> {
  /** Its background, where it has one, covers the hover fill. */
  readonly style?: StyleProp<ViewStyle>;
  readonly ref?: Ref<View>;
}

interface PressState {
  readonly pressed: boolean;
  /** Only browsers know of a pointer that rests on something. */
  readonly hovered?: boolean;
}

/** A pressable of the frame: answers the pointer with a fill and the keyboard's focus with a ring. */
export function ChromePressable({ style, ...press }: ChromePressableProps) {
  const styles = useStyles(buildStyles);
  // What a press leads to may take the row away from under the pointer, which then never leaves it.
  const [isLeft, setLeft] = useState(false);
  return (
    <Pressable
      role="button"
      {...press}
      onHoverIn={() => setLeft(false)}
      onPress={(event) => {
        setLeft(true);
        press.onPress?.(event);
      }}
      style={({ pressed, hovered }: PressState) => [
        deviceInfo().os === 'web' && styles.ring,
        (pressed || (hovered && !isLeft)) && !press.disabled && styles.touched,
        style,
      ]}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    // Browsers draw it, in this colour, when the focus comes from the keyboard.
    ring: { outlineColor: chromeFocusRing(palette), outlineWidth: 2, outlineOffset: 1 },
    touched: { backgroundColor: chromeHoverFill(palette) },
  });
