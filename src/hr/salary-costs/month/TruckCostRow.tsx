import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatShillingsOrDash } from '@/core/money/moneyText';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import type { TruckCostBreakdown } from './truckMonthCosts';

interface TruckCostRowProps {
  readonly truck: TruckCostBreakdown;
  readonly isOpen: boolean;
  onToggle(): void;
}

/** One truck's monthly cost. Pressing the row shows the details. */
export function TruckCostRow({ truck, isOpen, onToggle }: TruckCostRowProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.truck}>
      <Pressable
        role="button"
        aria-expanded={isOpen}
        onPress={onToggle}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
      >
        <Text style={[styles.strong, styles.plate]}>{`${isOpen ? '▾' : '▸'} ${truck.plate}`}</Text>
        <Text style={[styles.hint, styles.kinds]}>
          {truck.kinds
            .filter(({ amount }) => amount !== 0)
            .map(({ label, amount }) => `${label} ${formatShillingsOrDash(amount)}`)
            .join(' · ')}
        </Text>
        <Text style={[styles.strong, styles.total]}>{formatShillingsOrDash(truck.total)}</Text>
      </Pressable>
      {isOpen && (
        <Text selectable style={styles.lines}>
          {truck.lines.join('\n') || 'There are no more details for this truck.'}
        </Text>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    truck: {
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
      paddingVertical: PREMIUM_SPACE.xs,
    },
    head: {
      minHeight: 44,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      alignContent: 'center',
      columnGap: PREMIUM_SPACE.md,
    },
    pressed: { opacity: 0.7 },
    plate: { width: 130 },
    kinds: { flexGrow: 1, flexBasis: 240, maxWidth: '100%' },
    total: { flexGrow: 1, textAlign: 'right', fontVariant: ['tabular-nums'] },
    strong: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    lines: { paddingLeft: PREMIUM_SPACE.lg, fontSize: PREMIUM_TYPE.meta, lineHeight: 22, color: palette.ink },
  });
