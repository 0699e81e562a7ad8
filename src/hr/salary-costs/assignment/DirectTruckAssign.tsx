/*
 * Lets the user assign an employee to one truck, with a role and dates, either on its own or as
 * part of a larger form. The view model holds the input and the loaded trucks and assignments.
 * Each change goes to the store and is also reported through `onPending`, so the surrounding
 * screen knows of an assignment that isn't saved yet. Inside a form the save button is left out.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { DirectTruckAssignProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';

import { createDirectAssignmentViewModel, type DirectAssignmentState } from './directAssignmentViewModel';

const HELP =
  'Assign this employee to one truck. That cost is not also put through a Truck Cost Group on the same dates. Saving this assignment does not create an expense or a salary payment. Leave the end date open to keep the assignment in effect. An end date covers only through that day.';
const ROLES = [
  { id: 'Driver', label: 'Driver' },
  { id: 'Helper', label: 'Helper' },
] as const;

/** Allocates an employee's salary cost to one truck. The key gives each employee a new editor. */
export function DirectTruckAssign(props: DirectTruckAssignProps) {
  return <AssignEditor key={props.employeeId ?? ''} {...props} />;
}

function AssignEditor(props: DirectTruckAssignProps) {
  const { token, employeeId = '', jobTitle = '', onPending, onMessage, onSaved } = props;
  const styles = useStyles(buildCardPageStyles);
  // Created once for each mounted editor, so a later change of these props doesn't reach it.
  // Another employee gets a new view model through the key in `DirectTruckAssign`.
  const [viewModel] = useState(() => createDirectAssignmentViewModel(token, employeeId, jobTitle, onMessage));
  useAutoReload(viewModel);
  const state = useStore(viewModel.store);
  const { trucks, assignments, truck, role, effectiveFrom, effectiveTo, busy } = state;

  // `state` is the snapshot of this render and doesn't contain `part` yet, so both are merged for
  // the report. Without that, the parent would be one change behind.
  const change = (part: Partial<DirectAssignmentState>) => {
    viewModel.store.setState(part);
    onPending(pendingOf({ ...state, ...part }));
  };
  const save = async () => {
    // Null until a truck is chosen, and then there is nothing to save.
    const pending = pendingOf(state);
    if (!pending) return;
    // Reported again before the request and cleared only after success. If saving fails, the
    // parent still holds the unsaved assignment and `onSaved` isn't called.
    onPending(pending);
    if (!(await viewModel.save(pending))) return;
    onPending(null);
    onSaved?.();
  };
  // While the assignments are loading there is no value, so no group warning is shown.
  const groups = assignments.value?.groups ?? [];
  return (
    <View role="group" aria-label="Direct Truck Assignment" style={styles.section}>
      <PageHead title="Direct Truck Assignment" help={HELP} />
      <ReadFailure message={assignments.message} onRetry={viewModel.load} />
      {assignments.value?.directs.map(({ id, registration, effectiveFrom: from, effectiveTo: to }) => (
        <Text key={id} style={styles.text}>
          {`${registration || 'Truck'} · ${from} ${to ? `to ${to}` : 'onward'}`}
        </Text>
      ))}
      {groups.length > 0 && (
        <Text style={styles.message}>
          {`This employee is in ${groups.join(', ')}. End that membership before a direct assignment on the same dates.`}
        </Text>
      )}
      <ReadFailure message={trucks.message} onRetry={viewModel.load} />
      <ChoicePick label="Truck" value={truck} options={trucks} onChange={(next) => change({ truck: next })} />
      <CompactChoiceRow label="Role" value={role} options={ROLES} onChange={(next) => change({ role: next })} />
      <View style={styles.fields}>
        <View style={styles.field}>
          <DatePickField
            label="Effective from"
            value={effectiveFrom}
            onChange={(day) => change({ effectiveFrom: day })}
          />
        </View>
        <View style={styles.field}>
          <DatePickField
            label="Effective to"
            allowEmpty
            emptyLabel="Open — no end date"
            value={effectiveTo}
            onChange={(day) => change({ effectiveTo: day })}
          />
        </View>
      </View>
      {truck.id !== '' && <Text style={styles.hint}>{viewModel.summary()}</Text>}
      {!props.isInForm && (
        <ActionButton
          style={styles.send}
          label="Save truck assignment"
          busy={busy.size > 0}
          disabled={!truck.id}
          onPress={() => void save()}
        />
      )}
    </View>
  );
}

function pendingOf({ truck, role, effectiveFrom, effectiveTo }: DirectAssignmentState) {
  // The truck alone decides whether something is pending. A changed role or date without a truck
  // reports null.
  if (!truck.id) return null;
  // A blank end date becomes null, which leaves the assignment open. The label is passed along
  // with the id, so the receiver can name the truck without looking it up.
  return { truckId: truck.id, truckLabel: truck.label, role, effectiveFrom, effectiveTo: effectiveTo.trim() || null };
}
