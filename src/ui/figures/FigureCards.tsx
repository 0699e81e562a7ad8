import { Pressable, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { copyToClipboard } from '@/platform/clipboard';

export interface FigureCardData {
  readonly label: string;
  readonly text: string;
  /** What a press copies, in plain digits for bank forms. Without it, the card can't be pressed. */
  readonly copies?: number | null;
}

/** A strip of labelled figures side by side. */
export function FigureCards({ figures }: { readonly figures: readonly FigureCardData[] }) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.cards}>
      {figures.map(({ label, text, copies }) => {
        const content = (
          <>
            <Text style={styles.label}>{label}</Text>
            <Text selectable style={styles.figure}>
              {text.replaceAll(' ', '\u00a0')}
            </Text>
          </>
        );
        if (copies === undefined || copies === null) {
          return (
            <View key={label} style={styles.card}>
              {content}
            </View>
          );
        }
        return (
          <Pressable
            key={label}
            role="button"
            aria-label={`${label} ${text}. Copy`}
            onPress={() => void copyToClipboard(String(copies))}
            style={({ pressed }) => [styles.card, pressed && styles.pressed]}
          >
            {content}
          </Pressable>
        );
      })}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    // The background shows through the gaps as lines between the figures.
    cards: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      gap: 1,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.line,
      overflow: 'hidden',
    },
    card: {
      flexGrow: 1,
      minHeight: 44,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
      backgroundColor: palette.card,
    },
    pressed: { opacity: 0.7 },
    label: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    figure: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink, fontVariant: ['tabular-nums'] },
  });
