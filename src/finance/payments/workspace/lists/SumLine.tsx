import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { buildPaymentStyles } from '../../paymentStyles';
import { buildPaymentWorkspaceStyles } from '../paymentWorkspaceStyles';

export interface SumLineProps {
  readonly facts: string;
  readonly amount: string;
  /** Says what the amount is, such as "remaining". */
  readonly amountName?: string;
}

export function SumLine({ facts, amount, amountName }: SumLineProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  return (
    <View style={styles.sum}>
      <Text style={[text.hint, styles.facts]}>{facts}</Text>
      <Text style={[text.hint, styles.amount]}>
        {amountName && `${amountName} `}
        <Text style={text.strong}>{amount}</Text>
      </Text>
    </View>
  );
}
