/*
 * Shows one cargo job as a card with its lines, links and events, and offers forms to charge the
 * customer, allocate a subcontract and link a record. What is typed lives in the store of the
 * shared `CargoViewModel`, not in the components, so it outlasts the card itself. Each form writes
 * a changed copy of its part back to the store and leaves the sending to a method of the view
 * model. While `busy` holds anything, the buttons that start such a method are disabled in all
 * forms at once.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { selectableRecordTypes } from '@/records/selectableRecordTypes';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';
import { RecordPick, useRecordOptions } from '@/ui/typeahead/RecordPick';
import { type CargoChargeForm, type CargoJob, getLinkedRecordModule, type SubcontractForm } from './cargoJobs';
import type { CargoViewModel } from './cargoViewModel';

interface CargoJobDetailProps {
  readonly job: CargoJob;
  readonly viewModel: CargoViewModel;
  /**
   * Needed to read the options of the record picker. The buttons act through `viewModel` instead.
   */
  readonly token: string;
  readonly onOpenModule: OpenModule;
}

/**
 * The forms and the invoice button call the view model without naming a job, so `job` has to be
 * the one selected there, as `CargoJobsScreen` passes it.
 */
export function CargoJobDetail({ job, viewModel, token, onOpenModule }: CargoJobDetailProps) {
  const styles = useStyles(buildCardPageStyles);
  // Selects a boolean instead of the set itself, so this subscription triggers a render only when
  // the card turns busy or idle, not for each action in between.
  const isBusy = useStore(viewModel.store, ({ busy }) => busy.size > 0);
  // Each of these gets its own expense button. The visible labels are all the same, so the
  // accessibility label adds the Registration Name, or the id if that name is empty.
  const payable = job.subcontracts.filter((subcontract) => subcontract.payable);
  // Margins come first, then one line per subcontract. Warnings, unlike these lines, are keyed by
  // their text and so have to differ from each other.
  const lines = [...job.margins, ...job.subcontracts.map(({ line }) => line)];
  // Links are numbered because several can be of one kind: two trips give "1. Linked trip" and "2.
  // Linked trip". Their buttons only navigate, so they stay enabled while an action runs.
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        {job.jobNumber}
      </Text>
      <Text style={styles.text}>{`Remaining cargo ${job.remaining}`}</Text>
      {job.warnings.map((warning) => (
        <Text key={warning} style={styles.message}>
          {warning}
        </Text>
      ))}
      {lines.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two subcontracts may have the same text
        <Text key={index} style={styles.text}>
          {line}
        </Text>
      ))}
      <View style={styles.row}>
        {job.links.map(({ id, kind, recordId }, index) => (
          <ActionButton
            key={id}
            label={`${index + 1}. Linked ${kind}`}
            tone="quiet"
            onPress={() => onOpenModule(getLinkedRecordModule(kind), { focusId: recordId })}
          />
        ))}
      </View>
      {job.events.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two events may have the same text
        <Text key={index} style={styles.hint}>
          {line}
        </Text>
      ))}
      <Charge viewModel={viewModel} />
      <Subcontract viewModel={viewModel} />
      <Link viewModel={viewModel} token={token} />
      <View style={styles.row}>
        <ActionButton
          label="Create customer invoice"
          accessibilityLabel="Create unpaid customer invoice from transport and clearing lines"
          tone="plain"
          disabled={isBusy}
          onPress={() => void viewModel.createInvoice()}
        />
        {payable.map((subcontract) => (
          <ActionButton
            key={subcontract.id}
            label="Record subcontract expense"
            accessibilityLabel={`Record unpaid subcontract expense ${subcontract.registrationName || subcontract.id}`}
            tone="plain"
            disabled={isBusy}
            onPress={() => void viewModel.recordSubcontractExpense(subcontract)}
          />
        ))}
      </View>
    </View>
  );
}

interface SectionProps {
  readonly viewModel: CargoViewModel;
}

/**
 * `addCharge` gets no arguments, so the typed values must already be in the store when the button
 * is pressed. That is why each change is written at once.
 */
