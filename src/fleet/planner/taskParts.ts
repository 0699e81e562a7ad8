import { type FormPart, textPart } from '@/core/view-models/mergeFormWithLatest';

import type { PlannerTaskDraft, TaskEditorOptions } from './taskDraft';
import { reminderLabel, typeLabel } from './taskTables';

const PARTS: readonly FormPart<PlannerTaskDraft>[] = [
  textPart('Title', 'title'),
  textPart('Notes', 'notes'),
  { label: 'Task type', fields: ['taskType'], formatText: ({ taskType }) => typeLabel(taskType) },
  textPart('Due date', 'dueDate'),
  textPart('Time', 'dueTime'),
  textPart('End time', 'endTime'),
  textPart('Location', 'location'),
  textPart('Person', 'personLabel'),
  {
    label: 'Amount',
    fields: ['amount', 'currency'],
    formatText: ({ amount, currency }) => amount.trim() && `${currency} ${amount.trim()}`,
  },
  textPart('Related document', 'relatedLabel'),
  { label: 'Reminder', fields: ['reminder'], formatText: ({ reminder }) => reminderLabel(reminder) },
  textPart('Priority', 'priority'),
  textPart('Visibility', 'visibility'),
  textPart('Repeat', 'recurrence'),
];

/** The parts of a task that two users can change at the same time. */
export function buildTaskParts({
  assignees,
  trucks,
}: Pick<TaskEditorOptions, 'assignees' | 'trucks'>): readonly FormPart<PlannerTaskDraft>[] {
  return [
    ...PARTS,
    {
      label: 'Assigned to',
      fields: ['assignedToId'],
      formatText: ({ assignedToId }) => assignees.find(({ id }) => id === assignedToId)?.name ?? 'another user',
      value: ({ assignedToId }) => assignedToId,
    },
    {
      label: 'Truck',
      fields: ['truckId'],
      formatText: ({ truckId }) => truckId && (trucks.find(({ id }) => id === truckId)?.label ?? 'another truck'),
      value: ({ truckId }) => truckId,
    },
  ];
}
