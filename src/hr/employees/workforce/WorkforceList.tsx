/*
 * Shows the employees with search, filters, paging and payment. The rows pass through a fixed
 * chain: focus, search and filters, sorting, then the cut to one page. Only the row layouts get
 * that page; payment, totals and export work on the whole filtered list. Search, filters and ticks
 * live in the shared workforce store, while the page, sorting and open menus live in a view store
 * that belongs to this mounted list.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useNewVisit } from '@/core/navigation/newVisit';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { payrollListMode } from '@/records/payroll/installmentCells';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { PaySelection } from './PaySelection';
import { usePayFacts } from './usePayFacts';
import { WorkforceCards } from './WorkforceCards';
import { WorkforceFilterPanel } from './WorkforceFilterPanel';
import { WorkforceNames } from './WorkforceNames';
import { WorkforcePaging } from './WorkforcePaging';
import { WorkforceTable } from './WorkforceTable';
import { filterWorkspaceEmployees, workspaceScopeTotals } from './workforceFilter';
import { findLoadedMonthPlan } from './workforceInternals';
import {
  activeWorkforceFilterLabels,
  buildWorkforcePage,
  findEmployeePage,
  formatWorkforceTotals,
  sortWorkforce,
} from './workforceRules';
import { createWorkforceView } from './workforceView';

/** All employees with the month's pay. Only names while an employee's record is open beside the list. */
export function WorkforceList({ isBeside }: { readonly isBeside: boolean }) {
  const styles = useStyles(buildCardPageStyles);
  const { workforce, profile, onMessage } = useEmployeePanel();
  const { width } = useLayoutBreakpoint();
  // The function itself is passed, so React calls it once per mount. A store created on every
  // render would lose the page and the sorting.
  const [view] = useState(createWorkforceView);
  // Empty when the pane shows something other than an employee.
  const openId = useStore(profile.store, ({ pane }) => (pane.kind === 'employee' ? pane.employee.id : ''));
  const { isFilterOpen, sorting, page, showsAll } = useStore(view);
  const workspace = useWorkforceState((state) => state.workspace);
  const search = useWorkforceState((state) => state.search);
  const filters = useWorkforceState((state) => state.filters);
  const focus = useWorkforceState((state) => state.focus);
  const dueDates = useDueDates();
  const payById = usePayFacts();
  const isPayRead = useWorkforceState((state) => findLoadedMonthPlan(state) !== undefined);

  // Empty until the workspace has loaded. `isLoading` below keeps this from being shown as a
  // search without matches.
  const everybody = workspace.value?.rows ?? [];
  // A focus limits the list to a given set of ids. Search and filters still apply within that set.
  const rows = focus ? everybody.filter(({ id }) => focus.ids.has(id)) : everybody;
  // Employees chosen by an overview card are shown even if they are archived.
  const asked = focus && filters.employment === 'active' ? { ...filters, employment: 'all' as const } : filters;
  // `asked` is used only for this step. The totals, the labels and the filter panel read the
  // stored `filters`, so a focus doesn't change the status that the user chose.
  const filtered = filterWorkspaceEmployees(rows, search, asked, payById);
  // The whole list is sorted before it is cut into pages, so that page 2 continues where page 1
  // ends.
  const visible = sortWorkforce(filtered, sorting, payById);
  const totals = workspaceScopeTotals(everybody, filtered, filters);
  // Beside an open record, the list shows only the page with that employee.
  const shown =
    isBeside && showsAll
      ? buildWorkforcePage(visible, findEmployeePage(visible, openId), false)
      : buildWorkforcePage(visible, page, showsAll);
  // Drives both the number on the Filter chip and the row with "Clear filters": two labels give
  // "Filter (2)", none hides the row.
  const active = activeWorkforceFilterLabels(filters, focus?.title ?? '');
  // Archived employees are loaded only after the user asks for them.
  const isLoading = !workspace.value || (filters.employment !== 'active' && !workspace.value?.hasArchived);

  function clearFilters() {
    workforce.clearFilters();
    onMessage('');
  }

  // The search text, the filters and the page start afresh on a new visit. The sorting, `showsAll`
  // and the open filter panel aren't reset here.
  useNewVisit(() => {
    workforce.store.setState({ search: '' });
    workforce.clearFilters();
    view.setState({ page: 0 });
  });

  // An open record beside the list takes precedence over the screen width. All three layouts get
  // the same props, so one element below serves them all, but changing the layout mounts a new
  // component.
  const Rows = isBeside ? WorkforceNames : payrollListMode(width) === 'phone' ? WorkforceCards : WorkforceTable;
  // Means that someone is ticked, not that a payment is running. "Add Employee" then gives up its
  // primary tone.
  const isPaying = useWorkforceState(({ selected }) => selected.size > 0);
  return (
    <View style={styles.section}>
      <View style={styles.row}>
        <SearchTextField
          placeholder="Search name, code, truck, or group"
          value={search}
          onChangeText={(text) => workforce.store.setState({ search: text })}
          containerStyle={own.search}
        />
        <ChoiceChip
          label={active.length > 0 ? `Filter (${active.length})` : 'Filter'}
          selected={isFilterOpen}
          aria-expanded={isFilterOpen}
          onPress={() => view.setState({ isFilterOpen: !isFilterOpen })}
        />
        <ActionButton
          tone={isBeside || isPaying ? 'plain' : 'primary'}
          label="Add Employee"
          onPress={profile.startNew}
        />
      </View>
      {isFilterOpen && <WorkforceFilterPanel view={view} />}
      {active.length > 0 && (
        <View style={styles.row}>
          <Text style={styles.strong}>{`Active: ${active.join(' · ')}`}</Text>
          <ActionButton tone="quiet" label="Clear filters" onPress={clearFilters} />
        </View>
      )}
      {workspace.value && <PlanFailure />}
      <ReadFailure message={workspace.message} onRetry={workforce.load} />
      <Text role="status" style={styles.hint}>
        {isLoading ? workspace.status !== 'failed' && 'Loading employees…' : formatWorkforceTotals(totals, filters)}
      </Text>
      {!isLoading && visible.length === 0 && <Text style={styles.text}>No employees match these filters.</Text>}
      {shown.rows.length > 0 && (
        <Rows
          rows={shown.rows}
          payById={payById}
          isPayRead={isPayRead}
          dueDates={dueDates}
          filters={filters}
          view={view}
        />
      )}
      {!isBeside && <PaySelection visible={visible} payById={payById} dueDates={dueDates} />}
      {workspace.value && (
        <WorkforcePaging shown={shown} visible={visible} totals={totals} view={view} isBeside={isBeside} />
      )}
    </View>
  );
}