function Charge({ viewModel }: SectionProps) {
  const styles = useStyles(buildCardPageStyles);
  const { charge, busy } = useStore(viewModel.store);
  // The store merges only its top level. Without the spread, setting just `rate` would drop `kind`
  // and `quantity`.
  const change = (changes: Partial<CargoChargeForm>) => viewModel.store.setState({ charge: { ...charge, ...changes } });
  // Quantity and rate pass through `formatDecimalAmountTyping` on each change, so the store holds
  // formatted text rather than numbers.
  return (
    <View role="group" aria-label="Customer charge" style={styles.section}>
      <Text role="heading" style={styles.strong}>
        Customer charge
      </Text>
      <View style={styles.fields}>
        <FormTextField
          label="transport / clearing / other"
          value={charge.kind}
          onChangeText={(kind) => change({ kind })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Quantity"
          number="quantity"
          value={charge.quantity}
          onChangeText={(text) => change({ quantity: formatDecimalAmountTyping(text, -1) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Customer rate"
          number="amount"
          value={charge.rate}
          onChangeText={(text) => change({ rate: formatDecimalAmountTyping(text) })}
          containerStyle={styles.small}
        />
      </View>
      <ActionButton
        label="Add customer line"
        tone="plain"
        disabled={busy.size > 0}
        onPress={() => void viewModel.addCharge()}
      />
    </View>
  );
}

/**
 * Combines two separate steps: creating an external Registration Name, and allocating cargo to a
 * chosen one. The new name and its company are top-level fields of the store, apart from the
 * `subcontract` form.
 */
function Subcontract({ viewModel }: SectionProps) {
  const styles = useStyles(buildCardPageStyles);
  const { subcontract, registrations, suppliers, registrationName, company, busy } = useStore(viewModel.store);
  // The button for the relationship shows the current value, not the one that a press switches to.
  const isExternal = subcontract.relationship === 'external_supplier';
  // Changes only the given fields. Switching to an internal unit hides the supplier picker but
  // keeps its choice in the form, so it is there again after switching back.
  const change = (changes: Partial<SubcontractForm>) =>
    viewModel.store.setState({ subcontract: { ...subcontract, ...changes } });
  // A name made of spaces trims to an empty string and keeps the create button disabled, while the
  // company may stay empty.
  return (
    <View role="group" aria-label="Subcontract allocation" style={styles.section}>
      <Text role="heading" style={styles.strong}>
        Subcontract allocation
      </Text>
      <View style={styles.fields}>
        <FormTextField
          label="New external Registration Name"
          value={registrationName}
          onChangeText={(text) => viewModel.store.setState({ registrationName: text })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Company (optional)"
          value={company}
          onChangeText={(text) => viewModel.store.setState({ company: text })}
          containerStyle={styles.field}
        />
      </View>
      <ActionButton
        label="Create Registration Name"
        accessibilityLabel="Create external Registration Name"
        tone="plain"
        disabled={busy.size > 0 || registrationName.trim() === ''}
        onPress={() => void viewModel.createRegistrationName()}
      />
      <ChoicePick
        label="Subcontract Registration Name"
        value={subcontract.registration}
        options={registrations}
        onChange={(registration) => change({ registration })}
      />
      <ActionButton
        label={isExternal ? 'External supplier' : 'Internal unit'}
        tone="plain"
        onPress={() => change({ relationship: isExternal ? 'internal_unit' : 'external_supplier' })}
      />
      {isExternal && (
        <ChoicePick
          label="Linked supplier"
          value={subcontract.supplier}
          options={suppliers}
          onChange={(supplier) => change({ supplier })}
        />
      )}
      <View style={styles.fields}>
        <FormTextField
          label="Assigned quantity"
          number="quantity"
          value={subcontract.quantity}
          onChangeText={(text) => change({ quantity: formatDecimalAmountTyping(text, -1) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Subcontract rate"
          number="amount"
          value={subcontract.rate}
          onChangeText={(text) => change({ rate: formatDecimalAmountTyping(text) })}
          containerStyle={styles.small}
        />
      </View>
      <ActionButton
        label="Allocate subcontract"
        tone="plain"
        sendsForm
        disabled={busy.size > 0}
        onPress={() => void viewModel.allocate()}
      />
    </View>
  );
}

/**
 * The order here is the order of the choices on screen. `as const` keeps the ids as literal types,
 * which the lookup in `selectableRecordTypes` and the `kind` of a link rely on.
 */
const LINK_KINDS = (['trip', 'invoice', 'expense', 'order', 'payment', 'truck'] as const).map((id) => ({
  id,
  label: selectableRecordTypes[id].label,
}));

interface LinkProps extends SectionProps {
  readonly token: string;
}

/**
 * Being a component of its own lets `Link` key it by kind. After a switch from `trip` to
 * `invoice`, React mounts a new picker, so no inner state of the old one is carried over to
 * records of another kind.
 */
function LinkedRecord({ viewModel, token }: LinkProps) {
  const link = useStore(viewModel.store, (state) => state.link);
  const { label, path, nameOf } = selectableRecordTypes[link.kind];
  // `useRecordOptions` is called inside the JSX, but on every render, so the order of hooks stays
  // fixed.
  return (
    <RecordPick
      label={label}
      id={link.recordId}
      options={useRecordOptions(token, path, nameOf)}
      onChange={(recordId) => viewModel.store.setState({ link: { ...link, recordId } })}
    />
  );
}

/**
 * Choosing another kind replaces the whole link and empties `recordId`, because the id of a trip
 * means nothing among invoices. Keeping it could pair the new kind with a record of the old one.
 */
function Link({ viewModel, token }: LinkProps) {
  const styles = useStyles(buildCardPageStyles);
  const { link, busy } = useStore(viewModel.store);
  return (
    <View role="group" aria-label="Link existing record" style={styles.section}>
      <Text role="heading" style={styles.strong}>
        Link existing record
      </Text>
      <CompactChoiceRow
        label="Kind of record"
        value={link.kind}
        options={LINK_KINDS}
        onChange={(kind) => viewModel.store.setState({ link: { kind, recordId: '' } })}
      />
      <LinkedRecord key={link.kind} viewModel={viewModel} token={token} />
      <ActionButton
        label="Link record"
        accessibilityLabel="Link existing record"
        tone="plain"
        sendsForm
        disabled={busy.size > 0}
        onPress={() => void viewModel.linkRecord()}
      />
    </View>
  );
}
