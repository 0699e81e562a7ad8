import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { FactLines } from '@/ui/figures/FactLines';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { Payslip } from './payrollPlan';

export function PayslipWindow({ payslip, onClose }: { readonly payslip: Payslip; onClose(): void }) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <SheetWindow title="Payslip" onClose={onClose}>
      <Text style={styles.hint}>{payslip.documentStatus}</Text>
      <Text style={styles.heading}>{`${payslip.employeeName} · ${payslip.employeeCode}`}</Text>
      <Text style={styles.text}>
        {`Period ${payslip.periodLabel} · ${payslip.installmentLabel} due ${payslip.dueOn}`}
      </Text>
      <FactLines
        lines={[
          { label: 'Gross', text: formatPayrollAmount(payslip.gross) },
          { label: 'Allowances', text: formatPayrollAmount(payslip.allowances) },
          ...payslip.deductions.map(({ label, amount }) => ({ label, text: formatPayrollAmount(amount) })),
          { label: 'Monthly net', text: formatPayrollAmount(payslip.monthlyNet) },
        ]}
      />
      <FactLines
        heading="Installment"
        lines={[
          { label: 'Amount', text: formatPayrollAmount(payslip.installmentAmount) },
          { label: 'Paid', text: formatPayrollAmount(payslip.paid) },
          { label: 'Remaining', text: formatPayrollAmount(payslip.remaining) },
        ]}
      />
    </SheetWindow>
  );
}
