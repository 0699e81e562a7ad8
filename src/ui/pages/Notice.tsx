import { StyleSheet, Text } from 'react-native';

import { NOTHING_TOLD, type Told } from '@/core/desks/told';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

export { NOTHING_TOLD, type Told };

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
