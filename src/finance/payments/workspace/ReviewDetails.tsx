import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';

import { buildPaymentStyles } from '../paymentStyles';
import { requestTypeLabel } from '../queue/makePaymentTabs';
import { itemKey } from '../queue/queueItem';
import { SelcomFundingSummary } from '../selcom/SelcomFundingSummary';
import { usePaymentDesk } from './paymentDesk';
import type { PaymentReview } from './paymentReview';
import { chosenSource } from './paymentState';
import { RequestActions } from './RequestActions';
import { isImplementationPaymentCopy, reviewAvailableBalanceLine, verificationOutcomeCopy } from './reviewTexts';

interface ReviewDetailsProps {
  readonly review: PaymentReview;
}

/** What stands behind the figures of a review. */
export function ReviewDetails({ review }: ReviewDetailsProps) {
  const styles = useStyles(buildPaymentStyles);
  const { state } = usePaymentDesk();
  const { items, preview, figures } = review;
  const isSelcom = state.funding === 'selcom_disbursement';
  const forSupport = isSelcom
    ? [preview && verificationOutcomeCopy(preview).technical, state.verification.supportQuestion]
    : [];
  const source = chosenSource(state);
  const available = reviewAvailableBalanceLine({
    previewAmount: preview?.availableFunds ?? null,
    lastKnownAmount: isSelcom ? state.selcomAvailable : null,
    sourceAmount: source?.currency === 'TZS' ? source.available : null,
  });
  return (
    <ExpandableDetails>
      <View style={styles.rows}>
        {forSupport.filter(Boolean).map((line) => (
          <Text key={line} selectable style={styles.hint}>
            {line}
          </Text>
        ))}
        <Text style={styles.text}>
          {`Fee payer ${items[0]?.feePayer || preview?.feePayerLabel || 'Shown after verification'}`}
        </Text>
        <Text style={styles.text}>{`Available balance ${available ?? 'Waiting for Refresh balance'}`}</Text>
        {preview?.groups.map(({ key, requesterName, reason }) => (
          <Text key={key} style={styles.text}>
            {joinFilled([requesterName, !isImplementationPaymentCopy(reason) && reason], ' · ')}
          </Text>
        ))}
        {items.map((item) => (
          <Text key={itemKey(item)} style={styles.hint}>
            {joinFilled(
              [
                item.payee,
                item.purpose || item.reference || requestTypeLabel(item),
                item.paymentState || 'Approved unpaid',
              ],
              ' · ',
            )}
          </Text>
        ))}
        {figures.expectedBalance !== null && figures.totalDebit !== null && (
          <Text style={styles.text}>
            {`Expected balance after this payment ${formatMoneyWhole(figures.expectedBalance)}`}
          </Text>
        )}
        <SelcomFundingSummary token={state.token} selectedPrincipal={figures.shillings ?? 0} showCard={false} />
      </View>
    </ExpandableDetails>
  );
}

export function ReviewMoreActions({ review }: ReviewDetailsProps) {
  const styles = useStyles(buildPaymentStyles);
  const { desk, state } = usePaymentDesk();
  const { gate, items, missingDestination } = review;
  const supplierId = items[0]?.supplierId ?? '';
  return (
    <ExpandableDetails label="More actions">
      <View style={styles.rows}>
        <DatePickField label="Payment date" value={state.paymentDate} onChange={desk.payOn} />
        {gate.showAddDestination && <FieldError message={missingDestination} />}
        {gate.showAddDestination && supplierId !== '' && (
          <View style={styles.row}>
            <ActionButton tone="plain" label="Add payment details" onPress={() => desk.markSupplier(supplierId)} />
          </View>
        )}
        <RequestActions review={review} />
      </View>
    </ExpandableDetails>
  );
}
