import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ListPicker } from '@/finance/orders/form/OrderPickers';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FieldError } from '@/ui/inputs/FieldError';
import { ManySelect } from '@/ui/inputs/ManySelect';
import { buildRegistrationOptions } from '@/ui/registrations/buildRegistrationOptions';

import { expenseTruckOptions } from '../list/expenseTruckOptions';
import { CostTruckPicker } from './CostPickers';
import { monthlyExpenseFormSlice, monthlyExpenseForms } from './monthlyExpenseForm';

const SPLIT_MODES = [
  { id: 'same_each', label: 'Same on each truck' },
  { id: 'split_total', label: 'Split total' },
] as const;
const SPLIT_HELP = {
  same_each: 'Enter the TZS amount to post on every selected truck (total = amount × number of trucks).',
  split_total: 'Enter the total TZS to divide across selected trucks (remainder TZS 1 goes to the first trucks).',
};
const COMPANY_HELP = 'The total amount is split across all active trucks of this registration name.';

export function ChargedTrucks() {
  const { draft } = useRecordForm(monthlyExpenseForms, NEW_RECORD_ID);
  switch (draft.target) {
    case 'truck':
      return (
        <CostTruckPicker
          forms={monthlyExpenseForms}
          rowId={NEW_RECORD_ID}
          label="Truck *"
          placeholder="Search registration…"
        />
      );
    case 'multiple_trucks':
      return <ManyTrucks />;
    case 'registration_name':
      return <Company />;
    case 'installment':
      return null;
  }
}

function ManyTrucks() {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { draft, errors, form } = useRecordForm(monthlyExpenseForms, NEW_RECORD_ID);
  const { truckSearch } = useListState((open) => open.read(monthlyExpenseFormSlice));
  const { rows, status, error } = useListState((open) => readReferenceList(open, 'trucks'));
  const wanted = truckSearch.trim().toLowerCase();
  const options = expenseTruckOptions(rows);
  const nothing =
    status === 'loading'
      ? 'Loading trucks…'
      : (error ?? 'No trucks loaded yet. Wait a moment or close and reopen the form.');
  const toggle = (id: string, label: string) => {
    const others = draft.trucks.filter((truck) => truck.id !== id);
    const trucks = others.length < draft.trucks.length ? others : [...others, { id, label }];
    // Include `truck_id` to clear its error too.
    form.updateDraft({ trucks, truck_id: draft.truck_id });
  };
  return (
    <>
      <Text style={styles.hint}>
        Select one or more trucks, then choose whether the amount is split or posted in full on each truck.
      </Text>
      <CompactChoiceRow
        label="Amount"
        value={draft.splitMode}
        options={SPLIT_MODES}
        onChange={(splitMode) => form.updateDraft({ splitMode })}
      />
      <Text style={styles.hint}>{SPLIT_HELP[draft.splitMode]}</Text>
      <ManySelect
        label="Trucks *"
        placeholder="Search trucks…"
        query={truckSearch}
        onQueryChange={(text) => list.write(monthlyExpenseFormSlice, { truckSearch: text })}
        options={wanted ? options.filter(({ label }) => label.toLowerCase().includes(wanted)) : options}
        selected={draft.trucks}
        onToggle={({ id, label }) => toggle(String(id), label)}
        hint="Tap a truck below to add or remove from selection."
        emptyText={options.length > 0 ? 'No trucks match your search.' : nothing}
      />
      <FieldError message={errors.truck_id} />
    </>
  );
}

function Company() {
  const styles = useStyles(buildPaymentStyles);
  const { draft, errors, form } = useRecordForm(monthlyExpenseForms, NEW_RECORD_ID);
  return (
    <>
      <Text style={styles.hint}>{COMPANY_HELP}</Text>
      <ListPicker
        from="registrationNames"
        options={buildRegistrationOptions}
        label="Registration name *"
        placeholder="Search…"
        value={{ id: draft.registration_name_id, label: draft.registration_name_query }}
        onChange={({ id, label }) => form.updateDraft({ registration_name_id: id, registration_name_query: label })}
        error={errors.registration_name_id}
      />
    </>
  );
}
