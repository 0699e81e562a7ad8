/*
 * Draws the editor that splits one employee's salary cost for a month, from the choice of employee
 * to the buttons that save. All parts share one view model: they read its store and call its
 * methods instead of passing values to each other. Employee, month, method and trucks are set
 * through `change`, while the effective date and the correction reason go straight into the store.
 * The current preview supplies the figures and also decides whether `Actions` offers a first save
 * or a correction.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { SalaryCostAllocationPanelProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { NoticeInSight } from '@/ui/pages/Notice';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { PayrollMonthField } from '../PayrollMonthField';
import { AllocationFigures } from './AllocationFigures';
import { EmployeeChoice } from './EmployeeChoice';
import { SALARY_ALLOCATION_METHODS } from './salaryAllocation';
import {
  canCorrectSalaryAllocation,
  canSaveSalaryAllocation,
  SALARY_ALLOCATION_BUSY_KEY,
} from './salaryAllocationActions';
import { getCurrentAllocationPreview } from './salaryAllocationInternals';
import { createSalaryAllocationViewModel, type SalaryAllocationViewModel } from './salaryAllocationViewModel';

const HELP =
  'HR / Admin: choose the employee, payroll month, effective assignment date, allocation method, and truck or trucks. Saving records the split only. It does not create a salary expense or a salary payment, and it does not change the operational Driver on a trip.';
/**
 * Each entry is a title followed by an introduction, and the panel takes them apart by position,
 * so the order matters. `as const` keeps them typed as pairs.
 */
const PLACES = {
  shared: [
    'Company / office salary cost',
    'Employees with no truck assignment stay here as company / office cost until you allocate them.',
  ],
  truck: ['Truck salary cost', 'Assign the employee to one truck, or split the cost across the trucks you select.'],
} as const;

/** Allocates one employee's salary cost of one month to trucks or to the company. */
export function SalaryCostAllocationPanel({ token, employees, trucks, place }: SalaryCostAllocationPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  // Besides choosing the texts, this allows creating employees and is passed to the view model.
  // Any other `place` gets the truck texts.
  const isShared = place === 'shared';
  // The initializer runs once per mount, so a later change of `token` or `place` doesn't reach
  // this view model. A host that changes either must mount the panel again, for example with
  // another `key`.
  const [viewModel] = useState(() => createSalaryAllocationViewModel(token, isShared));
  useAutoReload(viewModel);
  const state = useStore(viewModel.store);
  // `trucks` is deliberately absent from this list: here that name is the prop with the options,
  // and the chosen trucks are read as `state.trucks`.
  const { employeeId, month, effectiveOn, method, reply, message } = state;
  // This can be missing, so the truck hint, the button for the default and the figures each test
  // it before they appear.
  const answer = getCurrentAllocationPreview(state);
  const [title, intro] = PLACES[isShared ? 'shared' : 'truck'];
  return (
    <View role="group" aria-label={title} style={styles.card}>
      <PageHead title={title} help={HELP} />
      <Text style={styles.hint}>{intro}</Text>
      <View style={styles.halves}>
        <View style={styles.half}>
          <EmployeeChoice viewModel={viewModel} employees={employees} mayCreate={isShared} />
        </View>
        <View style={styles.half}>
          <View style={styles.fields}>
            <PayrollMonthField
              name="Payroll month of the allocation"
              value={month}
              onChange={(text) => viewModel.change({ month: text })}
              style={styles.small}
            />
            <View style={styles.small}>
              <DatePickField
                label="Effective assignment date"
                value={effectiveOn}
                onChange={(day) => viewModel.store.setState({ effectiveOn: day })}
              />
            </View>
          </View>
          <CompactChoiceRow
            label="Allocation method"
            value={method}
            options={SALARY_ALLOCATION_METHODS}
            onChange={(next) => viewModel.change({ method: next })}
          />
          <TruckShares viewModel={viewModel} options={trucks} />
          {answer?.operationalTruck && (
            <Text style={styles.hint}>
              {`Operational trip truck ${answer.operationalTruck} is a suggestion only. Selecting it does not change the Driver.`}
            </Text>
          )}
          {answer?.suggestion && (
            <View style={styles.links}>
              <ActionButton
                tone="quiet"
                label="Use the default for this month"
                onPress={() => viewModel.applySuggestion(trucks)}
              />
            </View>
          )}
          <ReadFailure message={reply.message} onRetry={viewModel.load} />
          {!employeeId && <Text style={styles.hint}>Choose an employee to see the cost.</Text>}
          <NoticeInSight message={message} />
          {answer && <AllocationFigures answer={answer} chosen={state.trucks} month={month} />}
          <Actions viewModel={viewModel} />
        </View>
      </View>
    </View>
  );
}

interface TruckSharesProps {
  readonly viewModel: SalaryAllocationViewModel;
  /**
   * The trucks that can be picked. The ones already chosen are in the store.
   */
  readonly options: readonly TypeaheadOption[];
}

