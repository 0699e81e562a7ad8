/*
 * Draws a bordered box with an optional heading block above its children, in the colours of the
 * current palette.
 */
import type { PropsWithChildren } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

export interface CardProps extends PropsWithChildren {
  readonly title?: string;
  /**
   * Shown only together with a title; a hint on its own is left out.
   */
  readonly hint?: string;
  /**
   * Comes after the card's own style, so its values win where both set the same one, as when
   * EmptyState centres the content.
   */
  readonly style?: StyleProp<ViewStyle>;
}

/**
 * The children are direct items of the card, so its `gap` separates them from each other as well
 * as from the heading.
 */
export function Card({ title, hint, style, children }: CardProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={[styles.card, style]}>
      {title && (
        <View style={styles.words}>
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          {hint && <Text style={styles.hint}>{hint}</Text>}
        </View>
      )}
      {children}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.lg,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: 20,
      backgroundColor: palette.card,
    },
    words: { gap: PREMIUM_SPACE.xs },
    title: { fontSize: 20, fontWeight: '800', color: palette.ink },
    hint: { fontSize: 14, lineHeight: 20, color: palette.muted },
  });
