import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatDecimalAmountTyping, parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { isTruckOwnerRole } from '@/core/roles/roles';

import {
  notesWithRelated,
  type PlannerAssignee,
  type PlannerTask,
  type PlannerTruckChoice,
  splitRelated,
  validateTaskTitle,
} from './plannerTask';
import { TASK_TYPES } from './taskTables';

/** Fields that are hidden for the task's type keep their values. */
export interface PlannerTaskDraft {
  /** Empty for a new task. */
  readonly id: string;
  readonly title: string;
  readonly notes: string;
  readonly taskType: string;
  readonly dueDate: string;
  readonly dueTime: string;
  readonly endTime: string;
  readonly location: string;
  readonly personLabel: string;
  readonly amount: string;
  readonly currency: string;
  readonly relatedLabel: string;
  readonly reminder: string;
  readonly priority: string;
  readonly visibility: PlannerTask['visibility'];
  readonly assignedToId: string;
  readonly recurrence: string;
  readonly truckId: string;
}

/** The user's role, and what the editor can offer. */
export interface TaskEditorOptions {
  readonly isTruckOwner: boolean;
  readonly assignees: readonly PlannerAssignee[];
  readonly trucks: readonly PlannerTruckChoice[];
}

export function emptyDraft(assignedToId = ''): PlannerTaskDraft {
  return {
    id: '',
    title: '',
    notes: '',
    taskType: 'general',
    dueDate: '',
    dueTime: '',
    endTime: '',
    location: '',
    personLabel: '',
    amount: '',
    currency: 'TZS',
    relatedLabel: '',
    reminder: 'at_due',
    priority: 'normal',
    visibility: 'private',
    assignedToId,
    recurrence: 'none',
    truckId: '',
  };
}

export function buildTaskDraft(task: PlannerTask, actorId: string): PlannerTaskDraft {
  const { id, title, dueDate, dueTime, endTime, location, personLabel, currency, priority, visibility } = task;
  return {
    id,
    title,
    ...splitRelated(task.notes),
    taskType: TASK_TYPES.some((type) => type.id === task.taskType) ? task.taskType : 'general',
    dueDate,
    dueTime,
    endTime,
    location,
    personLabel,
    amount: task.amount === null ? '' : formatDecimalAmountTyping(String(task.amount)),
    currency,
    reminder: task.reminderOffsets.split(',')[0]?.trim() || 'at_due',
    priority,
    visibility,
    assignedToId: task.assignedTo || actorId,
    recurrence: task.recurrence,
    truckId: task.relatedTruckId,
  };
}

/** Truck owners choose among their own trucks, other users among those of the truck owner who gets the task. */
export function filterTaskTruckChoices(
  draft: PlannerTaskDraft,
  help: TaskEditorOptions,
): readonly PlannerTruckChoice[] {
  if (help.isTruckOwner) return help.trucks;
  const assignee = help.assignees.find(({ id }) => id === draft.assignedToId);
  if (!assignee || !isTruckOwnerRole(assignee.roleName)) return [];
  return help.trucks.filter(({ ownerId }) => ownerId === assignee.id);
}

/** The id of the chosen truck. Empty if the editor doesn't offer that truck. */
function shownTruckId(draft: PlannerTaskDraft, help: TaskEditorOptions): string {
  return filterTaskTruckChoices(draft, help).some(({ id }) => id === draft.truckId) ? draft.truckId : '';
}

/** Explains why the task can't be saved. Null if it can. */
export function validateTaskDraft(draft: PlannerTaskDraft, help: TaskEditorOptions): string | null {
  const untitled = validateTaskTitle(draft.title);
  if (untitled) return untitled;
  if (help.isTruckOwner && !shownTruckId(draft, help)) return 'Choose one of your trucks.';
  const hasBadAmount = draft.taskType === 'payment_reminder' && Number.isNaN(parseAmountInput(draft.amount));
  return hasBadAmount ? UNREADABLE_AMOUNT : null;
}

export function buildTaskBody(draft: PlannerTaskDraft, help: TaskEditorOptions): JsonRecord {
  const truckId = shownTruckId(draft, help);
  const amount = draft.amount.trim() ? parseAmountInput(draft.amount) : Number.NaN;
  return {
    title: draft.title.trim(),
    notes: notesWithRelated(draft.notes, draft.relatedLabel),
    task_type: draft.taskType,
    due_date: draft.dueDate || null,
    due_time: draft.dueTime || null,
    end_time: draft.endTime || null,
    location: draft.location || null,
    person_label: draft.personLabel || null,
    assigned_to: draft.assignedToId || null,
    amount: Number.isNaN(amount) ? null : amount,
    currency: Number.isNaN(amount) ? null : draft.currency || 'TZS',
    priority: draft.priority,
    recurrence: draft.recurrence,
    reminder_offsets: [draft.reminder],
    // If an existing task has a truck that the editor doesn't offer, the task keeps it.
    ...((truckId || !draft.id) && { related_truck_id: truckId || null }),
    visibility: help.isTruckOwner ? 'private' : draft.visibility,
  };
}
