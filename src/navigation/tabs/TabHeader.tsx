import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

export function TabHeader({ title }: { readonly title: string }) {
  const styles = useStyles(buildStyles);
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.header, { paddingTop: top }]}>
      <Text role="heading" numberOfLines={1} style={styles.title}>
        {title}
      </Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    header: {
      paddingHorizontal: PREMIUM_SPACE.lg,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
      backgroundColor: palette.card,
    },
    title: { fontSize: 17, fontWeight: '700', lineHeight: 52, textAlign: 'center', color: palette.ink },
  });
