import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { PayrollPaymentView } from './payrollPaymentView';

/** The result of the last action, unless the panel's head already shows it. */
export function PaymentMessage({ said, recorded }: Pick<PayrollPaymentView, 'said' | 'recorded'>) {
  const styles = useStyles(buildCardPageStyles);
  if (said.text === '' || said.text === recorded) return null;
  return (
    <Text role="status" style={said.isGood ? styles.strong : styles.message}>
      {said.text}
    </Text>
  );
}
