import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';

/** A task or reminder from the server. Missing values are empty texts. */
export interface PlannerTask {
  readonly id: string;
  readonly title: string;
  /** The last line may name a related document, see `splitRelated`. */
  readonly notes: string;
  readonly taskType: string;
  readonly status: string;
  /** YYYY-MM-DD */
  readonly dueDate: string;
  /** HH:MM. For an appointment, this is its start. */
  readonly dueTime: string;
  readonly endTime: string;
  readonly location: string;
  /** Who the appointment is with, or who should be paid. */
  readonly personLabel: string;
  /** For display only. A reminder never moves money. */
  readonly amount: number | null;
  readonly currency: string;
  /** Ids separated by commas, such as "1h,1d". */
  readonly reminderOffsets: string;
  readonly priority: string;
  readonly visibility: 'private' | 'company';
  readonly recurrence: string;
  readonly assignedTo: string;
  readonly assignedToName: string;
  readonly createdBy: string;
  readonly createdByName: string;
  readonly relatedTruckId: string;
}

export interface PlannerAssignee {
  readonly id: string;
  readonly name: string;
  readonly roleName: string;
}

export interface PlannerTruckChoice {
  readonly id: string;
  readonly label: string;
  readonly ownerId: string;
}

export function readPlannerTask(row: JsonRecord): PlannerTask {
  const text = (name: keyof PlannerTask) => fieldText(row[name]);
  return {
    id: text('id'),
    title: text('title'),
    notes: text('notes'),
    taskType: text('taskType'),
    status: text('status'),
    dueDate: text('dueDate').slice(0, 10),
    dueTime: text('dueTime').slice(0, 5),
    endTime: text('endTime').slice(0, 5),
    location: text('location'),
    personLabel: text('personLabel'),
    amount: amountOrNull(row.amount),
    currency: text('currency') || 'TZS',
    reminderOffsets: text('reminderOffsets'),
    priority: text('priority') || 'normal',
    visibility: row.visibility === 'company' ? 'company' : 'private',
    recurrence: text('recurrence') || 'none',
    assignedTo: text('assignedTo'),
    assignedToName: text('assignedToName'),
    createdBy: text('createdBy'),
    createdByName: text('createdByName'),
    relatedTruckId: text('relatedTruckId'),
  };
}

export function readPlannerAssignee(row: JsonRecord): PlannerAssignee {
  return { id: fieldText(row.id), name: fieldText(row.name), roleName: fieldText(row.roleName) };
}

export function readPlannerTruckChoice(row: unknown): PlannerTruckChoice {
  const truck = isJsonRecord(row) ? row : {};
  return {
    id: fieldText(truck.id),
    label: fieldText(truck.registration_number) || fieldText(truck.registration_name) || 'Truck',
    ownerId: fieldText(truck.owner_id),
  };
}

export function validateTaskTitle(title: string): string | null {
  return title.trim() ? null : 'Please enter a task title.';
}

/** A server without the planner's tables answers with a message about migrations, which users wouldn't understand. */
export function plannerSaveError(message: string): string {
  const sentence = message.trim();
  if (/migration|schema is not installed|tasks and document inbox/i.test(sentence)) {
    return 'Tasks & Reminders setup is not complete yet.';
  }
  return sentence || 'The task could not be saved.';
}

/** The notes as the server saves them, with the related document in the last line. */
export function notesWithRelated(notes: string, relatedLabel: string): string {
  const related = relatedLabel.trim();
  return [notes.trim(), related && `Related: ${related}`].filter(Boolean).join('\n');
}

export function splitRelated(notes: string): { readonly notes: string; readonly relatedLabel: string } {
  const found = /\n?Related:\s*([^\n]+)$/.exec(notes);
  if (!found) return { notes, relatedLabel: '' };
  return { notes: notes.slice(0, found.index).trim(), relatedLabel: (found[1] ?? '').trim() };
}
