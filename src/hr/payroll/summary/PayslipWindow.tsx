import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { payrollMoney } from '@/records/payroll/payrollAmounts';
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
          { label: 'Gross', text: payrollMoney(payslip.gross) },
          { label: 'Allowances', text: payrollMoney(payslip.allowances) },
          ...payslip.deductions.map(({ label, amount }) => ({ label, text: payrollMoney(amount) })),
          { label: 'Monthly net', text: payrollMoney(payslip.monthlyNet) },
        ]}
      />
      <FactLines
        heading="Installment"
        lines={[
          { label: 'Amount', text: payrollMoney(payslip.installmentAmount) },
          { label: 'Paid', text: payrollMoney(payslip.paid) },
          { label: 'Remaining', text: payrollMoney(payslip.remaining) },
        ]}
      />
    </SheetWindow>
  );
}
