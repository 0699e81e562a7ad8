import type { Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';

import { type PlannerNotice, plannerFailure } from './plannerNotice';
import { type PlannerTask, readPlannerTask } from './plannerTask';
import type { PlannerTaskDraft } from './taskDraft';
import { createTaskEditing } from './taskEditing';
import { createTaskSteps, type SnoozeChoice } from './taskSteps';
import { createTasksCore, NO_FILTERS, type PlannerUser, TASKS, type TasksState } from './tasksCore';
import { findTaskByTitle, viewForTask } from './taskViews';

export interface TasksDesk extends Desk<TasksState> {
  /** Highlights the task whose title matches the search, once for each search. */
  highlight(query: string): void;
  /** Clears the filters and highlights the matching task, even if the search text is the same as before. */
  showAnew(query: string): void;
  openEditor(task: PlannerTask | null): void;
  changeDraft(draft: PlannerTaskDraft): void;
  closeEditor(): void;
  save(): Promise<void>;
  complete(task: PlannerTask): Promise<void>;
  snooze(choice: SnoozeChoice): Promise<void>;
  addComment(): Promise<void>;
}

export function createTasksDesk(user: PlannerUser, notice: PlannerNotice): TasksDesk {
  const core = createTasksCore(user, notice);
  const { desk, readChoices } = core;
  const { getState, setState } = desk.store;
  let foundQuery = '';

  readInto(desk, 'tasks', {
    of: [TASKS],
    async ask() {
      const reply = await fetchAuthedResource(`${TASKS}?view=all`, user.token);
      const { tasks, canFilterByUser } = isJsonRecord(reply) ? reply : {};
      setState({ canFilterByUser: Boolean(canFilterByUser) });
      return recordsIn(tasks).map(readPlannerTask);
    },
    failure: plannerFailure,
  });

  function highlight(query: string): void {
    const wanted = query.trim();
    const { value = [] } = getState().tasks;
    if (wanted === foundQuery) return;
    const task = findTaskByTitle(value, wanted);
    if (!task) return;
    foundQuery = wanted;
    setState({ view: viewForTask(task, businessDay()), highlightedId: task.id });
  }

  return {
    ...desk,
    ...createTaskEditing(core),
    ...createTaskSteps(core),

    load() {
      void readChoices();
      return desk.load();
    },

    highlight,

    showAnew(query) {
      foundQuery = '';
      setState({ ...NO_FILTERS, highlightedId: '' });
      highlight(query);
    },
  };
}
