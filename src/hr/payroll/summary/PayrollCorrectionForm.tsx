/*
 * Lets the user enter a confirmed salary, NSSF, advance or loan amount for the selected employee,
 * and lists the corrections already in the plan. The component has no state of its own: the
 * selection, the draft and the busy mark come from the view model's store, edits go back through
 * viewModel.change, and the button calls saveCorrection.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import type { CorrectionField } from './payrollSelection';
import { getSelectedPayrollPlan } from './payrollState';
import type { PayrollViewModel } from './payrollViewModel';

const FIELDS: readonly { readonly id: CorrectionField; readonly label: string }[] = [
  { id: 'salary', label: 'salary' },
  { id: 'nssf', label: 'nssf' },
  { id: 'advance', label: 'advance' },
  { id: 'loan', label: 'loan' },
];
const WHAT_IT_DOES =
  'Records an authorized value and recalculates the affected draft line once. It does not invent amounts or post a payment.';

/** Saves an amount that the owner has confirmed for the selected employee. */
export function PayrollCorrectionForm({ viewModel }: { readonly viewModel: PayrollViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { plan, correction, employeeId, busy } = state;
  // Undefined while no plan is loaded or when its rows don't include the employee. The form then
  // asks for a selection.
  const chosen = plan.value?.rows.find((row) => row.employeeId === employeeId);
  // Merges into the draft of the current state, not the rendered one, so quick edits to different
  // fields don't undo each other. Passing only a note keeps the field and the amount.
  const change = (part: Partial<typeof correction>) =>
    viewModel.change((now) => ({ correction: { ...now.correction, ...part } }));
  // Saving depends on getSelectedPayrollPlan, so a name in the heading doesn't by itself enable
  // the button. The corrections at the bottom are those of the whole plan, not just of the chosen
  // employee; their keys include the time because one field can be corrected repeatedly.
  return (
    <View style={[styles.card, styles.form]}>
      <Text style={styles.hint}>{WHAT_IT_DOES}</Text>
      <Text style={styles.strong}>
        {chosen ? `Selected: ${chosen.employeeCode} ${chosen.employeeName}` : 'Select an employee from the list.'}
      </Text>
      <CompactChoiceRow
        label="Amount to correct"
        value={correction.field}
        options={FIELDS}
        onChange={(field) => change({ field })}
      />
      <View style={styles.fields}>
        <FormTextField
          label="Confirmed amount"
          number="amount"
          value={correction.amount}
          onChangeText={(text) => change({ amount: formatDecimalAmountTyping(text) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Owner confirmation note"
          value={correction.note}
          onChangeText={(note) => change({ note })}
          containerStyle={styles.field}
        />
      </View>
      <ActionButton
        label="Save confirmed value"
        disabled={!getSelectedPayrollPlan(state)}
        busy={busy.has('correction')}
        onPress={() => void viewModel.saveCorrection()}
        style={styles.send}
      />
      {plan.value?.ownerCorrections.map(({ employeeId: id, field, newValue, note, createdAt }) => (
        <Text key={`${id} ${field} ${createdAt}`} style={styles.hint}>
          {`${field} ${formatPayrollAmount(newValue)} · ${note} · ${formatShortDateTime(parseTime(createdAt))}`}
        </Text>
      ))}
    </View>
  );
}
