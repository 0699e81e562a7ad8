import { useState } from 'react';
import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { buildPaymentStyles } from '../../paymentStyles';
import { isPaymentRequestRow, requestTypeLabel } from '../../queue/makePaymentTabs';
import { paymentItemKey } from '../../queue/queueItem';
import { SelcomFundingSummary } from '../../selcom-balance/SelcomFundingSummary';
import { findItemForNewAccount, findSelectedPaymentSource } from '../paymentState';
import { usePaymentViewModel } from '../paymentViewModel';
import type { PaymentReview } from './paymentReview';
import { isImplementationPaymentCopy, reviewAvailableBalanceLine, verificationOutcomeCopy } from './reviewTexts';

interface ReviewDetailsProps {
  readonly review: PaymentReview;
}

export function ReviewDetails({ review }: ReviewDetailsProps) {
  const styles = useStyles(buildPaymentStyles);
  const { state } = usePaymentViewModel();
  const { items, preview, figures } = review;
  const isSelcom = state.funding === 'selcom_disbursement';
  const forSupport = isSelcom
    ? [preview && verificationOutcomeCopy(preview).technical, state.verification.supportQuestion]
    : [];
  const source = findSelectedPaymentSource(state);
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
          <Text key={paymentItemKey(item)} style={styles.hint}>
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
  const { viewModel, state } = usePaymentViewModel();
  const { gate, items, missingDestination } = review;
  const today = useCurrentDay(businessDay);
  const supplierId = items[0]?.supplierId ?? '';
  return (
    <ExpandableDetails label="More actions">
      <View style={styles.rows}>
        <DatePickField label="Payment date" value={state.paymentDate || today} onChange={viewModel.payOn} />
        {gate.showAddDestination && <FieldError message={missingDestination} />}
        {gate.showAddDestination && supplierId !== '' && (
          <View style={styles.row}>
            <ActionButton tone="plain" label="Add payment details" onPress={() => viewModel.markSupplier(supplierId)} />
          </View>
        )}
        <RequestActions review={review} />
      </View>
    </ExpandableDetails>
  );
}

/** Buttons that cancel a request or change the account on which it is paid. */
function RequestActions({ review }: { readonly review: PaymentReview }) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel, state } = usePaymentViewModel();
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
        onChangeText={viewModel.giveReason}
        error={isRefused && reason.trim() === '' ? 'Enter the reason first.' : undefined}
      />
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Change destination"
          disabled={isWaitedFor || findItemForNewAccount(state, items) !== null}
          onPress={withReason(() => viewModel.openDestination(item))}
        />
        <ActionButton
          tone="danger"
          label="Cancel unpaid request"
          busy={running === 'cancel'}
          disabled={isWaitedFor}
          onPress={withReason(() => void viewModel.cancelRequest(item))}
        />
      </View>
    </>
  );
}
