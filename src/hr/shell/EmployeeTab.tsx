import { use } from 'react';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import { INSTALLMENT_CHOICES, INSTALLMENT_NAMES, type PayKind } from '@/records/payroll/installmentNames';
import { ClosingChecksContext, closeIfAllowed } from '@/ui/dialogs/useBeforeClose';

import type { EmployeeProfilePanelProps } from './hrPanelProps';
import { EMPLOYEE_PANELS, EmployeeProfilePanel } from './hrPanels';
import { useHrShell, useHrState } from './hrShellContext';

/** The company's figures with its employees, or only the employees. Both tabs keep their own drafts. */
export function EmployeeTab({ surface }: Pick<EmployeeProfilePanelProps, 'surface'>) {
  const { token, rights, onMessage, chooseEmployee, choosePayrollMonth, openSalaryPayments } = useHrShell();
  const employeeId = useHrState((state) => state.employeeId);
  const payrollOn = useHrState((state) => state.payrollMonth);
  const secondInstallmentOn = useHrState((state) => state.secondInstallmentOn);
  const notice = useHrState((state) => state.notice);
  const checks = use(ClosingChecksContext);

  /** The overview is always about the current payroll month, so a payment started there belongs to that month. */
  function openBoardMonth(kind: PayKind, employeeIds: readonly string[]) {
    choosePayrollMonth(getDefaultPayrollMonth().start);
    const installment = INSTALLMENT_CHOICES.find((choice) => INSTALLMENT_NAMES[choice].payKind === kind);
    openSalaryPayments(installment && { installment, employeeIds });
  }

  return (
    <EmployeeProfilePanel
      token={token}
      employeeId={employeeId}
      onEmployeeId={chooseEmployee}
      onMessage={onMessage}
      canPay={rights.recordsSalary}
      onOpenPayroll={(...payment) => void closeIfAllowed(checks, () => openBoardMonth(...payment))}
      surface={surface}
      payrollOn={payrollOn}
      secondInstallmentOn={secondInstallmentOn}
      notice={surface === 'employees' ? notice : null}
      panels={EMPLOYEE_PANELS}
    />
  );
}
