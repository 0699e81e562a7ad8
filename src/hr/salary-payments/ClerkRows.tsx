import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { parseAmountInput } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { actualMethod, type ClerkPerson } from './clerkForm';
import type { ClerkView } from './clerkView';
import { PersonPayment } from './PersonPayment';
import { salaryRecordingIssue, typedText } from './salaryAmounts';

export const CLERK_PAYMENT_METHODS = [
  { id: 'bank', label: 'Bank' },
  { id: 'mobile_money', label: 'Mobile money' },
  { id: 'cash', label: 'Cash' },
] as const;

/** Amount and payment method for each selected employee. */
export function ClerkRows({ view }: { readonly view: ClerkView }) {
  const styles = useStyles(buildCardPageStyles);
  const { rows } = view.clerk;
  return (
    <View role="group" aria-label="This installment" style={styles.card}>
      <View>
        <Text role="heading" style={styles.strong}>
          This installment
        </Text>
        <Text style={styles.hint}>
          Actual method for this payment. Changing it does not change the saved preference or earlier payments.
        </Text>
      </View>
      {rows.length === 0 && (
        <Text style={styles.text}>
          {`No selected employee has an outstanding ${view.state.form.installment} installment.`}
        </Text>
      )}
      <ShownInParts items={rows} renderItem={(row) => <ClerkRow key={row.employeeId} row={row} view={view} />} />
    </View>
  );
}

function ClerkRow({ row, view: { viewModel, state } }: { readonly row: ClerkPerson; readonly view: ClerkView }) {
  const styles = useStyles(buildCardPageStyles);
  const { form, preview } = state;
  const { employeeId, employeeName, remaining, recipientDetail } = row;
  const text = typedText(row, form.amounts);
  const issue = salaryRecordingIssue(text, remaining);
  const isOverpaid = issue.startsWith('Overpayment') && parseAmountInput(text) > 0;
  const item = preview?.answer.items.find((each) => each.employeeId === employeeId);
  return (
    <PersonPayment
      name={employeeName}
      facts={
        <>
          <Text style={styles.text}>
            {`Amount due ${formatPayrollAmount(row.due)} · Already paid ${formatPayrollAmount(row.paid)} · Outstanding ${formatPayrollAmount(remaining)}`}
          </Text>
          <Text style={styles.hint}>
            {recipientDetail
              ? `Saved recipient ${recipientDetail}`
              : 'No saved payout method. The default actual method is used until you choose one.'}
          </Text>
        </>
      }
      amountLabel="Amount to record now"
      amount={text}
      onAmount={(typed) => viewModel.change({ amounts: { ...form.amounts, [employeeId]: typed } })}
      error={isOverpaid ? `${issue} A partial amount can be recorded.` : null}
      method={
        <CompactChoiceRow
          label="Actual method"
          value={actualMethod(row, form)}
          options={CLERK_PAYMENT_METHODS}
          onChange={(method) => viewModel.change({ methods: { ...form.methods, [employeeId]: method } })}
        />
      }
    >
      {item && (
        <Text style={styles.hint}>
          {joinFilled(
            [
              item.recipientDetail && `Recipient ${item.recipientDetail}`,
              item.preferredMethod && `Saved preference ${item.preferredMethod}`,
              item.outcome,
              item.reason,
              `actual ${item.actualMethod || actualMethod(row, form)}`,
            ],
            ' · ',
          )}
        </Text>
      )}
    </PersonPayment>
  );
}
