import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { methodLabel } from '@/records/payroll/payMethods';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import type { PaymentRow } from './payrollPaymentState';
import type { PayrollPaymentView } from './payrollPaymentView';
import { clearSalaryRecording } from './recordSalaries';
import {
  createSalaryHistoryViewModel,
  reversalConfirmationMessage,
  type SalaryPaymentRecord,
} from './salaryHistoryViewModel';

interface PaymentHistoryProps {
  readonly view: PayrollPaymentView;
  readonly token: string;
  readonly person: PaymentRow;
  /** Makes the screen around this panel reload its rows. */
  onRecorded(): Promise<void>;
}

const SHORTEST_REASON = 3;

/** All salary payments of one employee. Each can be reversed in the books. */
export function PaymentHistory({ view: { viewModel, busy }, token, person, onRecorded }: PaymentHistoryProps) {
  const styles = useStyles(buildCardPageStyles);
  const { employeeName, employeeCode } = person;
  const [history] = useState(() => createSalaryHistoryViewModel(token, person.employeeId));
  useAutoReload(history);
  const { history: loaded, reason } = useStore(history.store);
  const { obligations = [], postings = [] } = loaded.value ?? {};

  async function reverse(payment: SalaryPaymentRecord): Promise<void> {
    const why = reason.trim();
    if (why.length < SHORTEST_REASON) return viewModel.tell('Enter a reason before reversing this payment.', false);
    const who = joinFilled([employeeName || 'Employee', employeeCode], ' · ');
    const question = reversalConfirmationMessage(who, payment, why);
    if (!(await confirmAction('Reverse this payment?', question, { confirmText: 'Reverse', destructive: true })))
      return;
    // The panel may still show this payment as just recorded.
    const work = () => history.reverse(payment).finally(clearSalaryRecording);
    await viewModel.runAction('reversal', work, 'The payment was not reversed.');
    await onRecorded();
  }

  async function remove(payment: SalaryPaymentRecord): Promise<void> {
    const question = `Delete this unposted attempt for ${employeeName || 'the employee'}? It has no financial entry.`;
    if (!(await confirmAction('Delete this attempt?', question, { confirmText: 'Delete', destructive: true }))) return;
    await viewModel.runAction('reversal', () => history.remove(payment), 'The attempt was not deleted.');
    await onRecorded();
  }

  return (
    <View role="group" aria-label="Payment history" style={styles.card}>
      <View>
        <Text role="heading" style={styles.strong}>
          {`Payment history · ${employeeName}`}
        </Text>
        <Text style={styles.hint}>
          A planned installment is not a posted payment. Paid totals ignore reversed and failed attempts.
        </Text>
      </View>
      <ReadFailure message={loaded.message} onRetry={history.readHistory} />
      {postings.some(({ canReverse }) => canReverse) && (
        <FormTextField
          label="Reason for reversal"
          value={reason}
          onChangeText={(text) => history.store.setState({ reason: text })}
          containerStyle={styles.form}
        />
      )}
      <ShownInParts
        items={postings}
        renderItem={(payment) => (
          <View key={payment.id} role="group" aria-label={`Payment of ${payment.paidOn}`} style={styles.row}>
            <View style={styles.field}>
              <Text style={styles.text}>{postingLine(payment)}</Text>
              {payment.expenseId !== '' && <Text style={styles.hint}>{`Linked expense ${payment.expenseId}`}</Text>}
              {payment.isReversed && <Text style={styles.hint}>A bank or mobile transfer was not recalled.</Text>}
            </View>
            {payment.canReverse && (
              <ActionButton
                label="Delete / Reverse Payment"
                tone="danger"
                disabled={busy}
                onPress={() => void reverse(payment)}
              />
            )}
            {payment.canDelete && (
              <ActionButton
                label="Delete / Reverse Payment"
                tone="danger"
                disabled={busy}
                onPress={() => void remove(payment)}
              />
            )}
          </View>
        )}
      />
      {obligations.length > 0 && (
        <ExpandableDetails label="Planned installments">
          <ShownInParts
            items={obligations}
            renderItem={({ id, label, periodStart, periodEnd, amount, status }) => (
              <Text key={id} style={styles.hint}>
                {`${label} · ${periodStart} to ${periodEnd} · ${formatMoneyWhole(amount)} · planned installment ${status}. This row alone is not a posted payment.`}
              </Text>
            )}
          />
        </ExpandableDetails>
      )}
    </View>
  );
}

function postingLine(payment: SalaryPaymentRecord): string {
  const { isReversed, amount, paidOn, recordedAt, method, fundingSourceName, reference } = payment;
  return `${isReversed ? 'Reversed' : 'Posted'} · ${formatMoneyWhole(amount)} · Payment Date ${paidOn} · Recorded ${formatShortDateTime(parseTime(recordedAt))} · paid by ${methodLabel(method)} · funding ${fundingSourceName} · ${reference}`;
}
