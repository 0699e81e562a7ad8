import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';

import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

interface ReviewServiceBannerProps {
  readonly text: string;
  readonly label?: string;
  readonly style?: StyleProp<TextStyle>;
}

export function ReviewServiceBanner({ text, label, style }: ReviewServiceBannerProps) {
  const styles = useStyles(buildStyles);
  return (
    <Text aria-label={label} style={[styles.banner, style]}>
      {text}
    </Text>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    banner: {
      paddingVertical: 8,
      paddingHorizontal: 12,
      fontSize: PREMIUM_TYPE.caption,
      fontWeight: '700',
      textAlign: 'center',
      color: premiumPaint(palette, 'color', '#9A3412'),
      backgroundColor: premiumPaint(palette, 'backgroundColor', '#FFF7ED'),
    },
  });
