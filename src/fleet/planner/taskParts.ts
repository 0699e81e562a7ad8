import { type FormPart, textPart } from '@/core/view-models/mergeFormWithLatest';

import type { PlannerTaskDraft } from './taskDraft';
import { reminderLabel, typeLabel } from './taskTables';

/** The parts of a task that two users can change at the same time. */
export const TASK_PARTS: readonly FormPart<PlannerTaskDraft>[] = [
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
  {
    label: 'Assigned to',
    fields: ['assignedToId'],
    formatText: () => 'another user',
    value: ({ assignedToId }) => assignedToId,
  },
  textPart('Repeat', 'recurrence'),
  { label: 'Truck', fields: ['truckId'], formatText: () => 'another truck', value: ({ truckId }) => truckId },
];
