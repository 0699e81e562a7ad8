import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { buildPaymentStyles } from '../paymentStyles';
import { isPaymentRequestRow } from '../queue/makePaymentTabs';
import { usePaymentDesk } from './paymentDesk';
import type { PaymentReview } from './paymentReview';
import { destinationPayee } from './paymentState';

/** Has the one request of a review paid elsewhere, or ends it. */
export function RequestActions({ review }: { readonly review: PaymentReview }) {
  const styles = useStyles(buildPaymentStyles);
  const { desk, state } = usePaymentDesk();
  const [isRefused, setRefused] = useState(false);
  const { items, lastAttempt, onlyStatus } = review;
  const { running, reason } = state;
  const [item] = items;
  if (!item || items.length > 1 || !isPaymentRequestRow(item) || lastAttempt?.blocksResend || onlyStatus) return null;
  const isWaitedFor = running !== null && running !== 'preview';
  const withReason = (act: () => void) => () => {
    setRefused(reason.trim() === '');
    if (reason.trim() !== '') act();
  };
  return (
    <>
      <Text style={styles.hint}>Reason needed to cancel or change destination. Paying does not.</Text>
      <FormTextField
        aria-label="Cancellation or destination-change reason"
        placeholder="Reason (required for cancel or destination change)"
        value={reason}
        onChangeText={desk.giveReason}
        error={isRefused && reason.trim() === '' ? 'Write the reason first.' : undefined}
      />
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Change destination"
          disabled={isWaitedFor || destinationPayee(state, items) !== null}
          onPress={withReason(() => desk.openDestination(item))}
        />
        <ActionButton
          tone="danger"
          label="Cancel unpaid request"
          busy={running === 'cancel'}
          disabled={isWaitedFor}
          onPress={withReason(() => void desk.cancelRequest(item))}
        />
      </View>
    </>
  );
}
