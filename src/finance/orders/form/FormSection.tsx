import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

interface FormSectionProps extends PropsWithChildren {
  readonly title: string;
}

export function FormSection({ title, children }: FormSectionProps) {
  const styles = useStyles(buildStyles);
  return (
    <View role="group" aria-label={title} style={styles.section}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    section: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
  });
