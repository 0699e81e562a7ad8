/*
 * Draws the planner's task form from a draft that the parent owns. Each edit builds a complete new
 * draft and hands it to onChange, and the fields show it once the parent passes it back in. The
 * task type decides which extra fields appear between the time and the reminder.
 */
import { Text, View } from 'react-native';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';

import { AssigneeField } from './AssigneeField';
import { ChoiceField } from './ChoiceList';
import { DateField, TimeField } from './PickerField';
import type { PlannerAssignee, PlannerTruckChoice } from './plannerTask';
import type { PlannerTaskDraft } from './taskDraft';
import { PRIORITIES, REMINDERS, REPEATS, reminderLabel, TASK_TYPES, typeLabel } from './taskTables';

export interface PlannerTaskFormProps {
  readonly draft: PlannerTaskDraft;
  readonly assignees: readonly PlannerAssignee[];
  /**
   * Used only by the assignee field, to which it is passed on together with the list of assignees.
   */
  readonly canAssignOthers: boolean;
  readonly truckChoices: readonly PlannerTruckChoice[];
  /**
   * Receives the whole draft and not just the changed field, so the parent can store it as it is.
   */
  onChange(draft: PlannerTaskDraft): void;
}

const CURRENCIES = ['TZS', 'USD'].map((id) => ({ id, label: id }));
/**
 * The const assertion keeps the ids as the literal types 'private' and 'company'. Without it they
 * would widen to plain strings.
 */
const VISIBILITIES = [
  { id: 'private', label: 'Private' },
  { id: 'company', label: 'Company' },
] as const;

/** The fields depend on the task's type. The parent component stores and checks the values. */
export function PlannerTaskForm({ draft, assignees, canAssignOthers, truckChoices, onChange }: PlannerTaskFormProps) {
  const field = useStyles(buildFieldStyles);
  // Copies the draft of the current render and lays the changes over it. Two calls in one event
  // would both start from that same draft, and the second would undo the first. Fields that change
  // together therefore belong in one call, for example change({ dueDate, dueTime }).
  const change = (changes: Partial<PlannerTaskDraft>) => onChange({ ...draft, ...changes });
  // Changing the type sets only taskType. Values of fields that disappear stay in the draft, so a
  // location typed for an appointment is still there if the user switches to another type and
  // back.
  const isAppointment = draft.taskType === 'appointment';
  // Appointments and payment reminders both write to personLabel. A name entered as the person of
  // an appointment shows up as the payee after a switch to a payment reminder.
  const isPayment = draft.taskType === 'payment_reminder';
  // The truck row is left out if there are no trucks to choose from. The amount is formatted on
  // each keystroke before it reaches the draft, so the draft holds the formatted text. The hint
  // about the due date depends only on dueDate: a time alone doesn't remove it. A recurrence that
  // isn't in REPEATS is shown by its raw id, so an unknown value stays visible. AssigneeField gets
  // the original onChange and has to pass a complete draft itself.
  return (
    <View style={{ gap: 14 }}>
      {truckChoices.length > 0 && (
        <CompactChoiceRow
          label="TRUCK"
          value={draft.truckId}
          options={truckChoices}
          onChange={(truckId) => change({ truckId })}
        />
      )}
      <FormTextField
        label="TASK TITLE"
        placeholder="Task title"
        value={draft.title}
        onChangeText={(title) => change({ title })}
      />
      <FormTextField
        label="NOTES"
        placeholder="Notes"
        multiline
        value={draft.notes}
        onChangeText={(notes) => change({ notes })}
        inputStyle={{ minHeight: 72, textAlignVertical: 'top' }}
      />
      <ChoiceField
        label="TASK TYPE"
        shown={typeLabel(draft.taskType)}
        options={TASK_TYPES}
        selected={draft.taskType}
        onSelect={(taskType) => change({ taskType })}
      />
      <DateField label="DUE DATE" value={draft.dueDate} onChange={(dueDate) => change({ dueDate })} />
      <TimeField
        label={isAppointment ? 'START TIME' : 'DUE TIME'}
        value={draft.dueTime}
        onChange={(dueTime) => change({ dueTime })}
      />
      {isAppointment && (
        <>
          <TimeField label="END TIME" value={draft.endTime} onChange={(endTime) => change({ endTime })} />
          <FormTextField
            label="LOCATION"
            placeholder="Location"
            value={draft.location}
            onChangeText={(location) => change({ location })}
          />
          <FormTextField
            label="PERSON / COMPANY"
            placeholder="Person or company"
            value={draft.personLabel}
            onChangeText={(personLabel) => change({ personLabel })}
          />
        </>
      )}
      {isPayment && (
        <>
          <FormTextField
            label="SUPPLIER / PAYEE"
            placeholder="Supplier or payee"
            value={draft.personLabel}
            onChangeText={(personLabel) => change({ personLabel })}
          />
          <FormTextField
            label="AMOUNT"
            placeholder="Amount"
            number="amount"
            value={draft.amount}
            onChangeText={(amount) => change({ amount: formatDecimalAmountTyping(amount) })}
          />
          <CompactChoiceRow
            label="CURRENCY"
            value={draft.currency}
            options={CURRENCIES}
            onChange={(currency) => change({ currency })}
          />
          <FormTextField
            label="RELATED DOCUMENT / INVOICE"
            placeholder="Optional reference"
            value={draft.relatedLabel}
            onChangeText={(relatedLabel) => change({ relatedLabel })}
          />
          <Text style={field.hint}>This reminder does not post a payment, expense, or balance.</Text>
        </>
      )}
      <View style={field.field}>
        <ChoiceField
          label="REMIND ME"
          shown={reminderLabel(draft.reminder)}
          options={REMINDERS}
          selected={draft.reminder}
          onSelect={(reminder) => change({ reminder })}
        />
        {!draft.dueDate && <Text style={field.hint}>Choose a due date to get a reminder.</Text>}
      </View>
      <CompactChoiceRow
        label="PRIORITY"
        value={draft.priority}
        options={PRIORITIES}
        onChange={(priority) => change({ priority })}
      />
      <CompactChoiceRow
        label="VISIBILITY"
        value={draft.visibility}
        options={VISIBILITIES}
        onChange={(visibility) => change({ visibility })}
      />
      <ChoiceField
        label="REPEAT"
        shown={REPEATS.find(({ id }) => id === draft.recurrence)?.label ?? draft.recurrence}
        options={REPEATS}
        selected={draft.recurrence}
        onSelect={(recurrence) => change({ recurrence })}
      />
      <AssigneeField draft={draft} assignees={assignees} canAssignOthers={canAssignOthers} onChange={onChange} />
    </View>
  );
}
