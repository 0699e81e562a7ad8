import type { ReactNode } from 'react';

import { ScreenErrorBoundary } from '@/navigation/screens/ScreenErrorBoundary';
import { KeptPanels } from '@/ui/pages/KeptPanels';

import { SharedCostTab, TruckCostTab } from './CostTabs';
import { EmployeeTab } from './EmployeeTab';
import * as panels from './hrPanels';
import { useHrLists, useHrShell, useHrState } from './hrShellContext';
import { MileageTab } from './MileageTab';
import { MyHrTab } from './MyHrTab';
import { MileageApprovalsTab } from './mileage-approvals/MileageApprovalsTab';
import { PayrollTab } from './PayrollTab';
import { canOpenHrTab, type HrTab } from './tabRights';

export function HrTabs() {
  const { rights } = useHrShell();
  const tab = useHrState((state) => state.tab);
  if (!canOpenHrTab(tab, rights)) return null;
  return (
    <KeptPanels
      shown={tab}
      renderPanel={(each) => <ScreenErrorBoundary label={each}>{CONTENTS[each]}</ScreenErrorBoundary>}
    />
  );
}

function SalaryImportTab() {
  const { token, onMessage } = useHrShell();
  return (
    <>
      <panels.SalaryExcelImportPanel token={token} onMessage={onMessage} />
      <panels.OnboardingExcelPanel token={token} onMessage={onMessage} />
      <panels.AllocationSheetPanel token={token} onMessage={onMessage} />
    </>
  );
}

function LoansTab() {
  return <panels.LoansTab {...useEmployeeTab()} />;
}

function DocumentsTab() {
  return <panels.HrDocumentsTab {...useEmployeeTab()} />;
}

function useEmployeeTab() {
  const { token, onMessage, chooseEmployee } = useHrShell();
  const { employees } = useHrLists();
  const employeeId = useHrState((state) => state.employeeId);
  return { token, onMessage, employees, employeeId, onEmployeeId: chooseEmployee };
}

const CONTENTS: Readonly<Record<HrTab, ReactNode>> = {
  home: <MyHrTab />,
  overview: <EmployeeTab surface="overview" />,
  profile: <EmployeeTab surface="employees" />,
  payroll: <PayrollTab />,
  salaryImport: <SalaryImportTab />,
  loans: <LoansTab />,
  allocation: <TruckCostTab />,
  shared: <SharedCostTab />,
  documents: <DocumentsTab />,
  approvals: <MileageApprovalsTab />,
  mileage: <MileageTab />,
};
