import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { createViewModel } from '@/core/view-models/viewModel';
import { loadTruckList } from '@/records/trucks/truckList';

import { noticeWriter, type PlannerNotice } from './plannerNotice';
import {
  type PlannerAssignee,
  type PlannerTask,
  type PlannerTruckChoice,
  readAssignee,
  readPlannerTask,
  readTruckChoice,
} from './plannerTask';
import type { PlannerTaskDraft } from './taskDraft';
import type { TaskView } from './taskTables';
import type { AssigneeScope } from './taskViews';

export const TASKS = '/planner/tasks';

export interface TaskEditor {
  /** Identifies this opening of the editor. Also the key in `busy` while the task is being saved. */
  readonly opening: string;
  /** The task as it was when the editor opened. Null for a new one. */
  readonly opened: PlannerTaskDraft | null;
  readonly draft: PlannerTaskDraft;
  /** The user has changed something. */
  readonly isTyped: boolean;
  /** Why the task couldn't be saved. Empty if nothing failed. */
  readonly complaint: string;
}

export interface TasksState {
  readonly tasks: Loaded<readonly PlannerTask[]>;
  readonly canFilterByUser: boolean;
  readonly canAssignOthers: boolean;
  readonly assignees: readonly PlannerAssignee[];
  readonly trucks: readonly PlannerTruckChoice[];
  readonly view: TaskView;
  readonly scope: AssigneeScope;
  readonly highlightedId: string;
  readonly editor: TaskEditor | null;
  /** The open "More" sheet, with the typed comment and the last error. */
  readonly more: { readonly task: PlannerTask; readonly comment: string; readonly complaint: string } | null;
}

export interface PlannerUser {
  readonly token: string;
  readonly id: string;
  readonly isTruckOwner: boolean;
}

export const NO_FILTERS: Pick<TasksState, 'view' | 'scope'> = { view: 'today', scope: { mode: 'none' } };

/** State and helpers that all parts of the tasks view model use. */
export type TasksInternals = ReturnType<typeof createTasksInternals>;

export function createTasksInternals(user: PlannerUser, notice: PlannerNotice) {
  const { token } = user;
  const tell = noticeWriter(notice);
  const first: TasksState = {
    tasks: LOADING,
    canFilterByUser: false,
    canAssignOthers: false,
    assignees: [],
    trucks: [],
    ...NO_FILTERS,
    highlightedId: '',
    editor: null,
    more: null,
  };
  const viewModel = createViewModel(first, tell);
  const { getState, setState } = viewModel.store;

  async function loadTasks(): Promise<readonly PlannerTask[]> {
    const reply = await fetchAuthedResource(`${TASKS}?view=all`, token);
    const { tasks, canFilterByUser } = isJsonRecord(reply) ? reply : {};
    setState({ canFilterByUser: Boolean(canFilterByUser) });
    return recordsIn(tasks).map(readPlannerTask);
  }

  async function readPeople(): Promise<void> {
    const reply = await fetchAuthedResource('/planner/assignees', token);
    const { users, canAssignOthers, canFilterByUser } = isJsonRecord(reply) ? reply : {};
    setState((state) => ({
      assignees: recordsIn(users).map(readAssignee),
      canAssignOthers: Boolean(canAssignOthers),
      canFilterByUser: state.canFilterByUser || Boolean(canFilterByUser),
    }));
  }

  async function readTrucks(): Promise<void> {
    if (!user.isTruckOwner && !getState().canAssignOthers) return;
    const trucks = await loadTruckList(token);
    setState({ trucks: trucks.map(readTruckChoice).filter(({ id }) => id !== '') });
  }

  /** If these lists can't be loaded, the planner offers fewer choices and shows no error. */
  const readChoices = () =>
    readPeople()
      .catch(() => {})
      .then(readTrucks)
      .catch(() => {});

  return { user, viewModel, tell, loadTasks, readTrucks, readChoices };
}
