/*
 * Fills the place of a list without entries with a card that has an icon above a short text.
 */
import { StyleSheet, Text } from 'react-native';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon, type IconName } from '@/ui/icons/Icon';

import { Card } from './Card';

export function EmptyState({ icon, text }: { readonly icon: IconName; readonly text: string }) {
  const styles = useStyles(buildStyles);
  // Needed besides the styles because Icon takes its colour as a prop.
  const { palette } = usePremiumTheme();
  return (
    <Card style={styles.card}>
      <Icon name={icon} size={36} color={palette.muted} />
      <Text style={styles.text}>{text}</Text>
    </Card>
  );
}

/**
 * `paddingVertical` outranks the card's general `padding`, so only the space above and below
 * changes.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: { alignItems: 'center', paddingVertical: PREMIUM_SPACE.xl },
    text: { fontSize: 15, lineHeight: 22, textAlign: 'center', color: palette.muted },
  });
