import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { createViewModel } from '@/core/view-models/viewModel';
import { loadTruckList } from '@/records/trucks/truckList';

import { createPlannerNoticeSetter, type PlannerNoticeStore } from './plannerNoticeStore';
import {
  type PlannerAssignee,
  type PlannerTask,
  type PlannerTruckChoice,
  readPlannerAssignee,
  readPlannerTask,
  readPlannerTruckChoice,
} from './plannerTask';
import type { PlannerTaskDraft } from './taskDraft';
import type { TaskListView } from './taskTables';
import type { AssigneeScope } from './taskViews';

export const PLANNER_TASKS_PATH = '/planner/tasks';

export interface TaskEditorState {
  /** Identifies this opening of the editor. Also the key in `busy` while the task is being saved. */
  readonly opening: string;
  /** The task as it was when the editor opened. Null for a new one. */
  readonly opened: PlannerTaskDraft | null;
  readonly draft: PlannerTaskDraft;
  /** The user has changed something. */
  readonly isTyped: boolean;
  /** The user closed the editor while the task was being saved. It appears again if that fails. */
  readonly isHidden: boolean;
  /** Why the task couldn't be saved. Empty if nothing failed. */
  readonly complaint: string;
}

export interface TasksState {
  readonly tasks: Loaded<readonly PlannerTask[]>;
  readonly canFilterByUser: boolean;
  readonly canAssignOthers: boolean;
  readonly assignees: readonly PlannerAssignee[];
  readonly trucks: readonly PlannerTruckChoice[];
  readonly view: TaskListView;
  readonly scope: AssigneeScope;
  readonly highlightedId: string;
  readonly editor: TaskEditorState | null;
  /** The open "More" sheet, with the typed comment and the last error. */
  readonly more: { readonly task: PlannerTask; readonly comment: string; readonly complaint: string } | null;
}

export interface PlannerUser {
  readonly token: string;
  readonly id: string;
  readonly isTruckOwner: boolean;
}

export const INITIAL_TASK_FILTERS: Pick<TasksState, 'view' | 'scope'> = { view: 'today', scope: { mode: 'none' } };

/** State and helpers that all parts of the tasks view model use. */
export type TasksInternals = ReturnType<typeof createTasksInternals>;

export function createTasksInternals(user: PlannerUser, notice: PlannerNoticeStore) {
  const { token } = user;
  const tell = createPlannerNoticeSetter(notice);
  const first: TasksState = {
    tasks: LOADING,
    canFilterByUser: false,
    canAssignOthers: false,
    assignees: [],
    trucks: [],
    ...INITIAL_TASK_FILTERS,
    highlightedId: '',
    editor: null,
    more: null,
  };
  const viewModel = createViewModel(first, tell);
  const { getState, setState } = viewModel.store;

  async function loadTasks(): Promise<readonly PlannerTask[]> {
    const reply = await fetchAuthedResource(`${PLANNER_TASKS_PATH}?view=all`, token);
    const { tasks, canFilterByUser } = isJsonRecord(reply) ? reply : {};
    setState({ canFilterByUser: Boolean(canFilterByUser) });
    return readRecords(tasks).map(readPlannerTask);
  }

  async function readPeople(): Promise<void> {
    const reply = await fetchAuthedResource('/planner/assignees', token);
    const { users, canAssignOthers, canFilterByUser } = isJsonRecord(reply) ? reply : {};
    setState((state) => ({
      assignees: readRecords(users).map(readPlannerAssignee),
      canAssignOthers: Boolean(canAssignOthers),
      canFilterByUser: state.canFilterByUser || Boolean(canFilterByUser),
    }));
  }

  async function readTrucks(): Promise<void> {
    if (!user.isTruckOwner && !getState().canAssignOthers) return;
    const trucks = await loadTruckList(token);
    setState({ trucks: trucks.map(readPlannerTruckChoice).filter(({ id }) => id !== '') });
  }

  /** If these lists can't be loaded, the planner offers fewer choices and shows no error. */
  const readChoices = () =>
    readPeople()
      .catch(() => {})
      .then(readTrucks)
      .catch(() => {});

  return { user, viewModel, tell, loadTasks, readTrucks, readChoices };
}
