import { compareTexts } from '@/core/text/compareTexts';

import type { PlannerAssignee, PlannerTask } from './plannerTask';
import type { TaskListView } from './taskTables';

/** Filters tasks by the user they are assigned to. Every mode except "none" hides private tasks. */
export type AssigneeScope =
  { readonly mode: 'none' } | { readonly mode: 'all_users' } | { readonly mode: 'user'; readonly assigneeId: string };

export interface TaskListOptions {
  readonly view: TaskListView;
  /** Null if this user may not filter by colleague. */
  readonly scope: AssigneeScope | null;
  /** The signed-in user's id. */
  readonly actorId: string;
  readonly today: string;
  /** This task comes first. */
  readonly highlightedId: string;
}

type Due = Pick<PlannerTask, 'dueDate' | 'status'>;

function isOpenTask({ status }: Pick<PlannerTask, 'status'>): boolean {
  return status === 'pending' || status === 'in_progress';
}

export function isOverdue(task: Due, today: string): boolean {
  return isOpenTask(task) && task.dueDate !== '' && task.dueDate < today;
}

export function taskBelongsToView(task: PlannerTask, view: TaskListView, actorId: string, today: string): boolean {
  switch (view) {
    case 'today':
      return isOpenTask(task) && task.dueDate === today;
    case 'upcoming':
      return isOpenTask(task) && task.dueDate > today;
    case 'overdue':
      return isOverdue(task, today);
    case 'completed':
      return task.status === 'completed';
    case 'all':
      return true;
    case 'mine':
      return task.assignedTo === actorId || task.createdBy === actorId;
    case 'assigned_by_me':
      return task.createdBy === actorId && task.assignedTo !== actorId;
    case 'payments':
      return task.taskType === 'payment_reminder' && task.status !== 'cancelled';
    case 'appointments':
      return task.taskType === 'appointment' && task.status !== 'cancelled';
  }
}

export function taskInAssigneeScope({ visibility, assignedTo }: PlannerTask, scope: AssigneeScope): boolean {
  if (scope.mode === 'none') return true;
  return visibility === 'company' && (scope.mode === 'all_users' || scope.assigneeId === assignedTo);
}

export function taskSummaryCounts(tasks: readonly PlannerTask[], today: string) {
  const count = (view: TaskListView) => tasks.filter((task) => taskBelongsToView(task, view, '', today)).length;
  return { today: count('today'), upcoming: count('upcoming'), overdue: count('overdue') };
}

/** Overdue tasks come first, then urgent ones, then the rest. Each group is sorted by due date. */
export function filterAndSortTasks(tasks: readonly PlannerTask[], listing: TaskListOptions): readonly PlannerTask[] {
  const { view, scope, actorId, today, highlightedId } = listing;
  const rank = (task: PlannerTask) => {
    if (highlightedId && task.id === highlightedId) return -1;
    if (isOverdue(task, today)) return 0;
    return task.priority === 'urgent' ? 1 : 2;
  };
  const dueDay = (task: PlannerTask) => task.dueDate || '9999-99-99';
  return tasks
    .filter((task) => !scope || taskInAssigneeScope(task, scope))
    .filter((task) => taskBelongsToView(task, view, actorId, today))
    .sort((a, b) => rank(a) - rank(b) || Number(dueDay(a) > dueDay(b)) - Number(dueDay(a) < dueDay(b)));
}

/** The view that shows a task after a search has found it. */
export function viewForTask(task: PlannerTask, today: string): TaskListView {
  const views = ['today', 'overdue', 'upcoming', 'completed'] as const;
  return views.find((view) => taskBelongsToView(task, view, '', today)) ?? 'all';
}

/** The view that shows a task after it was saved. */
export function listForDraft({ dueDate }: Pick<PlannerTask, 'dueDate'>, today: string): TaskListView {
  if (!dueDate) return 'all';
  if (dueDate === today) return 'today';
  return dueDate > today ? 'upcoming' : 'overdue';
}

/** The task with exactly this title, or else the first one whose title contains the search text. */
export function findTaskByTitle(tasks: readonly PlannerTask[], query: string): PlannerTask | null {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return null;
  return (
    tasks.find(({ title }) => title.trim().toLowerCase() === wanted) ??
    tasks.find(({ title }) => title.toLowerCase().includes(wanted)) ??
    null
  );
}

/** With `showCreator`, the card always names who created the task, otherwise only if they assigned it to this user. */
export function taskCardLines(task: PlannerTask, actorId: string, showCreator: boolean): readonly string[] {
  const assignee = personName(task.assignedToName);
  const creator = personName(task.createdByName);
  const isGiven = task.assignedTo === actorId && task.createdBy !== '' && task.createdBy !== actorId;
  const lines = assignee ? [`Assigned to: ${assignee}`] : [];
  if (creator && showCreator) lines.push(`Created by: ${creator}`);
  else if (creator && isGiven) lines.push(`Assigned by: ${creator}`);
  return lines;
}

/** Empty if the server sent an id instead of a name. */
function personName(name: string): string {
  const words = name.replace(/\s+/g, ' ').trim();
  return /^[\da-f]{8}-[\da-f-]{27,}$/i.test(words) ? '' : words;
}

export function assigneeLabel({ name, roleName }: PlannerAssignee): string {
  return `${name.trim() || 'User'} — ${roleName.trim() || 'User'}`;
}

export function filterAssignableUsers(users: readonly PlannerAssignee[], query: string): readonly PlannerAssignee[] {
  const wanted = query.trim().toLowerCase();
  return users
    .filter(({ name, roleName }) => `${name} ${roleName}`.toLowerCase().includes(wanted))
    .sort((a, b) => compareTexts(a.name, b.name));
}
