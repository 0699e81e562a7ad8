import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import type { EmployeeProfilePanelProps } from '@/hr/shell/hrPanelProps';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { findRecordTabForNotification } from '@/hr/shell/tabRights';
import { useBackToClose } from '@/ui/dialogs/useBackToClose';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { NOTHING_TOLD } from '@/ui/pages/Notice';

import { EmployeePanelContext } from './EmployeePanelContext';
import { NewEmployee } from './form/NewEmployee';
import { EmployeePane } from './profile/EmployeePane';
import { createProfilePanel } from './profile/profilePanel';
import { SavedCard } from './profile/SavedCard';
import { CompanyExport } from './workforce/CompanyExport';
import { IdentityReview } from './workforce/IdentityReview';
import { MonthBoard } from './workforce/MonthBoard';
import { PapersWindow } from './workforce/PapersWindow';
import { PayDrawer } from './workforce/PayDrawer';
import { WorkforceList } from './workforce/WorkforceList';
import { buildPayrollMonth } from './workforce/workforceInternals';
import { createWorkforceViewModel } from './workforce/workforceViewModel';

/** The company's employees: HR adds, edits, deletes and pays them here. */
export function EmployeeProfilePanel(props: EmployeeProfilePanelProps) {
  const { token, surface, canPay, panels, payrollOn, secondInstallmentOn, onEmployeeId } = props;
  const { isWide } = useLayoutBreakpoint();
  const [viewModels] = useState(() => {
    const told = createStore(() => NOTHING_TOLD);
    const onMessage: ShowHrMessage = (text, tone = 'err') => {
      told.setState({ text, isError: tone === 'err' });
      props.onMessage(text, tone);
    };
    const showInlineMessage: ShowInlineMessage = (text, isError) => onMessage(text, isError ? 'err' : 'ok');
    const workforce = createWorkforceViewModel(
      token,
      buildPayrollMonth(payrollOn, secondInstallmentOn),
      showInlineMessage,
    );
    const onPreview = workforce.hearPreview;
    const profile = createProfilePanel({ token, onEmployeeId, onPreview }, showInlineMessage);
    return { messageStore: told, onMessage, workforce, profile };
  });
  const { workforce, profile } = viewModels;
  const pane = useStore(profile.store, (state) => state.pane);
  useAutoReload(workforce);
  useEffect(
    () => workforce.chooseMonth(buildPayrollMonth(payrollOn, secondInstallmentOn)),
    [workforce, payrollOn, secondInstallmentOn],
  );
  useFollowedEmployee(props, profile);

  const isAlone = pane.kind === 'list';
  const saved = pane.kind === 'list' ? pane.saved : null;
  const isBeside = pane.kind === 'employee' && isWide;
  // If the record or form replaces the list, the back button returns to the list.
  useBackToClose(profile.close, !isAlone && !isBeside);
  // Drafts stay when only the payroll month changes.
  useBeforeClose((isLeaving) => !isLeaving || profile.mayLeave());
  return (
    <EmployeePanelContext value={{ token, canPay, panels, onEmployeeId, ...viewModels }}>
      <View style={isAlone && (saved || surface === 'overview') ? styles.section : styles.hidden}>
        <MonthBoard isShown={surface === 'overview'} onOpenPayroll={props.onOpenPayroll} />
        {saved && <SavedCard saved={saved} />}
      </View>
      <View style={styles.columns}>
        <View style={isBeside ? styles.beside : isAlone ? styles.whole : styles.hidden}>
          <WorkforceList isBeside={isBeside} />
          {isAlone && <CompanyExport />}
        </View>
        {pane.kind === 'employee' && <EmployeePane key={pane.opening} employee={pane.employee} />}
      </View>
      {pane.kind === 'new' && <NewEmployee key={pane.opening} form={pane.form} />}
      <PayDrawer />
      <IdentityReview />
      <PapersWindow />
    </EmployeePanelContext>
  );
}

/** Opens the employee from a notification, and follows the employee selected on another HR tab. */
function useFollowedEmployee(
  { notice, employeeId }: EmployeeProfilePanelProps,
  profile: ReturnType<typeof createProfilePanel>,
): void {
  const followNotice = useEffectEvent(() => {
    const tab = findRecordTabForNotification(notice);
    if (notice?.employeeId && tab) void profile.open({ id: notice.employeeId, tab, focusId: notice.recordId });
  });
  useEffect(() => {
    if (notice) followNotice();
  }, [notice]);
  useEffect(() => profile.follow(employeeId), [profile, employeeId]);
}

const styles = StyleSheet.create({
  section: { gap: PREMIUM_SPACE.md },
  columns: { flexDirection: 'row', alignItems: 'flex-start', gap: PREMIUM_SPACE.lg },
  whole: { flex: 1, minWidth: 0, gap: PREMIUM_SPACE.md },
  beside: { width: 380, gap: PREMIUM_SPACE.md },
  hidden: { display: 'none' },
});
