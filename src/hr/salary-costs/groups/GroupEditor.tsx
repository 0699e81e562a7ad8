/*
 * Renders the form that creates or edits a cost group, with its name, start date, method, trucks
 * and employees, and a preview for one payroll month. The fields show the `entries` of the view
 * model's store and write back through `viewModel.change`, so what the user enters isn't held in
 * this component. When `opened` is null the group is new, which adds the name shortcuts and hides
 * the month save and the list of members to leave out.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { StaysInSight } from '@/ui/lists/StaysInSight';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { PageHead } from '@/ui/pages/PageHead';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { PayrollMonthField } from '../PayrollMonthField';
import { EmployeeCostGroupPicker } from '../selection/EmployeeCostGroupPicker';
import { TruckCostGroupPicker } from '../selection/TruckCostGroupPicker';
import { GROUP_METHODS } from '../selection/truckShares';
import { validateCostGroupPreview } from './costGroupDraft';
import { COST_GROUP_BUSY_KEY } from './costGroupsState';
import type { CostGroupsViewModel } from './costGroupsViewModel';
import { FixedAmounts } from './FixedAmounts';
import { GroupPreview } from './GroupPreview';
import { GROUP_PREVIEW_BUSY_KEY } from './groupCostActions';
import { useSalaryLabels } from './useSalaryLabels';

/**
 * `employees` and `trucks` are the options on offer. The chosen ones are in the store's `entries`.
 */
interface GroupEditorProps {
  readonly viewModel: CostGroupsViewModel;
  readonly token: string;
  readonly employees: readonly TypeaheadOption[];
  readonly trucks: readonly TypeaheadOption[];
  onCancel(): void;
}

const HELP =
  'Change the group name, allocation method, trucks, or employees, then press Save Changes. Cancel closes without saving. Leave employees empty to save the trucks and split, then assign people later. Saving does not create a salary payment.';
const FROM_THEN_ON =
  'Truck and employee changes start on this date. Earlier saved splits and payroll months stay unchanged.';
/**
 * Must be in capitals, because the typed name is converted to capitals before the comparison.
 * Typing `yard` selects the `YARD` chip.
 */
const USUAL_NAMES = ['YARD', 'WORKSHOP', 'OFFICE'];

