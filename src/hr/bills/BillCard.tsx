import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { Icon } from '@/ui/icons/Icon';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface BillCardProps {
  readonly title: string;
  readonly lines: readonly string[];
  readonly outstanding: number;
  readonly isSelected: boolean;
  /** If false, pressing the title only explains why this bill can't be paid. */
  readonly isPayable: boolean;
  onPress(): void;
  readonly children?: ReactNode;
}

export function BillCard({ title, lines, outstanding, isSelected, isPayable, onPress, children }: BillCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const isTicked = isSelected && isPayable;
  return (
    <View role="group" aria-label={title} style={[styles.card, own.card, isTicked && styles.chosen]}>
      <CheckPressable checked={isTicked} aria-label={title} onPress={onPress} style={own.head}>
        <Icon
          name={isPayable ? (isTicked ? 'checkbox' : 'square-outline') : 'remove-outline'}
          size={22}
          color={isPayable ? own.tick.color : own.none.color}
        />
        <Text style={[styles.strong, own.title]}>{title}</Text>
        {isPayable && <Text style={[styles.strong, own.amount]}>{formatMoneyWhole(outstanding)}</Text>}
      </CheckPressable>
      <Text style={styles.hint}>{lines.join('\n')}</Text>
      {children}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: { gap: 2, paddingTop: 0 },
    head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    title: { flex: 1 },
    amount: { fontVariant: ['tabular-nums'] },
    tick: { color: palette.ink },
    none: { color: palette.muted },
  });
