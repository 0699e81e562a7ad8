import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { buildPaymentStyles } from '../../paymentStyles';
import { usePaymentViewModel } from '../paymentViewModel';

/** Only shown in the review that "Approve & Pay" has opened. */
export function ApprovalNote() {
  const styles = useStyles(buildPaymentStyles);
  const { view, running } = usePaymentViewModel().state;
  const { approvalNote } = view;
  if (approvalNote === undefined || running === 'send') return null;
  return (
    <View role="status">
      <Text style={styles.strong}>Approve & Pay opened the same payment review. Nothing was sent.</Text>
      {approvalNote !== '' && <Text style={styles.text}>{approvalNote}</Text>}
    </View>
  );
}
