import { StyleSheet, Text } from 'react-native';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

/** What became of the last press, where it was made: `tellInLine` of a desk gives it. */
export interface Told {
  readonly text: string;
  readonly isError: boolean;
  /** Neither done nor failed: it asks to be looked at. */
  readonly isWarning?: boolean;
}

export const NOTHING_TOLD: Told = { text: '', isError: false };

export function Notice({ told }: { readonly told: Told }) {
  const styles = useStyles(buildStyles);
  if (!told.text) return null;
  return (
    <Text
      role={told.isError ? 'alert' : 'status'}
      style={[styles.text, told.isWarning && styles.warning, told.isError && styles.error]}
    >
      {told.text}
    </Text>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    text: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.success },
    warning: { color: palette.warning },
    error: { color: palette.danger },
  });
