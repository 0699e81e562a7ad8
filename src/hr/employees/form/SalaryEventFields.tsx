import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { SalaryHistory } from '../salary/SalaryHistory';
import { PAYMENT_SCHEDULES, savedSalaryText } from '../salary/salaryProfile';
import type { EmployeeForm } from './employeeForm';

/** A new salary, which is saved right after the employee. */
export function SalaryEventFields({ form }: { readonly form: EmployeeForm }) {
  const styles = useStyles(buildCardPageStyles);
  const salary = useStore(form.store, (state) => state.salary);
  const errors = useStore(form.store, (state) => state.errors);
  const { opened, savedSalary } = form;
  const saved = savedSalary.message ?? savedSalaryText(savedSalary.value?.amount);
  return (
    <View style={styles.section}>
      {opened && (
        <View>
          <Text role="heading" style={styles.strong}>
            Current saved salary
          </Text>
          <Text style={styles.text}>{saved}</Text>
          <Text style={styles.hint}>An empty form below does not mean this salary is missing.</Text>
        </View>
      )}
      <Text role="heading" style={styles.strong}>
        {opened ? 'Record a new salary event' : 'Salary'}
      </Text>
      <View style={styles.fields}>
        <FormTextField
          label={opened ? 'New base salary (TZS) — leave blank to keep the saved salary' : 'Base salary (TZS)'}
          placeholder={opened ? 'Enter only to record a change' : 'Optional'}
          number="amount"
          value={salary.amount}
          error={errors.salary_amount}
          onChangeText={(amount) => form.typeSalary({ amount: formatDecimalAmountTyping(amount) })}
          containerStyle={styles.field}
        />
        <View style={styles.field}>
          <DatePickField
            label="Effective date"
            allowEmpty
            emptyLabel="Select a date"
            value={salary.date}
            error={errors.effective_on}
            onChange={(date) => form.typeSalary({ date })}
          />
        </View>
      </View>
      <CompactChoiceRow
        label="Salary payment schedule"
        value={salary.schedule}
        error={errors.payment_schedule}
        options={PAYMENT_SCHEDULES}
        onChange={(schedule) => form.typeSalary({ schedule })}
      />
      <Text style={styles.hint}>Split pays half on the 15th and half at month end.</Text>
      {opened && (
        <ExpandableDetails label="Salary history">
          <SalaryHistory history={savedSalary.value?.history ?? []} />
        </ExpandableDetails>
      )}
    </View>
  );
}
