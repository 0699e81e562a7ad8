import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { SalaryRecordingFormProps } from '@/hr/shell/hrPanelProps';
import type { InstallmentEmployee } from '@/hr/shell/payrollMonthSummary';
import { installmentName } from '@/records/payroll/installmentNames';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

type MonthSummaryProps = Pick<SalaryRecordingFormProps, 'summary' | 'readSummary'>;

interface Figures {
  readonly due: number;
  readonly paid: number;
  readonly remaining: number;
}

/** Salaries due, paid and remaining in the month, for all employees. */
export function MonthSummary({ summary: { value }, readSummary }: MonthSummaryProps) {
  const styles = useStyles(buildCardPageStyles);
  const [isReading, setReading] = useState(false);
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        {value && (
          <Text role="heading" style={styles.strong}>
            {value.label}
          </Text>
        )}
        <ActionButton
          label="Month summary"
          tone="quiet"
          busy={isReading}
          onPress={() => {
            setReading(true);
            void readSummary().finally(() => setReading(false));
          }}
        />
      </View>
      {value?.installments.map((installment) => (
        <ExpandableDetails key={installment.label} label={figuresLine(installmentName(installment.label), installment)}>
          <ShownInParts
            items={installment.employees}
            renderItem={(person) => (
              <Text key={person.employeeId} style={styles.text}>
                {personLine(person)}
              </Text>
            )}
          />
        </ExpandableDetails>
      ))}
    </View>
  );
}

function figuresLine(name: string, { due, paid, remaining }: Figures): string {
  return `${name} · due ${formatPayrollAmount(due)} · paid ${formatPayrollAmount(paid)} · remaining ${formatPayrollAmount(remaining)}`;
}

function personLine(person: InstallmentEmployee): string {
  const { employeeName, fundingSources, payments } = person;
  const sources = fundingSources.length > 0 ? ` · source ${fundingSources.join(', ')}` : '';
  const paid = payments.map(
    ({ paidOn, amount, method, fundingSourceName, reference }) =>
      ` · ${paidOn} ${formatPayrollAmount(amount)} ${method} ${fundingSourceName} ${reference}`,
  );
  return figuresLine(employeeName, person) + sources + paid.join('');
}
