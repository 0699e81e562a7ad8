import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { FundingAccountPicker } from '@/hr/funding/FundingAccountPicker';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import {
  BILL_PAYMENT_BUSY_KEY,
  type BillPaymentActions,
  type BillPaymentDraft,
  blockedPaymentMessage,
  MISSING_REFERENCE_MESSAGE,
} from './billPaymentActions';
import { billRecordingStore } from './recordBillPayment';

interface BillPaymentFormProps {
  readonly token: string;
  readonly form: BillPaymentDraft & { readonly busy: ReadonlyMap<string, string> };
  readonly presses: BillPaymentActions;
  readonly total: number;
  /** Describes what is about to be paid. The account's balance is shown separately. */
  readonly summary?: string;
  readonly onMessage: ShowHrMessage;
}

/** Chooses the account and reviews the payment. Only "Confirm payment" records it. */
export function BillPaymentForm({ token, form, presses, total, summary, onMessage }: BillPaymentFormProps) {
  const styles = useStyles(buildCardPageStyles);
  const { title, said } = useStore(billRecordingStore);
  const { review, source, paidOn, reference } = form;
  const working = form.busy.get(BILL_PAYMENT_BUSY_KEY);
  const isBusy = working !== undefined || title !== '';
  const canConfirm = review !== null && !review.answer.isBlocked;
  return (
    <View role="group" aria-label="Payment" style={styles.card}>
      <FundingAccountPicker
        token={token}
        amount={total}
        forbidSalaryAccount
        selected={source}
        onSelect={(next) => presses.change({ source: next })}
        onMessage={onMessage}
      />
      <View style={styles.fields}>
        <View style={styles.field}>
          <DatePickField
            label="Payment date YYYY-MM-DD"
            value={paidOn}
            proposesToday
            onChange={(next) => presses.change({ paidOn: next })}
          />
        </View>
        <FormTextField
          label="Reference"
          value={reference}
          error={form.lacksReference ? MISSING_REFERENCE_MESSAGE : undefined}
          onChangeText={(next) => presses.change({ reference: next })}
          containerStyle={styles.field}
        />
      </View>
      {summary && <Text style={styles.strong}>{summary}</Text>}
      {review && (
        <Text style={review.answer.isBlocked ? styles.message : styles.strong}>
          {review.answer.isBlocked
            ? blockedPaymentMessage(review.answer)
            : `Ready ${formatMoneyWhole(review.answer.total)} from ${review.answer.fundingName}. Confirm to record.`}
        </Text>
      )}
      {title !== '' && <Text style={styles.message}>{`Recording the payment of ${title}. Please wait.`}</Text>}
      {title === '' && !review && said !== '' && <Text style={styles.hint}>{`Last payment: ${said}`}</Text>}
      <View style={styles.row}>
        <ActionButton
          label="Review payment"
          tone={canConfirm ? 'plain' : 'primary'}
          busy={working === 'review'}
          disabled={isBusy}
          onPress={() => void presses.review()}
        />
        <ActionButton
          label="Confirm payment"
          tone={canConfirm ? 'primary' : 'plain'}
          busy={working === 'confirm'}
          disabled={isBusy || !canConfirm}
          onPress={() => void presses.confirm()}
        />
      </View>
    </View>
  );
}
