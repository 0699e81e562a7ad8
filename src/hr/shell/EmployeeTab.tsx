import { useState } from 'react';

import { controlMonth } from '@/records/payroll/controlMonth';
import { INSTALLMENT_CHOICES, INSTALLMENTS, type PayKind } from '@/records/payroll/installmentNames';

import { EMPLOYEE_PANELS, EmployeeProfilePanel } from './hrPanels';
import { useHrShell, useHrState } from './hrShellContext';

/** The company's figures or its employees: one panel, which starts anew when the user goes from one to the other. */
export function EmployeeTab() {
  const { token, rights, onMessage, chooseEmployee, choosePayrollMonth, openSalaryPayments } = useHrShell();
  const tab = useHrState((state) => state.tab);
  const employeeId = useHrState((state) => state.employeeId);
  const payrollOn = useHrState((state) => state.payrollMonth);
  const secondInstallmentOn = useHrState((state) => state.secondInstallmentOn);
  const notice = useHrState((state) => state.notice);
  const [shown, setShown] = useState({
    surface: surfaceOf(tab) ?? 'overview',
    notice,
    followed: null as typeof notice,
  });
  const surface = surfaceOf(tab) ?? shown.surface;
  // The panel that starts anew doesn't follow the notice of the one before.
  if (surface !== shown.surface) setShown({ surface, notice, followed: shown.notice });
  else if (notice !== shown.notice) setShown({ ...shown, notice });

  /** The board is always about the control month, whatever month was worked on last. */
  function openBoardMonth(kind: PayKind) {
    choosePayrollMonth(controlMonth().start);
    const installment = INSTALLMENT_CHOICES.find((choice) => INSTALLMENTS[choice].payKind === kind);
    openSalaryPayments(installment && { installment });
  }

  return (
    <EmployeeProfilePanel
      key={surface}
      token={token}
      employeeId={employeeId}
      onEmployeeId={chooseEmployee}
      onMessage={onMessage}
      canPay={rights.recordsSalary}
      onOpenPayroll={openBoardMonth}
      surface={surface}
      payrollOn={payrollOn}
      secondInstallmentOn={secondInstallmentOn}
      notice={notice === shown.followed ? null : notice}
      panels={EMPLOYEE_PANELS}
    />
  );
}

function surfaceOf(tab: string): 'overview' | 'employees' | undefined {
  if (tab === 'overview') return tab;
  return tab === 'profile' ? 'employees' : undefined;
}
