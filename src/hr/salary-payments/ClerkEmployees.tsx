import { useState } from 'react';
import { Text, View } from 'react-native';

import { type Loaded, mapLoaded } from '@/core/actions/loaded';
import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import type { PayrollMonthSummary } from '@/hr/shell/payrollMonthSummary';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { ManySelect } from '@/ui/inputs/ManySelect';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';
import { matchesTypeaheadQuery } from '@/ui/typeahead/matching';

import type { ClerkPerson } from './clerkForm';
import type { ClerkView } from './clerkView';
import { PeopleNotice } from './PeopleNotice';

interface ClerkEmployeesProps {
  readonly view: ClerkView;
  readonly summary: Loaded<PayrollMonthSummary>;
  readonly employeeId: string;
  onEmployeeId(id: string): void;
}

const SELECTIONS = [
  { id: 'one', label: 'One employee' },
  { id: 'selected', label: 'Selected employees' },
  { id: 'all', label: 'All with a balance' },
] as const;

/** Lets the clerk choose the employees whose salaries are recorded. */
export function ClerkEmployees({ view: { viewModel, state }, summary, employeeId, onEmployeeId }: ClerkEmployeesProps) {
  const styles = useStyles(buildCardPageStyles);
  const { selection, ticked, unticked, installment } = state.form;
  const [query, setQuery] = useState('');
  const [typed, setTyped] = useState<string | null>(null);
  const people = summary.value?.installments.find(({ label }) => label === installment)?.employees ?? [];
  const options = people.map(personOption);
  const byId = new Map(options.map((option) => [option.id, option]));
  return (
    <View style={styles.section}>
      <CompactChoiceRow
        label="Employees"
        value={selection}
        options={SELECTIONS}
        onChange={(next) => viewModel.change({ selection: next })}
      />
      {selection === 'one' && (
        <ChoicePick
          label="Employee"
          value={typed === null ? (byId.get(employeeId) ?? { id: '', label: '' }) : { id: '', label: typed }}
          options={mapLoaded(summary, () => options)}
          onChange={({ id, label }) => {
            setTyped(id ? null : label);
            onEmployeeId(id);
          }}
        />
      )}
      {selection === 'selected' && (
        <PeopleNotice words="Deselected, because they aren't on this installment" people={unticked} />
      )}
      {selection === 'selected' && (
        <ManySelect
          label="Search employees"
          placeholder="Type a name, phone or account"
          query={query}
          onQueryChange={setQuery}
          options={people
            .filter(({ employeeName, recipientDetail }) => matchesTypeaheadQuery(query, employeeName, recipientDetail))
            .map(personOption)}
          selected={ticked.flatMap(({ id }) => byId.get(id) ?? [])}
          onToggle={({ id, label: name }) => {
            const others = ticked.filter((each) => each.id !== id);
            viewModel.change({
              ticked: others.length < ticked.length ? others : [...ticked, { id: String(id), name }],
            });
          }}
          hint="All employees on this installment."
          emptyText="Nobody on this installment matches this name, phone or account."
        />
      )}
      {selection === 'all' && (
        <Text style={styles.hint}>
          Fully paid employees are left out. Each outstanding employee can still take a partial amount.
        </Text>
      )}
    </View>
  );
}

/** Employees can share a name, so each option also shows the phone number or account. */
function personOption({ employeeId: id, employeeName: label, recipientDetail, remaining }: ClerkPerson) {
  const standing = remaining > 0 ? `${formatPayrollAmount(remaining)} outstanding` : 'Paid';
  return { id, label, subtitle: joinFilled([recipientDetail, standing], ' · ') };
}
