import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { apiPath } from '@/core/http/apiPath';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { ContactNumbersSection } from '@/ui/contacts/ContactNumbersSection';
import { Spinner } from '@/ui/icons/Spinner';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { KeptPanels } from '@/ui/pages/KeptPanels';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { AllocationTab } from '../allocation/AllocationTab';
import { EmployeePanelContext, useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { EmployeeFields } from '../form/EmployeeFields';
import { SalaryScheduleCard } from '../salary/SalaryScheduleCard';
import { EmployeeOverview } from './EmployeeOverview';
import { EmployeeRemoval } from './EmployeeRemoval';
import type { EmployeeViewModel } from './employeeViewModel';
import { MAIN_PROFILE_TABS, MORE_PROFILE_TABS } from './profileTabs';
import { TabRows } from './TabRows';

interface EmployeeProps {
  readonly employee: EmployeeViewModel;
}

/** The record of one employee, with its tabs. */
export function EmployeePane({ employee }: EmployeeProps) {
  const panel = useEmployeePanel();
  const [onMessage] = useState((): ShowHrMessage => {
    return (sentence, tone = 'err') => employee.tell(sentence, tone === 'err');
  });
  return (
    <EmployeePanelContext value={{ ...panel, onMessage }}>
      <EmployeeRecord employee={employee} />
    </EmployeePanelContext>
  );
}

function EmployeeRecord({ employee }: EmployeeProps) {
  const styles = useStyles(buildCardPageStyles);
  const { profile } = useEmployeePanel();
  const { tab, record, form } = useStore(employee.store);
  const current = useWorkforceState((state) => state.workspace.value?.rows.find(({ id }) => id === employee.id));
  const canAllocate = useWorkforceState((state) => state.workspace.value?.canAllocate === true);
  const [isShown, setShown] = useState(false);
  const head = useScrollIntoView(!isShown, () => setShown(true));
  useAutoReload(employee);
  const isAboutPerson = tab === 'overview' || tab === 'employment';
  const name = current?.fullName || record.value?.full_name || 'Employee';
  const code = current?.employeeCode || record.value?.employee_code || '';
  return (
    <View role="region" aria-label={name} style={own.pane}>
      <View ref={head} collapsable={false} style={[styles.row, own.head]}>
        <View style={own.title}>
          <View style={styles.links}>
            <ActionButton tone="quiet" icon="chevron-back" label="Back to employees" onPress={profile.close} />
          </View>
          <Text role="heading" style={styles.heading}>
            {[name, code].filter(Boolean).join(' · ')}
          </Text>
        </View>
      </View>
      <TabChips employee={employee} />
      <KeptPanels
        // The loan form stays mounted, so that a draft isn't lost when the user looks at another tab.
        shown={tab === 'loans' ? 'loans' : 'others'}
        renderPanel={(panel) =>
          panel === 'loans' ? <Loans employee={employee} /> : tab !== 'loans' && <TabContent employee={employee} />
        }
      />
      {canAllocate && isAboutPerson && !form && (current || record.value) && (
        <EmployeeRemoval employeeId={employee.id} name={name} code={code} />
      )}
    </View>
  );
}

function TabChips({ employee }: EmployeeProps) {
  const tab = useStore(employee.store, (state) => state.tab);
  const [isMoreOpen, setMoreOpen] = useState(MORE_PROFILE_TABS.some((more) => more.tab === tab));
  return (
    <FilterChipRow withoutMargin label="Sections of the employee record" wraps>
      <View role="tablist" aria-label="Employee record" style={own.tabs}>
        {[...MAIN_PROFILE_TABS, ...(isMoreOpen ? MORE_PROFILE_TABS : [])].map((chip) => (
          <FilterChip
            key={chip.tab}
            role="tab"
            label={chip.label}
            selected={chip.tab === tab}
            onPress={() => employee.showTab(chip.tab)}
          />
        ))}
      </View>
      <FilterChip label={isMoreOpen ? 'Less' : 'More'} onPress={() => setMoreOpen(!isMoreOpen)} />
    </FilterChipRow>
  );
}

function TabContent({ employee }: EmployeeProps) {
  const tab = useStore(employee.store, (state) => state.tab);
  const current = useWorkforceState((state) => state.workspace.value?.rows.find(({ id }) => id === employee.id));
  const canEdit = useWorkforceState((state) => state.workspace.value?.canEdit === true);
  switch (tab) {
    case 'overview':
    case 'employment':
      return <EmployeeDetails employee={employee} />;
    case 'salary':
      return <SalaryScheduleCard viewModel={employee.salary} canEdit={canEdit} />;
    case 'allocation':
      return <AllocationTab employee={employee} current={current} />;
    default:
      return <TabRows key={tab} employeeId={employee.id} tab={tab} focusId={employee.focusId} />;
  }
}

function EmployeeDetails({ employee }: EmployeeProps) {
  const styles = useStyles(buildCardPageStyles);
  const { token } = useEmployeePanel();
  const { record, form, busy } = useStore(employee.store);
  const { value } = record;
  if (form) {
    return (
      <EmployeeFields
        form={form}
        title="Edit employee"
        saveLabel="Save Changes"
        onAllocation={employee.holdAllocation}
        onCancel={employee.endEdit}
      />
    );
  }
  return (
    <>
      {record.status === 'loading' && <Spinner />}
      <ReadFailure message={record.message} onRetry={employee.load} />
      {value && (
        <>
          <View style={styles.card}>
            <EmployeeOverview employee={value} />
            <View style={styles.row}>
              <ActionButton label="Edit Employee" busy={busy.has('edit')} onPress={() => void employee.edit()} />
            </View>
          </View>
          {value.employee_id !== '' && (
            <View style={styles.card}>
              <ContactNumbersSection
                token={token}
                path={apiPath`/employees/${value.employee_id}/contact-numbers`}
                title="Driver contact numbers"
                hint="Add/edit call and WhatsApp numbers for this driver"
                words={{
                  unread: 'Could not load driver contacts.',
                  unsaved: 'Could not save.',
                  saved: 'Driver contact numbers updated.',
                }}
              />
            </View>
          )}
        </>
      )}
    </>
  );
}

function Loans({ employee }: EmployeeProps) {
  const { token, panels, onMessage, workforce } = useEmployeePanel();
  const { EmployeeDeductionsLoansPanel } = panels;
  const { value: record } = useStore(employee.store, (state) => state.record);
  const current = useWorkforceState((state) => state.workspace.value?.rows.find(({ id }) => id === employee.id));
  const canEdit = useWorkforceState((state) => state.workspace.value?.canEdit === true);
  return (
    <>
      <EmployeeDeductionsLoansPanel
        token={token}
        employeeId={employee.id}
        employeeName={current?.fullName || record?.full_name || 'This employee'}
        nssfLabel={current?.nssfLabel ?? ''}
        nssfNote={current?.nssfNote ?? ''}
        advanceNote={current?.advanceNote ?? ''}
        canEdit={canEdit}
        onTyped={employee.holdLoan}
        onChanged={(message, extra) => {
          onMessage(message, 'ok');
          if (extra) employee.salary.proposeLoanDeduction(extra.loanDeduction);
          void workforce.load();
        }}
      />
      <TabRows employeeId={employee.id} tab="loans" focusId={employee.focusId} />
    </>
  );
}

const own = StyleSheet.create({
  pane: { flex: 1, minWidth: 0, gap: PREMIUM_SPACE.md },
  head: { alignItems: 'flex-end', justifyContent: 'space-between' },
  title: { flexShrink: 1 },
  // Lets the tabs wrap on the same lines as the "More" button, which isn't a tab.
  tabs: { display: 'contents' },
});