/**
 * Edits the chosen trucks. Each edit builds a new array and passes it to `change` instead of
 * altering the one in the store, because React and the store notice a change by a new reference.
 */
function TruckShares({ viewModel, options }: TruckSharesProps) {
  const styles = useStyles(buildCardPageStyles);
  const { method, trucks } = useStore(viewModel.store);
  const [search, setSearch] = useState('');
  // This return must stay below the hooks. React needs the same hooks in every render, and the
  // method can switch to or from "company" while the component is mounted.
  if (method === 'company') {
    return <Text style={styles.hint}>No truck. The unallocated balance stays under company / office cost.</Text>;
  }
  // `chosen` stays null because a pick is added to the rows below instead of filling the field.
  // Only "percent" and "fixed" show an input for each truck, and both use the same `share` text,
  // so the method decides whether 50 is a percentage or an amount.
  return (
    <>
      <TypeaheadSelect
        label="Truck"
        placeholder="Search plate"
        value={search}
        chosen={null}
        options={options}
        showInitialOnFocus
        nativePresentation="inline"
        onChangeText={setSearch}
        onSelect={({ id, label }) => {
          // The search is emptied even if the truck is already in the list, which leaves the field
          // ready for the next one.
          setSearch('');
          // Picking a truck again changes nothing. Ids must stay unique, because they are the
          // React keys and also select the row to edit or remove: with a duplicate, one edit would
          // change both rows. The option id is compared as a string because that is how it is
          // stored.
          if (!trucks.some((truck) => truck.id === String(id))) {
            // The share starts as empty text and not as 0, so the input shows its placeholder
            // until something is typed.
            viewModel.change({ trucks: [...trucks, { id: String(id), label, share: '' }] });
          }
        }}
      />
      {trucks.map(({ id, label, share }) => (
        <View key={id} style={styles.row}>
          <Text style={[styles.strong, NAME]}>{label}</Text>
          {(method === 'percent' || method === 'fixed') && (
            <FormTextField
              accessibilityLabel={`${method === 'percent' ? 'Percent' : 'Amount'} for ${label}`}
              placeholder={method === 'percent' ? 'Percent' : 'Amount'}
              number={method === 'percent' ? 'quantity' : 'amount'}
              value={share}
              onChangeText={(text) =>
                viewModel.change({
                  trucks: trucks.map((truck) => (truck.id === id ? { ...truck, share: text } : truck)),
                })
              }
              containerStyle={SHARE}
            />
          )}
          <ActionButton
            tone="quiet"
            label="Remove"
            accessibilityLabel={`Remove ${label}`}
            onPress={() => viewModel.change({ trucks: trucks.filter((truck) => truck.id !== id) })}
          />
        </View>
      ))}
      {method === 'equal' && (
        <Text style={styles.hint}>The last truck receives any leftover shilling so the total stays exact.</Text>
      )}
    </>
  );
}

/** Each month is saved only once. After that, it can be reconciled, or corrected with a reason. */
function Actions({ viewModel }: { readonly viewModel: SalaryAllocationViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  // Saving, reconciling and correcting share one busy key, whose value names the action that is
  // running. Any value therefore disables all the buttons, while only the matching one shows as
  // busy: during "reconcile", the correction button is disabled but not busy.
  const working = state.busy.get(SALARY_ALLOCATION_BUSY_KEY);
  const existing = getCurrentAllocationPreview(state)?.existing;
  // Only an allocation with an id counts as saved. Without a current preview there is no id
  // either, so the save button appears then too, and `canSaveSalaryAllocation` decides whether it
  // can be pressed.
  if (!existing?.id) {
    return (
      <ActionButton
        style={styles.send}
        label="Save salary allocation"
        busy={working === 'save'}
        disabled={working !== undefined || !canSaveSalaryAllocation(state)}
        onPress={() => void viewModel.save()}
      />
    );
  }
  // Reconciling is offered for just two statuses, the same two that have a note in
  // `AllocationFigures`, so a change to one list usually concerns the other. The correction is
  // offered for every saved allocation, whatever its status, but its button waits for
  // `canCorrectSalaryAllocation`.
  return (
    <>
      {['provisional', 'needs_reconciliation'].includes(existing.status) && (
        <ActionButton
          style={styles.send}
          tone="plain"
          label="Reconcile with payroll"
          busy={working === 'reconcile'}
          disabled={working !== undefined}
          onPress={() => void viewModel.reconcile()}
        />
      )}
      <FormTextField
        label="Correction reason"
        placeholder="Why the allocation was wrong"
        value={state.reason}
        onChangeText={(reason) => viewModel.store.setState({ reason })}
      />
      <ActionButton
        style={styles.send}
        label="Save audited correction"
        busy={working === 'correct'}
        disabled={working !== undefined || !canCorrectSalaryAllocation(state)}
        onPress={() => void viewModel.correct()}
      />
    </>
  );
}

/**
 * The label takes the free width and may shrink, so a long one leaves room for the share input and
 * the button.
 */
const NAME = { flexGrow: 1, flexShrink: 1 };
const SHARE = { width: 130 };
