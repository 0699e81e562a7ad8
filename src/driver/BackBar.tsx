import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

interface BackBarProps {
  readonly label: string;
  /** Empty if the page below shows its own title. */
  readonly title: string;
  /** Height of the phone's status bar. */
  readonly top?: number;
  onBack(): void;
}

/** The top of a page, with its title and a button back to the previous page. */
export function BackBar({ label, title, top = 0, onBack }: BackBarProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
      <ActionButton tone="quiet" icon="arrow-back" label={label} onPress={onBack} />
      {title !== '' && (
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    bar: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      minHeight: 52,
      paddingHorizontal: PREMIUM_SPACE.sm,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
      backgroundColor: palette.card,
    },
    title: { flexShrink: 1, fontSize: 18, fontWeight: '800', color: palette.ink },
  });
