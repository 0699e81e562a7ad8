import { Text } from 'react-native';

import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';

import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';

interface MoneyProps {
  /** Including the colon and the space after it. */
  readonly label: string;
  /** Undefined or null if the amount isn't known. */
  readonly amount: number | null | undefined;
  /** Shows a profit in green and a loss in red. */
  readonly isProfit?: boolean;
  readonly large?: boolean;
}

export function Money({ label, amount, isProfit = false, large = false }: MoneyProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const isKnown = amount !== undefined && amount !== null;
  const tone = isProfit && isKnown && (amount < 0 ? styles.bad : styles.good);
  return (
    <Text style={[styles.text, styles.figure, large && styles.large]}>
      <Text style={styles.muted}>{label}</Text>
      <Text style={[styles.strong, tone]}>{isKnown ? formatMoney(amount) : '—'}</Text>
    </Text>
  );
}
