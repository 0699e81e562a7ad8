import { useState } from 'react';

import { EmployeeProfilePanel } from './hrPanels';
import { useHrShell, useHrState } from './hrShellContext';
import { noticedRecordTab } from './hrTabs';

/** The company's figures or its employees: one panel, which starts anew when the user goes from one to the other. */
export function EmployeeTab() {
  const { token, rights, onMessage, chooseEmployee, openTab } = useHrShell();
  const tab = useHrState((state) => state.tab);
  const employeeId = useHrState((state) => state.employeeId);
  const payrollOn = useHrState((state) => state.payrollMonth);
  const secondInstallmentOn = useHrState((state) => state.secondInstallmentOn);
  const notice = useHrState((state) => state.notice);
  const [surface, setSurface] = useState<'overview' | 'employees'>('overview');
  const next = tab === 'overview' ? 'overview' : tab === 'profile' ? 'employees' : surface;
  if (next !== surface) setSurface(next);
  return (
    <EmployeeProfilePanel
      key={next}
      token={token}
      employeeId={employeeId}
      onEmployeeId={chooseEmployee}
      onMessage={onMessage}
      canPay={rights.recordsSalary}
      onOpenPayroll={() => openTab('payroll')}
      surface={next}
      payrollOn={payrollOn}
      secondInstallmentOn={secondInstallmentOn}
      initialTab={noticedRecordTab(notice)}
      focusId={notice?.recordId}
    />
  );
}
