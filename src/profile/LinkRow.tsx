import { Pressable, StyleSheet, Text, View } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface LinkRowProps {
  readonly title: string;
  readonly hint: string;
  onPress(): void;
}

export function LinkRow({ title, hint, onPress }: LinkRowProps) {
  const styles = useStyles(buildCardPageStyles);
  const { palette } = usePremiumTheme();
  return (
    <Pressable
      role="button"
      aria-label={title}
      onPress={onPress}
      style={({ pressed }) => [layout.row, pressed && layout.pressed]}
    >
      <View style={layout.words}>
        <Text style={styles.strong}>{title}</Text>
        <Text style={styles.hint}>{hint}</Text>
      </View>
      <Icon name="chevron-forward" size={18} color={palette.muted} />
    </Pressable>
  );
}

const layout = StyleSheet.create({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
  words: { flex: 1, gap: 2 },
  pressed: { opacity: 0.7 },
});
