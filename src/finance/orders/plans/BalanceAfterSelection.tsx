import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';

import { buildPlanStyles } from './planStyles';

interface BalanceAfterSelectionProps {
  /** Null where nobody can say. */
  readonly available: number | null;
  readonly label: string;
  readonly amount: number;
  /** What it means that the funds are too small. */
  readonly shortText?: string;
}

/** What would be left of the supplier's funds. It only informs. */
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
