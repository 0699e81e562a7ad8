/*
 * Edits how a loan is repaid: method, amount, starting day and an optional reason. The form lives
 * in the view model, so every input calls changeRepayment and the new form comes back as a prop.
 * Approving takes no arguments, because the view model reads the form from its own store.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { type EmployeeLoansViewModel, REPAYMENT_METHOD_LABELS, type RepaymentForm } from './employeeLoansViewModel';

/**
 * The keys equal both the repayment methods and the amount fields of RepaymentForm, so one method
 * value selects the wording, the value and the field to update.
 */
const AMOUNTS = {
  per_trip: { label: 'Per Trip deduction (TZS)', placeholder: 'Amount per eligible trip' },
  payroll: { label: 'Payroll period deduction (TZS)', placeholder: 'Amount per payroll period' },
} as const;

export function RepaymentFields({
  viewModel,
  form,
}: {
  readonly viewModel: EmployeeLoansViewModel;
  readonly form: RepaymentForm;
}) {
  const styles = useStyles(buildCardPageStyles);
  // The action key 'change' is shared with saving a new loan. The value tells which of the two
  // runs: 'repayment' makes this button busy, while either one disables it.
  const working = useStore(viewModel.store, ({ busy }) => busy.get('change'));
  const { method } = form;
  // There is one amount input for two stored amounts. With 'payroll' selected, typing writes
  // form.payroll and leaves form.per_trip alone, so switching back shows the earlier text again.
  return (
    <View role="group" aria-label="Repayment Method" style={styles.section}>
      <Text role="heading" style={styles.strong}>
        Repayment Method
      </Text>
      <Text style={styles.hint}>
        Choose Per Trip or Payroll. Changes need an effective date and are kept in history.
      </Text>
      <View style={styles.row}>
        {(['per_trip', 'payroll'] as const).map((each) => (
          <ChoiceChip
            key={each}
            label={REPAYMENT_METHOD_LABELS[each]}
            selected={each === method}
            onPress={() => viewModel.changeRepayment({ method: each })}
          />
        ))}
      </View>
      <View style={styles.fields}>
        <View style={styles.field}>
          <FormTextField
            {...AMOUNTS[method]}
            number="whole"
            value={form[method]}
            error={form.error}
            onChangeText={(text) => viewModel.changeRepayment({ [method]: formatWholeAmountTyping(text) })}
          />
        </View>
        <View style={styles.small}>
          <DatePickField
            label="Effective date"
            value={form.effectiveOn}
            onChange={(effectiveOn) => viewModel.changeRepayment({ effectiveOn })}
            proposesToday
          />
        </View>
      </View>
      <FormTextField
        label="Reason (optional)"
        placeholder="Why this method or amount changed"
        value={form.note}
        onChangeText={(note) => viewModel.changeRepayment({ note })}
      />
      <ActionButton
        label="Approve repayment method"
        busy={working === 'repayment'}
        disabled={working !== undefined}
        onPress={() => void viewModel.approveRepayment()}
        style={styles.send}
      />
    </View>
  );
}