export function GroupEditor({ viewModel, token, employees, trucks, onCancel }: GroupEditorProps) {
  const styles = useStyles(buildCardPageStyles);
  // `filling` is part of the key of both pickers. When it changes, React mounts them again, and
  // any state they held is dropped.
  const { entries, opened, unsaved, filling, isForPeople, preview, month, busy, message } = useStore(viewModel.store);
  const { name, method, effectiveOn, active } = entries;
  // Follows the effective date in the form, not the payroll month of the preview.
  const { salaries, salaryOn } = useSalaryLabels(token, effectiveOn);
  // The group action that is running, if there is one. Any value disables Save Changes, Cancel,
  // the preview and the month save, while only the button with the matching name shows as busy. A
  // preview has its own key, so it doesn't block saving.
  const working = busy.get(COST_GROUP_BUSY_KEY);
  // Also decides when a preview is possible. A new group must first pass
  // `validateCostGroupPreview`, while an opened group isn't checked here.
  const isNew = opened === null;
  // `isForPeople` asks for the employee picker to be brought into view, and the callback resets it
  // so that it can be asked for again. The wrapper with this ref has `collapsable={false}`,
  // because Android may otherwise remove a plain wrapper from the native tree and leave the ref
  // nothing to scroll to.
  const people = useScrollIntoView(isForPeople, () => viewModel.store.setState({ isForPeople: false }));
  return (
    <View role="group" aria-label="Group editor" style={styles.section}>
      <PageHead title={isNew ? 'Create group' : `Editing ${opened.name}`} help={HELP} />
      <View style={styles.fields}>
        <FormTextField
          label="Group name"
          value={name}
          onChangeText={(text) => viewModel.change({ name: text })}
          containerStyle={styles.field}
        />
        <View style={styles.small}>
          <DatePickField
            label="Effective date"
            value={effectiveOn}
            onChange={(day) => viewModel.change({ effectiveOn: day })}
          />
        </View>
      </View>
      <Text style={styles.hint}>{FROM_THEN_ON}</Text>
      {isNew && (
        <View style={styles.row}>
          {USUAL_NAMES.map((usual) => (
            <ChoiceChip
              key={usual}
              label={usual}
              selected={name.toUpperCase() === usual}
              onPress={() => viewModel.change({ name: usual })}
            />
          ))}
        </View>
      )}
      <CompactChoiceRow
        label="Allocation method"
        value={method}
        options={GROUP_METHODS}
        onChange={viewModel.chooseMethod}
      />
      <TruckCostGroupPicker
        key={`trucks ${filling}`}
        trucks={trucks}
        method={method}
        chosenTrucks={entries.trucks}
        onChange={(chosen) => viewModel.change({ trucks: chosen })}
      />
      <View ref={people} collapsable={false}>
        <EmployeeCostGroupPicker
          key={`employees ${filling}`}
          employees={employees}
          chosenEmployees={entries.employees}
          unsavedIds={unsaved.map(({ id }) => id)}
          onChange={(chosen) => viewModel.change({ employees: chosen })}
          salaries={salaries}
          salaryOn={salaryOn}
        />
      </View>
      {method === 'fixed' && <FixedAmounts viewModel={viewModel} />}
      <Check
        label={active ? 'Group is active' : 'Group is inactive'}
        checked={active}
        onPress={() => void viewModel.switchActive()}
      />
      <View style={[styles.row, BOTTOM]}>
        <PayrollMonthField name="Payroll month of the preview" value={month} onChange={viewModel.chooseMonth} />
        <ActionButton
          tone="plain"
          label="Preview employer-cost allocation"
          busy={busy.has(GROUP_PREVIEW_BUSY_KEY)}
          disabled={working !== undefined || (isNew && validateCostGroupPreview(entries) !== null)}
          onPress={() => void viewModel.previewEntries()}
        />
        {!isNew && (
          <ActionButton
            tone="plain"
            sendsForm
            label="Save this payroll month"
            busy={working === 'month'}
            disabled={working !== undefined}
            onPress={() => void viewModel.saveMonth()}
          />
        )}
      </View>
      {preview && <GroupPreview preview={preview} entries={entries} />}
      {!isNew && <LeftOut viewModel={viewModel} />}
      <StaysInSight>
        <View style={styles.card}>
          <Notice message={message} />
          <View style={styles.row}>
            <ActionButton
              label="Save Changes"
              busy={working === 'save'}
              disabled={working !== undefined}
              onPress={() => void viewModel.save()}
            />
            <ActionButton
              tone="plain"
              label="Cancel"
              accessibilityLabel="Cancel group edit"
              // Cancelling says that nothing was changed, which may be wrong while a save is running.
              disabled={working !== undefined}
              onPress={onCancel}
            />
          </View>
        </View>
      </StaysInSight>
    </View>
  );
}

/** Leaves members out of the group's allocation for one payroll month. */
function LeftOut({ viewModel }: { readonly viewModel: CostGroupsViewModel }) {
  // The rows come from `opened.members` and not from `entries.employees`, so picking someone in
  // the form doesn't add a row by itself. A press only updates `leftOut` in the store and sends
  // nothing.
  const { opened, leftOut } = useStore(viewModel.store);
  return (
    <View>
      <ShownInParts
        items={opened?.members ?? []}
        renderItem={({ employeeId, employeeName }) => {
          const isLeftOut = leftOut.includes(employeeId);
          // Serves both directions. With `['a', 'b']` left out, pressing `a` stores `['b']`, and
          // pressing `c` stores `['a', 'b', 'c']`. Both are new arrays, so the store sees a
          // change.
          const others = leftOut.filter((id) => id !== employeeId);
          return (
            <Check
              key={employeeId}
              label={`${isLeftOut ? 'Individual override · ' : ''}${employeeName} keeps a separate allocation and is left out of this group month.`}
              checked={isLeftOut}
              onPress={() => viewModel.store.setState({ leftOut: isLeftOut ? others : [...others, employeeId] })}
            />
          );
        }}
      />
    </View>
  );
}

interface CheckProps {
  readonly label: string;
  readonly checked: boolean;
  onPress(): void;
}

/**
 * A checkbox drawn as text. The `aria-label` has the label without the box symbol, and the state
 * is passed separately as `checked`. The row keeps no state, so it changes only when the caller
 * passes a new value.
 */
function Check({ label, checked, onPress }: CheckProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <CheckPressable checked={checked} aria-label={label} onPress={onPress} style={LINE}>
      <Text style={styles.text}>{`${checked ? '☑' : '☐'} ${label}`}</Text>
    </CheckPressable>
  );
}

/**
 * Aligns the month field and the buttons at their lower edges, even if their heights differ. `as
 * const` keeps the literal type that the style prop expects.
 */
const BOTTOM = { alignItems: 'flex-end' } as const;
/**
 * A minimum and not a fixed height, so a long label that wraps can make the row taller.
 */
const LINE = { minHeight: 44, justifyContent: 'center' } as const;
