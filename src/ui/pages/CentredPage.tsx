import { StyleSheet, View, type ViewProps } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

/** A page with only a few words in its middle. */
export function CentredPage(props: Omit<ViewProps, 'style'>) {
  const styles = useStyles(buildStyles);
  return <View {...props} style={styles.page} />;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.xl,
      backgroundColor: palette.canvas,
    },
  });
