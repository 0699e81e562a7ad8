import type { Ref } from 'react';
import {
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type ViewInstance,
  type ViewStyle,
} from 'react-native';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { getDeviceInfo } from '@/platform/deviceInfo';

import { chromeFocusRing, chromeHoverFill } from './chromeColours';

interface ChromePressableProps extends Omit<PressableProps, 'style'> {
  /** A background colour here replaces the one that marks a press. */
  readonly style?: StyleProp<ViewStyle>;
  readonly ref?: Ref<ViewInstance>;
}

/** `public/index.html` colours elements with this attribute under the mouse. */
const HOVER: object = { dataSet: { hover: 'fill' } };

/**
 * A button in the menu or header around the screens. Its background changes on hover and press, and it has a ring on
 * keyboard focus.
 */
export function ChromePressable({ style, ...press }: ChromePressableProps) {
  const styles = useStyles(buildStyles);
  return (
    <Pressable
      role="button"
      {...HOVER}
      {...press}
      style={({ pressed }) => [
        getDeviceInfo().os === 'web' && styles.ring,
        pressed && !press.disabled && styles.touched,
        style,
      ]}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    // Browsers draw this ring when the button gets the focus from the keyboard.
    ring: { outlineColor: chromeFocusRing(palette), outlineWidth: 2, outlineOffset: 1 },
    touched: { backgroundColor: chromeHoverFill(palette) },
  });
