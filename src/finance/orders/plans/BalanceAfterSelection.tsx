import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';

import { buildPlanStyles } from './buildPlanStyles';

interface BalanceAfterSelectionProps {
  /** Null if the supplier's funds aren't known. */
  readonly available: number | null;
  readonly label: string;
  readonly amount: number;
  /** Shown if the funds aren't enough. */
  readonly shortText?: string;
}

/** Shows what would be left of the supplier's funds. The user can pay even if they aren't enough. */
export function BalanceAfterSelection({
  available,
  label,
  amount,
  shortText = 'Balance is not enough. Unselect some before you pay.',
}: BalanceAfterSelectionProps) {
  const styles = useStyles(buildPlanStyles);
  if (available === null || amount <= 0) return null;
  const left = available - amount;
  const tone = left < 0 ? styles.bad : styles.good;
  return (
    <View style={[styles.innerBox, left < 0 && styles.urgent]}>
      <Text style={styles.text}>{keepFactsTogether(`${label}: ${formatMoneyWhole(amount)}`)}</Text>
      <Text style={[styles.strong, tone]}>{keepFactsTogether(`Balance remaining: ${formatMoneyWhole(left)}`)}</Text>
      <Text style={[styles.hint, tone]}>{left < 0 ? shortText : 'You can continue selecting.'}</Text>
    </View>
  );
}
