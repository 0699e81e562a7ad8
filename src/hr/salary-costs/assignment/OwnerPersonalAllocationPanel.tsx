/*
 * Lets the user route one cost component of an employee's pay to a truck owner. The typed entries
 * live in the view model's store; the fields write to it through change, and each render builds
 * the pending allocation anew from those entries. That pending value is both reported to the
 * parent and sent by the panel's own save button. It is null while something is missing or
 * invalid, and save then stops with a message and sends nothing.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { mapLoaded, ready } from '@/core/actions/loaded';
import { joinFilled } from '@/core/json/recordFields';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { countWithNoun } from '@/core/text/countWithNoun';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { OwnerPersonalAllocationPanelProps } from '@/hr/shell/hrPanelProps';
import type { OwnerPersonalLine } from '@/records/employees/workspaceRow';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';

import { buildPendingOwnerAllocation } from './ownerAllocation';
import { createOwnerAllocationViewModel } from './ownerAllocationViewModel';
import { useReportPendingChanges } from './useReportPendingChanges';

const TITLE = 'Truck Owner Personal Expense';
const HELP =
  'Route one cost component to a truck owner. The employee, salary, deductions, and payment history stay in Payroll. This save does not record a payment or change a bank or supplier balance. Other components keep their own destinations.';
/**
 * The ids are the two values that entries.mode can take, and as const keeps them as literal types,
 * so a picked id can go straight to change. The mode decides which of the two last fields is
 * shown, and whether amount or sharePercent is filled in the pending allocation.
 */
const MODES = [
  { id: 'amount', label: 'Amount' },
  { id: 'share', label: 'Share of this component' },
] as const;
/**
 * Written to the truck entry when another owner is picked, so that a truck of the former owner
 * can't be saved with the new one. An empty truck id is allowed and is sent as null, while an
 * empty owner id makes the allocation invalid.
 */
const NO_CHOICE = { id: '', label: '' };

/** Charges part of an employee's pay to a truck owner. The key gives each employee a new editor. */
export function OwnerPersonalAllocationPanel(props: OwnerPersonalAllocationPanelProps) {
  // Without a new mount, useState below would keep the view model that was made for the former
  // employee's id.
  return <OwnerEditor key={props.employeeId ?? ''} {...props} />;
}

function OwnerEditor(props: OwnerPersonalAllocationPanelProps) {
  const { token, employeeId = '', defaultSalary, onPending, onMessage, onSaved } = props;
  const styles = useStyles(buildCardPageStyles);
  // One view model lasts as long as this mount, so the entries survive re-renders. It keeps the
  // token, employee id and onMessage that it was created with.
  const [viewModel] = useState(() => createOwnerAllocationViewModel(token, employeeId, onMessage));
  useAutoReload(viewModel);
  // Runs again when defaultSalary changes, so a salary that arrives after the first render still
  // reaches the view model.
  useEffect(() => viewModel.proposeSalary(defaultSalary), [viewModel, defaultSalary]);
  const { owners, stored, entries, busy } = useStore(viewModel.store);
  // With an owner chosen, mode 'amount', both amounts blank and a default salary of 800000, the
  // component amount and the allocated amount both become 800000.
  const pending = buildPendingOwnerAllocation(entries, defaultSalary);
  // With isInForm the save button below is left out, so this report is how the allocation leaves
  // the panel.
  useReportPendingChanges(pending, onPending);

  const save = async () => {
    if (!pending) {
      return onMessage('Choose the truck owner. The saved salary is used when the amount is left blank.');
    }
    // On failure the allocation stays reported as pending and onSaved is not called, so the user
    // can press again.
    if (!(await viewModel.save(pending))) return;
    // Withdraws the allocation that was just saved, before the parent hears of the save. The
    // entries themselves are not cleared here.
    onPending(null);
    onSaved?.();
  };
  const { label, componentAmount, owner, truck, effectiveOn, mode, amount, share } = entries;
  // The entry holds only an id and a label, so the owner's trucks have to come from the loaded
  // list. While no owner matches, this is undefined and the truck picker is not drawn.
  const own = owners.value?.find(({ id }) => id === owner.id);
  return (
    <View role="group" aria-label={TITLE} style={styles.section}>
      <PageHead title={TITLE} help={HELP} />
      {stored.value && stored.value.length > 0 && (
        <Text style={styles.text}>{`Currently saved: ${stored.value.map(lineText).join('; ')}.`}</Text>
      )}
      <View style={styles.fields}>
        <FormTextField
          label="Cost component name"
          value={label}
          onChangeText={(text) => viewModel.change({ label: text })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Component amount (TZS)"
          number="whole"
          value={componentAmount}
          onChangeText={(text) => viewModel.change({ componentAmount: formatWholeAmountTyping(text) })}
          containerStyle={styles.field}
        />
      </View>
      <ReadFailure message={owners.message} onRetry={viewModel.load} />
      <ChoicePick
        label="Truck owner"
        value={owner}
        options={mapLoaded(owners, (all) =>
          all.map(({ id, name, trucks }) => ({ id, label: name, subtitle: countWithNoun(trucks.length, 'truck') })),
        )}
        onChange={(next) => viewModel.change({ owner: next, truck: NO_CHOICE })}
      />
      {own && (
        <ChoicePick
          label="Truck (optional)"
          value={truck}
          options={ready(own.trucks)}
          onChange={(next) => viewModel.change({ truck: next })}
        />
      )}
      <DatePickField
        label="Effective date"
        allowEmpty
        value={effectiveOn}
        onChange={(day) => viewModel.change({ effectiveOn: day })}
      />
      <CompactChoiceRow
        label="How much the owner bears"
        value={mode}
        options={MODES}
        onChange={(next) => viewModel.change({ mode: next })}
      />
      {mode === 'amount' ? (
        <FormTextField
          label="Allocated amount (TZS)"
          number="whole"
          value={amount}
          onChangeText={(text) => viewModel.change({ amount: formatWholeAmountTyping(text) })}
        />
      ) : (
        <FormTextField
          label="Share percent of this component"
          number="quantity"
          value={share}
          onChangeText={(text) => viewModel.change({ share: text })}
        />
      )}
      {!props.isInForm && (
        <ActionButton
          style={styles.send}
          label="Save truck owner personal expense"
          busy={busy.size > 0}
          onPress={() => void save()}
        />
      )}
    </View>
  );
}

/**
 * Only a null amount is left unformatted, so an amount of 0 still shows as money.
 */
function lineText({ ownerName, plate, amount }: OwnerPersonalLine): string {
  return joinFilled([ownerName, plate, amount !== null && formatMoneyWhole(amount)], ' · ');
}
