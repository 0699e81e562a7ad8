import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { installmentName } from '@/records/payroll/installmentNames';
import { installmentReconciliation } from '@/records/payroll/installmentReconciliation';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import type { PayrollPlanRow } from '@/records/payroll/planRow';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface PayrollEmployeeDetailsProps {
  readonly row: PayrollPlanRow;
  readonly notes: readonly (string | undefined)[];
}

/** Deductions and installments of one employee, with a warning if the installments don't add up to the net salary. */
export function PayrollEmployeeDetails({ row, notes }: PayrollEmployeeDetailsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { warning, proposed, ...totals } = installmentReconciliation(row);
  return (
    <View>
      {row.workbookTruck !== '' && (
        <Text style={styles.hint}>{`Workbook truck ${row.workbookTruck}. Not a salary-cost allocation.`}</Text>
      )}
      {notes.filter(Boolean).map((note) => (
        <Text key={note} style={styles.hint}>
          {note}
        </Text>
      ))}
      <Text style={styles.text}>
        {`Allowances ${formatPayrollAmount(row.allowances)} · net monthly ${formatPayrollAmount(row.monthlyNet)}`}
      </Text>
      {warning !== '' && (
        <>
          <Text style={styles.message}>{warning}</Text>
          <Text style={styles.text}>
            {`Net ${formatPayrollAmount(row.monthlyNet)} · scheduled ${formatPayrollAmount(totals.scheduledTotal)} · paid ${formatPayrollAmount(totals.paid)} · outstanding scheduled ${formatPayrollAmount(totals.outstandingScheduled)} · unscheduled ${formatPayrollAmount(totals.unscheduled)}`}
          </Text>
        </>
      )}
      {proposed && (
        <Text style={styles.text}>
          {`Proposed correction for review, not saved: 15th ${formatPayrollAmount(proposed.fifteenth)} · month-end ${formatPayrollAmount(proposed.monthEnd)} · total ${formatPayrollAmount(proposed.total)}`}
        </Text>
      )}
      {row.deductions.map(({ label, amount }) => (
        <Text key={label} style={styles.text}>{`${label} ${formatPayrollAmount(amount)}`}</Text>
      ))}
      {row.installments.map(({ label, dueOn, amount, paid, remaining }) => (
        <Text key={label} style={styles.text}>
          {`${installmentName(label)} ${dueOn}: ${formatPayrollAmount(amount)} · paid ${formatPayrollAmount(paid)} · outstanding ${formatPayrollAmount(remaining)}`}
        </Text>
      ))}
      {row.requiredInput !== '' && <Text style={styles.message}>{`Required: ${row.requiredInput}`}</Text>}
    </View>
  );
}
