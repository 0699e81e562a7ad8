import { addCalendarDays } from '@/core/time/calendarDays';

import { type PlannerTask, validateTaskTitle } from './plannerTask';

/** When a repeating task is due again. Empty if the task doesn't repeat. A month counts as 30 days. */
export function nextRepeatDate(dueDate: string, recurrence: string): string {
  if (!dueDate || recurrence === 'none') return '';
  const days = recurrence === 'daily' ? 1 : recurrence === 'weekly' ? 7 : 30;
  return addCalendarDays(dueDate, days);
}

/** Stores tasks in memory by the planner's rules, where no server is available. */
export class TaskFixtureStore {
  constructor(
    private readonly tasks: Map<string, PlannerTask> = new Map(),
    private sequence = 1,
  ) {}

  /** A task without an id is new. Only `complete` changes the status. */
  save(task: PlannerTask): PlannerTask {
    const complaint = validateTaskTitle(task.title);
    if (complaint) throw new Error(complaint);
    const id = task.id || `local-${this.sequence++}`;
    const saved = { ...task, id, title: task.title.trim(), status: this.tasks.get(id)?.status ?? 'pending' };
    this.tasks.set(id, saved);
    return saved;
  }

  list(): readonly PlannerTask[] {
    return [...this.tasks.values()];
  }

  /** Returns an independent copy, as if the app had been restarted. */
  restart(): TaskFixtureStore {
    return new TaskFixtureStore(new Map([...this.tasks].map(([id, task]) => [id, { ...task }])), this.sequence);
  }

  complete(id: string): { readonly completed: PlannerTask; readonly next: PlannerTask | null } {
    const task = this.tasks.get(id);
    if (!task) throw new Error('Task not found.');
    const completed = { ...task, status: 'completed' };
    this.tasks.set(id, completed);
    const dueDate = nextRepeatDate(task.dueDate, task.recurrence);
    return { completed, next: dueDate ? this.save({ ...task, id: '', dueDate }) : null };
  }
}
