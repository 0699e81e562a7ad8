import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { installmentName } from '@/records/payroll/installmentNames';
import { installmentReconciliation } from '@/records/payroll/installmentReconciliation';
import { payrollMoney } from '@/records/payroll/payrollAmounts';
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
        {`Allowances ${payrollMoney(row.allowances)} · net monthly ${payrollMoney(row.monthlyNet)}`}
      </Text>
      {warning !== '' && (
        <>
          <Text style={styles.message}>{warning}</Text>
          <Text style={styles.text}>
            {`Net ${payrollMoney(row.monthlyNet)} · scheduled ${payrollMoney(totals.scheduledTotal)} · paid ${payrollMoney(totals.paid)} · outstanding scheduled ${payrollMoney(totals.outstandingScheduled)} · unscheduled ${payrollMoney(totals.unscheduled)}`}
          </Text>
        </>
      )}
      {proposed && (
        <Text style={styles.text}>
          {`Proposed correction for review, not saved: 15th ${payrollMoney(proposed.fifteenth)} · month-end ${payrollMoney(proposed.monthEnd)} · total ${payrollMoney(proposed.total)}`}
        </Text>
      )}
      {row.deductions.map(({ label, amount }) => (
        <Text key={label} style={styles.text}>{`${label} ${payrollMoney(amount)}`}</Text>
      ))}
      {row.installments.map(({ label, dueOn, amount, paid, remaining }) => (
        <Text key={label} style={styles.text}>
          {`${installmentName(label)} ${dueOn}: ${payrollMoney(amount)} · paid ${payrollMoney(paid)} · outstanding ${payrollMoney(remaining)}`}
        </Text>
      ))}
      {row.requiredInput !== '' && <Text style={styles.message}>{`Required: ${row.requiredInput}`}</Text>}
    </View>
  );
}
