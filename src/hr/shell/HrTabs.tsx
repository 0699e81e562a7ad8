import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PanelOnView } from '@/core/navigation/useOnView';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ScreenErrorBoundary } from '@/navigation/screens/ScreenErrorBoundary';

import { SharedCostTab, TruckCostTab } from './CostTabs';
import { EmployeeTab } from './EmployeeTab';
import * as panels from './hrPanels';
import { useHrLists, useHrShell, useHrState } from './hrShellContext';
import { type HrTab, mayOpenTab } from './hrTabs';
import { MileageApprovalsTab } from './MileageApprovalsTab';
import { MileageTab } from './MileageTab';
import { MyHrTab } from './MyHrTab';
import { PayrollTab } from './PayrollTab';

/** Reports and employees are the same panel, which starts anew when the user goes from one to the other. */
type TabPanel = Exclude<HrTab, 'overview' | 'profile'> | 'employees';

/** The tabs' contents. Whoever comes back to one finds it as it was left, half-typed forms too. */
export function HrTabs() {
  const { rights } = useHrShell();
  const tab = useHrState((state) => state.tab);
  const shown = panelOf(tab);
  const [opened, setOpened] = useState<readonly TabPanel[]>([shown]);
  if (!opened.includes(shown)) setOpened([...opened, shown]);
  if (!mayOpenTab(tab, rights)) return null;
  return opened.map((panel) => (
    <View key={panel} style={panel === shown ? styles.shown : styles.hidden}>
      <PanelOnView value={panel === shown}>
        <ScreenErrorBoundary label={panel}>{CONTENTS[panel]}</ScreenErrorBoundary>
      </PanelOnView>
    </View>
  ));
}

function panelOf(tab: HrTab): TabPanel {
  return tab === 'overview' || tab === 'profile' ? 'employees' : tab;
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

const CONTENTS: Readonly<Record<TabPanel, ReactNode>> = {
  home: <MyHrTab />,
  employees: <EmployeeTab />,
  payroll: <PayrollTab />,
  salaryImport: <SalaryImportTab />,
  loans: <LoansTab />,
  allocation: <TruckCostTab />,
  shared: <SharedCostTab />,
  documents: <DocumentsTab />,
  approvals: <MileageApprovalsTab />,
  mileage: <MileageTab />,
};

const styles = StyleSheet.create({ shown: { gap: PREMIUM_SPACE.md }, hidden: { display: 'none' } });
