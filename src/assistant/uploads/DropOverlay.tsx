/*
 * Draws a dimmed layer over its parent, with a card in the middle that invites the user to drop
 * files. It keeps no state of its own and handles no events: whoever mounts it decides when it
 * shows and passes the number of files.
 */
import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';

/**
 * The count changes only the middle line. With 3 files it begins "3 faili zimegunduliwa"; with 0
 * or 1 the general hint stands, so 0 also serves where no number is known.
 */
export function DropOverlay({ fileCount }: { readonly fileCount: number }) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  // A polite live region lets a screen reader announce the card without moving the focus or
  // cutting off speech.
  return (
    <View role="status" aria-live="polite" style={styles.page}>
      <View style={styles.card}>
        <Icon name="cloud-upload-outline" size={36} color={accentTextColour(palette)} />
        <Text style={styles.title}>Achia faili hapa</Text>
        <Text style={styles.text}>
          {fileCount > 1
            ? `${fileCount} faili zimegunduliwa — achia kuendelea`
            : 'Buruta na achia popote kwenye skrini hii'}
        </Text>
        <Text style={styles.text}>Picha · PDF · Excel</Text>
        <Text style={styles.note}>Invoice · Slip · Expense · Statement · Balance transfer</Text>
      </View>
    </View>
  );
}

/**
 * The page fills its nearest positioned parent, so that parent's size decides how much of the
 * screen is dimmed.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: {
      position: 'absolute',
      inset: 0,
      zIndex: 10,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: 'rgba(8, 15, 28, 0.6)',
      // Files must be dropped on the window behind this overlay.
      pointerEvents: 'none',
    },
    card: {
      width: '88%',
      maxWidth: 420,
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.xl,
      borderWidth: 2,
      borderStyle: 'dashed',
      borderColor: palette.accent,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    title: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, textAlign: 'center', color: palette.ink },
    note: { fontSize: PREMIUM_TYPE.caption, textAlign: 'center', color: palette.muted },
  });
