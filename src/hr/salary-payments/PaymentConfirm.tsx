import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { payrollHeadcount } from '@/records/payroll/payrollHeadcount';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { useCloseIfAllowed } from '@/ui/dialogs/useBeforeClose';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PaymentMessage } from './PaymentMessage';
import { PeopleNotice } from './PeopleNotice';
import type { PayrollPaymentView } from './payrollPaymentView';
import { noSecondTransferMessage, recordedTransferWarning } from './recordedTransfer';
import { formatColleaguePayments, PAID_BY_COLLEAGUE_MESSAGE } from './salaryAmountsDraft';

interface PaymentConfirmProps {
  readonly view: PayrollPaymentView;
  readonly onCancel?: () => void;
}

const METHODS = [
  { id: 'bank', label: 'Bank' },
  { id: 'mobile_money', label: 'Mobile Money' },
  { id: 'cash', label: 'Cash' },
] as const;

/** The payment reference, and the buttons that review and record the salaries. */
export function PaymentConfirm({ view, onCancel }: PaymentConfirmProps) {
  const styles = useStyles(buildCardPageStyles);
  const { viewModel, state, payment, busy, isRecording, said, recorded } = view;
  const { reason, highlight } = payment.gate;
  const cancel = useCloseIfAllowed(() => {
    viewModel.clearPreview();
    onCancel?.();
  });
  return (
    <View style={styles.card}>
      <FormTextField
        label="Reference"
        accessibilityLabel="Payment reference"
        value={state.form.reference}
        onChangeText={(reference) => viewModel.change({ reference })}
        error={highlight === 'batch_reference' ? 'Batch reference is required.' : null}
      />
      {!isRecording && (
        <PeopleNotice
          words={PAID_BY_COLLEAGUE_MESSAGE}
          people={formatColleaguePayments(state.target.chosen, state.form)}
        />
      )}
      <PaymentMessage said={said} recorded={recorded} />
      {reason !== '' && !isRecording && (
        <Text accessibilityLiveRegion={recorded ? 'none' : 'polite'} style={styles.message}>
          {`Confirm is off. ${reason}`}
        </Text>
      )}
      <SheetFooter>
        <ActionButton
          label="Review Payment"
          tone={reason === '' ? 'plain' : 'primary'}
          busy={state.busy.has('review') || state.isReloading}
          disabled={busy || state.isLookingForLinks || state.lists.status === 'loading'}
          onPress={() => void viewModel.review()}
        />
        <ActionButton label="Cancel" tone="quiet" disabled={busy} onPress={cancel} />
        <ActionButton
          label="CONFIRM & RECORD SALARY PAYMENTS"
          tone={reason === '' || isRecording ? 'primary' : 'plain'}
          accessibilityLabel={
            reason ? `Confirm and record salary payments disabled. ${reason}` : 'Confirm and record salary payments'
          }
          busy={isRecording}
          disabled={reason !== ''}
          onPress={() => void viewModel.record()}
        />
      </SheetFooter>
      <ExpandableDetails label="Advanced details">
        <AdvancedDetails view={view} />
      </ExpandableDetails>
    </View>
  );
}

function AdvancedDetails({ view: { viewModel, state, payment } }: { readonly view: PayrollPaymentView }) {
  const styles = useStyles(buildCardPageStyles);
  const { target, form, isLookingForLinks } = state;
  const lines = [
    payrollHeadcount(target.rows).copy,
    ...recordedTransferWarning(target.month, target.installment, payment.totals.recording),
    form.links.copy || payment.ledgerEffect,
    noSecondTransferMessage(),
    payment.isLinked
      ? 'An existing salary expense is linked, so SALARY ACCOUNT is not debited again.'
      : 'No existing salary expense is linked. Confirm posts one new salary expense.',
  ];
  return (
    <View style={styles.section}>
      {lines.map((line) => (
        <Text key={line} style={styles.text}>
          {line}
        </Text>
      ))}
      <View style={styles.row}>
        <ActionButton
          label="Look for an already posted salary expense"
          tone="plain"
          busy={isLookingForLinks}
          onPress={() => viewModel.chooseSalaryAccount('historical')}
        />
      </View>
      <FormTextField
        label="Receipt note (optional)"
        value={form.receipt}
        onChangeText={(receipt) => viewModel.change({ receipt })}
      />
      <Text style={styles.hint}>
        {`Fallback payout method for an employee with no saved preference. The funding account stays ${payment.source?.name ?? 'SALARY ACCOUNT'}.`}
      </Text>
      <CompactChoiceRow
        label="Fallback payout method"
        value={form.fallbackMethod}
        options={METHODS}
        onChange={(fallbackMethod) => viewModel.change({ fallbackMethod })}
      />
    </View>
  );
}