/** Without the month's payroll we don't know who was paid, so nobody can be paid. */
function PlanFailure() {
  const { workforce } = useEmployeePanel();
  // Without a payroll there is no month to read a plan for, so the user is asked for a day.
  // Otherwise the plan's own message is used, and an empty one shows nothing.
  const message = useWorkforceState(({ plan, payroll }) =>
    payroll ? plan.message : 'Choose a day of the payroll month.',
  );
  const isKnown = useWorkforceState((state) => findLoadedMonthPlan(state) !== undefined);
  if (!message) return null;
  // A message can also come while a month's plan is loaded. The extra sentence is then left out,
  // because paying isn't waiting for the payroll.
  const nobody = isKnown ? '' : ' You can pay employees from this list once the payroll has loaded.';
  return <ReadFailure message={message + nobody} onRetry={workforce.load} />;
}

/**
 * Both dates are empty strings until there is a payroll. The object is new on every render, so
 * don't use it as a hook dependency; use the two dates.
 */
function useDueDates() {
  const payroll = useWorkforceState((state) => state.payroll);
  return { fifteenth: payroll?.period.fifteenth ?? '', monthEnd: payroll?.secondInstallmentOn ?? '' };
}

const own = StyleSheet.create({
  search: { flexGrow: 1, flexBasis: 220, maxWidth: 460, marginRight: PREMIUM_SPACE.sm },
});
