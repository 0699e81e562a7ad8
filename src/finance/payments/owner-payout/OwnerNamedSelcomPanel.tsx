import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { RestsAtFirst } from '@/ui/buttons/RestsAtFirst';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { SelcomPaymentProofActions } from '@/ui/payouts/SelcomPaymentProofActions';

import { Figure } from '../Figure';
import { buildPaymentStyles } from '../paymentStyles';
import { SELCOM_VERIFICATION_PAUSED_NOTICE } from '../queue/queueTexts';
import type { OwnerPayoutStep } from './ownerPayoutSteps';
import { useNamedSelcomReview } from './useNamedSelcomReview';

interface OwnerNamedSelcomPanelProps {
  readonly token: string;
  readonly requestId: string;
  /** The request's readable number, if the screen doesn't show it elsewhere. */
  readonly reference?: string;
  /** Shown at the top until the payment is sent. */
  readonly opening?: ReactNode;
  /** Without this function, the panel has no back button. */
  onBack?(): void;
}

const STEP_TITLES: Readonly<Record<OwnerPayoutStep['kind'], string>> = {
  quote: 'Next step',
  confirm: 'Next step',
  pending: 'Awaiting provider confirmation',
  done: 'Paid',
  blocked: 'Cannot pay yet',
};
const FEE_PAYERS = [
  { id: 'truck_owner', label: 'Truck Owner' },
  { id: 'company', label: 'Company' },
] as const;

/** Pays one truck owner's approved request through Selcom. It can't be paid twice. */
export function OwnerNamedSelcomPanel(props: OwnerNamedSelcomPanelProps) {
  return <NamedReview key={`${props.token} ${props.requestId}`} {...props} />;
}

function NamedReview({ token, requestId, reference, opening, onBack }: OwnerNamedSelcomPanelProps) {
  const styles = useStyles(buildPaymentStyles);
  const panel = useNamedSelcomReview(token, requestId);
  const { review, working, error, note } = panel;
  const { step, isPaused } = review;
  const feePayer = FEE_PAYERS.find(({ id }) => id === panel.feePayer);
  return (
    <View role="group" aria-label="Payment review" style={styles.box}>
      {onBack && (
        <View style={styles.row}>
          <ActionButton
            tone="plain"
            label="Back to queue"
            accessibilityLabel="Back to payment queue"
            onPress={onBack}
          />
        </View>
      )}
      <View style={styles.head}>
        <Text role="heading" style={[styles.title, styles.headText]}>
          Approved unpaid request
        </Text>
        <Text accessibilityLiveRegion="polite" style={step.kind === 'done' ? styles.success : styles.section}>
          {working === 'send' ? 'Processing' : review.label}
        </Text>
      </View>
      {reference && <Figure name="Request" value={reference} />}
      {working !== 'send' && step.kind !== 'pending' && step.kind !== 'done' && opening}
      <Step step={step} isPaused={isPaused} />
      <Summary panel={panel} />
      {step.kind === 'confirm' && <FeePayer panel={panel} />}
      <View style={styles.row}>
        {step.kind === 'quote' && !isPaused && (
          <ActionButton
            label="Verify payment"
            busy={working === 'refresh'}
            disabled={working !== null}
            onPress={panel.verify}
          />
        )}
        {step.kind === 'pending' && (
          <ActionButton
            label="Check status"
            busy={working === 'status'}
            disabled={working !== null}
            onPress={panel.checkStatus}
          />
        )}
        {step.kind === 'confirm' && (
          <RestsAtFirst>
            <ActionButton
              label="Confirm payment"
              busy={working === 'send'}
              disabled={working !== null}
              onPress={panel.execute}
            />
          </RestsAtFirst>
        )}
      </View>
      {step.kind === 'done' && <SelcomPaymentProofActions token={token} requestId={requestId} />}
      {!isPaused && <FieldError message={error} />}
      <ExpandableDetails>
        <View style={styles.rows}>
          <Text style={styles.text}>{review.purpose}</Text>
          <Text style={styles.text}>{`Fee payer ${review.feePayer || feePayer?.label}`}</Text>
          {review.expectedBalance !== '' && (
            <Text style={styles.text}>{`Expected balance ${review.expectedBalance}`}</Text>
          )}
          {!isPaused && <Text style={styles.hint}>{note}</Text>}
        </View>
      </ExpandableDetails>
    </View>
  );
}

function Step({ step, isPaused }: { readonly step: OwnerPayoutStep; readonly isPaused: boolean }) {
  const styles = useStyles(buildPaymentStyles);
  if (isPaused) return <Text style={styles.warning}>{SELCOM_VERIFICATION_PAUSED_NOTICE}</Text>;
  const isNext = step.kind === 'quote' || step.kind === 'confirm';
  return (
    <View>
      <Text style={styles.strong}>{STEP_TITLES[step.kind]}</Text>
      <Text style={isNext ? styles.text : styles.warning}>{step.reason}</Text>
    </View>
  );
}

interface PanelPartProps {
  readonly panel: ReturnType<typeof useNamedSelcomReview>;
}

function Summary({ panel }: PanelPartProps) {
  const styles = useStyles(buildPaymentStyles);
  const { reply, review, working, knownBalance } = panel;
  if (!reply) return working === 'preview' ? <Spinner /> : null;
  const lastKnown = knownBalance === null ? 'Waiting for Refresh balance' : formatMoneyWhole(knownBalance);
  return (
    <View style={styles.innerBox}>
      <Text style={styles.strong}>{review.payee}</Text>
      <Figure name="Amount" value={review.amount} />
      <Figure name="Pay from" value={joinFilled(['Selcom disbursement', selcomDisbursementAccountNumber()], ' · ')} />
      <Figure name="Pay to" value={`${review.payee} · ${review.destination}`} />
      <Figure name="Fees" value={review.fees} />
      <Figure name="Total debit" value={review.totalDebit} />
      <Figure name="Available balance" value={review.availableBalance || lastKnown} />
    </View>
  );
}

function FeePayer({ panel }: PanelPartProps) {
  const styles = useStyles(buildPaymentStyles);
  const { feePayer, setFeePayer, feeReason, setFeeReason } = panel;
  return (
    <>
      <Text style={styles.hint}>Fee paid by</Text>
      <View role="group" aria-label="Fee paid by" style={styles.row}>
        {FEE_PAYERS.map(({ id, label }) => (
          <ChoiceChip key={id} label={label} selected={id === feePayer} onPress={() => setFeePayer(id)} />
        ))}
      </View>
      {feePayer === 'company' && (
        <FormTextField placeholder="Why Company pays this fee" value={feeReason} onChangeText={setFeeReason} />
      )}
    </>
  );
}
