import { StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { OwnerListBalance } from '@/records/owners/ownerListBalances';
import {
  currentPositionLabel,
  debtStatement,
  PROJECTED_POSITION_LABEL,
  type SignedPosition,
} from '@/records/owners/ownerPositions';
import { formatAmount } from '@/records/owners/ownerReportLabels';

interface OwnerBalanceFiguresProps {
  readonly balance: OwnerListBalance;
  /** First day of the period, or empty. */
  readonly from: string;
  /** On wide screens, only the totals have labels, which serve as column headings. */
  readonly isHeading?: boolean;
}

/** What the owner and the company owe each other now, and once all invoices are paid. */
export function OwnerBalanceFigures({ balance, from, isHeading = false }: OwnerBalanceFiguresProps) {
  const { isWide } = useLayoutBreakpoint();
  const isNamed = isHeading || !isWide;
  return (
    <>
      <Position label={currentPositionLabel(from)} position={balance.available} from={from} isNamed={isNamed} />
      <Position label={PROJECTED_POSITION_LABEL} position={balance.balanceWhenPaid} from={from} isNamed={isNamed} />
    </>
  );
}

interface PositionProps {
  readonly label: string;
  readonly position: SignedPosition;
  readonly from: string;
  readonly isNamed: boolean;
}

function Position({ label, position, from, isNamed }: PositionProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { english, swahili, kind, amount } = debtStatement(position, from);
  return (
    <View role="group" aria-label={label} style={isWide && styles.column}>
      {isNamed && <Text style={styles.label}>{label}</Text>}
      <View style={styles.line}>
        <Text style={styles.words}>{kind === 'unavailable' ? english : joinFilled([english, swahili], '\n')}</Text>
        {amount !== null && <Text selectable style={styles.amount}>{`TZS\u00a0${formatAmount(amount)}`}</Text>}
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    column: { flex: 1 },
    line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: PREMIUM_SPACE.md },
    label: { fontSize: PREMIUM_TYPE.caption, lineHeight: 16, color: palette.muted },
    words: { flexShrink: 1, fontSize: PREMIUM_TYPE.caption, lineHeight: 16, color: palette.ink },
    amount: {
      flexShrink: 0,
      fontSize: PREMIUM_TYPE.meta,
      fontWeight: '700',
      color: palette.ink,
      fontVariant: ['tabular-nums'],
    },
  });
