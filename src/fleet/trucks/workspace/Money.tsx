import { Text } from 'react-native';

import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';

import { buildWorkspaceStyles } from './workspaceStyles';

interface MoneyProps {
  /** With its colon and blank. */
  readonly label: string;
  /** Nobody knows it while it is undefined or null. */
  readonly amount: number | null | undefined;
  /** Green while it is a profit, red as a loss. */
  readonly isProfit?: boolean;
  readonly large?: boolean;
}

export function Money({ label, amount, isProfit = false, large = false }: MoneyProps) {
  const styles = useStyles(buildWorkspaceStyles);
  const isKnown = amount !== undefined && amount !== null;
  const tone = isProfit && isKnown && (amount < 0 ? styles.bad : styles.good);
  return (
    <Text style={[styles.text, styles.figure, large && styles.large]}>
      <Text style={styles.muted}>{label}</Text>
      <Text style={[styles.strong, tone]}>{isKnown ? formatMoney(amount) : '—'}</Text>
    </Text>
  );
}
