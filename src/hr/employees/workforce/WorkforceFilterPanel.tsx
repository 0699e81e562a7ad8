/*
 * Lets the user narrow the employee list with chips and a text field. Each choice goes through
 * `change`, which updates the shared filters and sends the list back to its first page. The
 * allocation chips are the special case: one row of chips stands for the two stored fields
 * `allocation` and `place`, and `chooseAllocation` translates between them. The owner filter only
 * goes with personal expenses and is cleared with any other allocation choice.
 */
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { DEFAULT_WORKFORCE_FILTERS, type WorkforceFilters } from './workforceFilter';
import type { WorkforceViewStore } from './workforceView';

/**
 * `as const` keeps the values as literal types, which `Choice` then passes on to `onChoose`.
 */
const INSTALLMENT_FILTERS = [
  { value: 'all', label: 'All' },
  { value: 'fifteenth', label: INSTALLMENT_NAMES['15th'].name },
  { value: 'month_end', label: INSTALLMENT_NAMES['Month end'].name },
] as const;
/**
 * Apart from "all", the method is both the stored value and the visible label, so rewording a
 * label here also changes what is filtered for.
 */
const METHODS = ['all', 'Mobile Money', 'Cash', 'Bank', 'Needs confirmation'].map((method) => ({
  value: method,
  label: method === 'all' ? 'All' : method,
}));
/** These allocation choices are stored in the `place` filter. */
const PLACES: readonly string[] = ['unallocated', 'office', 'personal'];
/**
 * These values belong to two different filters: "direct" and "group" are stored in `allocation`,
 * the three in `PLACES` in `place`, and "all" resets both.
 */
const ALLOCATIONS = [
  { value: 'all', label: 'All' },
  { value: 'unallocated', label: 'Unallocated' },
  { value: 'office', label: 'Company/office' },
  { value: 'direct', label: 'Direct truck' },
  { value: 'group', label: 'Group' },
  { value: 'personal', label: 'Personal Expenses' },
] as const;
const IDENTITIES = [
  { value: 'all', label: 'All' },
  { value: 'linked', label: 'Linked to workbook' },
  { value: 'review', label: 'Identity hold' },
] as const;
const STATUSES = [
  { value: 'active', label: 'Active' },
  { value: 'archived', label: 'Archived' },
  { value: 'all', label: 'All statuses' },
] as const;

export function WorkforceFilterPanel({ view }: { readonly view: WorkforceViewStore }) {
  const styles = useStyles(buildCardPageStyles);
  const { workforce } = useEmployeePanel();
  const filters = useWorkforceState((state) => state.filters);
  // Fields that `next` doesn't name keep their current value. The page goes back to 0 because a
  // narrower list may no longer have the page the user was on.
  const change = (next: Partial<WorkforceFilters>) => {
    workforce.filter({ ...filters, ...next });
    view.setState({ page: 0 });
  };
  // `place` also holds the text typed for one truck or group. With "office" the matching chip is
  // marked and the text field stays empty; with "Group 7" the text is shown and the chip comes
  // from `allocation`.
  const isPlace = PLACES.includes(filters.place);
  const allocation = isPlace ? filters.place : filters.allocation;

  // Each choice sets all three fields, so nothing is left over from the one before. Going from
  // "office" to "group" gives `allocation` "group" and an empty `place`; "all" takes the same
  // branch and empties everything.
  function chooseAllocation(choice: string) {
    const { owner } = filters;
    if (PLACES.includes(choice)) {
      // Pressing "personal" again keeps the chosen owner. For the other places the owner is
      // dropped, because its chips are no longer shown and the user couldn't see that it still
      // applied.
      change({ allocation: 'all', place: choice, owner: choice === 'personal' ? owner : '' });
    } else {
      change({ allocation: choice === 'direct' || choice === 'group' ? choice : 'all', place: '', owner: '' });
    }
  }

  return (
    <View style={styles.card}>
      <Choice
        label="Installment"
        choices={INSTALLMENT_FILTERS}
        chosen={filters.installment}
        onChoose={(installment) => change({ installment })}
      />
      <Choice
        label="Payment method"
        choices={METHODS}
        chosen={filters.method}
        onChoose={(method) => change({ method })}
      />
      <Choice<string> label="Allocation" choices={ALLOCATIONS} chosen={allocation} onChoose={chooseAllocation} />
      {filters.place === 'personal' ? (
        <OwnerChoice owner={filters.owner} onChoose={(owner) => change({ owner })} />
      ) : (
        <FormTextField
          accessibilityLabel="One truck or group"
          placeholder="One truck or group"
          value={isPlace ? '' : filters.place}
          onChangeText={(place) => change({ place, allocation: DEFAULT_WORKFORCE_FILTERS.allocation, owner: '' })}
          containerStyle={own.typed}
        />
      )}
      <Choice
        label="Identity"
        choices={IDENTITIES}
        chosen={filters.identity}
        onChoose={(identity) => change({ identity })}
      />
      <Choice
        label="Status"
        choices={STATUSES}
        chosen={filters.employment}
        onChoose={(employment) => change({ employment })}
      />
    </View>
  );
}

interface OwnerChoiceProps {
  readonly owner: string;
  onChoose(owner: string): void;
}

function OwnerChoice({ owner, onChoose }: OwnerChoiceProps) {
  const rows = useWorkforceState((state) => state.workspace.value?.rows ?? NOBODY);
  // Names are trimmed before the set removes duplicates, so "Owner A " and "Owner A" become one
  // chip. Blank names are dropped below, since an empty value already means all owners.
  const names = new Set(rows.flatMap((row) => row.ownerPersonal.map(({ ownerName }) => ownerName.trim())));
  const owners = [...names].filter(Boolean).sort();
  const choices = [{ value: '', label: 'All owners' }, ...owners.map((name) => ({ value: name, label: name }))];
  return <Choice label="Owner" choices={choices} chosen={owner} onChoose={onChoose} />;
}

/**
 * One shared array, so the selector returns the same reference while nothing is loaded. A new `[]`
 * on each call would look like a changed value.
 */
const NOBODY: readonly never[] = [];

/**
 * `Value` ties the choices, the chosen value and the callback together, so a chip can't report a
 * value that its filter doesn't accept.
 */
interface ChoiceProps<Value extends string> {
  readonly label: string;
  readonly choices: readonly { readonly value: Value; readonly label: string }[];
  readonly chosen: Value;
  onChoose(value: Value): void;
}

function Choice<Value extends string>(props: ChoiceProps<Value>) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={own.line}>
      <Text style={[styles.hint, own.label]}>{props.label}</Text>
      <View style={own.chips}>
        <FilterChips wraps {...props} />
      </View>
    </View>
  );
}

/**
 * The fixed label width makes the chips of all filters start at the same place.
 */
const own = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
  label: { width: 110 },
  chips: { flexShrink: 1, marginLeft: -PREMIUM_SPACE.md },
  typed: { maxWidth: 360 },
});
