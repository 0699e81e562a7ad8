/*
 * Draws a short centred text, with a hint below it and a Retry button if they are given.
 */
import { StyleSheet, Text } from 'react-native';

import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CentredPage } from '@/ui/pages/CentredPage';

interface ScreenNoteProps {
  readonly text: string;
  readonly hint?: string;
  /**
   * Without it there is no button, so pass it only where trying again can help.
   */
  readonly onRetry?: () => void;
}

/** Shown while a screen is loading or can't be opened. */
export function ScreenNote({ text, hint, onRetry }: ScreenNoteProps) {
  const styles = useStyles(buildStyles);
  return (
    <CentredPage>
      <Text style={styles.text}>{text}</Text>
      {hint && <Text style={styles.hint}>{hint}</Text>}
      {onRetry && (
        <ActionButton tone="plain" label="Retry / Jaribu tena" accessibilityLabel="Retry" onPress={onRetry} />
      )}
    </CentredPage>
  );
}

/**
 * Both text colours come from the given palette, so a new style should take its colour from there
 * too.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    text: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', textAlign: 'center', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, textAlign: 'center', color: palette.muted },
  });
