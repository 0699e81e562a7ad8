import { businessDay } from '@/core/time/businessTime';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import type { ViewModel } from '@/core/view-models/viewModel';

import { type PlannerNoticeStore, plannerErrorMessage } from './plannerNoticeStore';
import type { PlannerTask } from './plannerTask';
import { createTaskActions, type SnoozeChoice } from './taskActions';
import type { PlannerTaskDraft } from './taskDraft';
import { createTaskEditorActions } from './taskEditorActions';
import {
  createTasksInternals,
  INITIAL_TASK_FILTERS,
  PLANNER_TASKS_PATH,
  type PlannerUser,
  type TasksState,
} from './tasksInternals';
import { findTaskByTitle, viewForTask } from './taskViews';

export interface TasksViewModel extends ViewModel<TasksState> {
  /** Highlights the task whose title matches the search, once for each search. */
  highlight(query: string): void;
  /** Clears the filters and highlights the matching task, even if the search text is the same as before. */
  showAnew(query: string): void;
  openEditor(task: PlannerTask | null): void;
  changeDraft(draft: PlannerTaskDraft): void;
  /** Asks first if the user has entered something. */
  closeEditor(): Promise<void>;
  save(): Promise<void>;
  complete(task: PlannerTask): Promise<void>;
  snooze(choice: SnoozeChoice): Promise<void>;
  addComment(): Promise<void>;
  /** Asks before a typed comment is lost. */
  closeMore(): Promise<void>;
}

export function createTasksViewModel(user: PlannerUser, notice: PlannerNoticeStore): TasksViewModel {
  const internals = createTasksInternals(user, notice);
  const { viewModel, loadTasks, readChoices } = internals;
  const { getState, setState } = viewModel.store;
  let foundQuery = '';

  autoLoadField(viewModel, 'tasks', { dependsOn: [PLANNER_TASKS_PATH], load: loadTasks, failure: plannerErrorMessage });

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
    ...viewModel,
    ...createTaskEditorActions(internals),
    ...createTaskActions(internals),

    load() {
      void readChoices();
      return viewModel.load();
    },

    highlight,

    showAnew(query) {
      foundQuery = '';
      setState({ ...INITIAL_TASK_FILTERS, highlightedId: '' });
      highlight(query);
    },
  };
}
