/*
 * Shows the payment preview of the request in `previewed` and, to users who may pay, a field for a
 * partial amount and the Pay button. The facts, the typed amount and the outstanding balance come
 * from the view model's store, so they survive when the tab moves this panel to its other place.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { useHrShell } from '../hrShellContext';
import type { MileageApprovalsViewModel } from './mileageApprovalsViewModel';

/**
 * Renders nothing while no request is previewed. The key mounts a new `Preview` for each request;
 * without it, React would reuse the mounted panel and its hooks for the next one.
 */
export function MileagePayment({ viewModel }: { readonly viewModel: MileageApprovalsViewModel }) {
  const { previewed } = useStore(viewModel.store);
  return previewed && <Preview key={previewed.id} viewModel={viewModel} />;
}

function Preview({ viewModel }: { readonly viewModel: MileageApprovalsViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { rights } = useHrShell();
  const { previewed, preview, amount, outstanding, errors, busy } = useStore(viewModel.store);
  const view = useScrollIntoView(true, () => {});
  const shown = preview.value;
  // A request without an entry counts as 0, which hides the balance line. With `{ a: 1200 }`,
  // request a shows 1200 as outstanding and request b shows no such line.
  const rest = outstanding[previewed?.id ?? ''] ?? 0;
  // Without this, the panel shows 'Paid' or the reason for the block in place of the form. If both
  // apply, 'Paid' wins.
  const isPayable = shown && !shown.isPaid && !shown.blockReason;
  return (
    <View ref={view} role="group" aria-label="Payment preview" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Payment preview
      </Text>
      {preview.status === 'loading' && <Spinner />}
      <ReadFailure message={preview.message} onRetry={viewModel.load} />
      {shown && <Text style={styles.text}>{shown.facts.join('\n')}</Text>}
      {shown && !isPayable && <Text style={styles.strong}>{shown.isPaid ? 'Paid' : shown.blockReason}</Text>}
      {isPayable && !rights.paysMileage && <Text style={styles.hint}>Payment is posted by Accounts.</Text>}
      {isPayable && rights.paysMileage && (
        <>
          <FormTextField
            label="Partial amount (blank pays the outstanding balance)"
            number="whole"
            value={amount}
            error={errors.amount}
            onChangeText={(text) => viewModel.store.setState({ amount: formatWholeAmountTyping(text), errors: {} })}
          />
          {rest > 0 && (
            <Text
              style={styles.strong}
            >{`Still outstanding after the last payment: ${formatWholeShillings(rest)}`}</Text>
          )}
          <ActionButton
            label="Pay"
            // If the preview couldn't be reloaded, the request may be paid already.
            disabled={preview.status !== 'ready'}
            busy={busy.has('payment')}
            onPress={() => void viewModel.pay()}
            style={styles.send}
          />
        </>
      )}
    </View>
  );
}
