import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { isClearRefusal, isRefusedSubmission, newRequestKey } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readTruckList } from '@/records/trucks/truckList';

import { type PlannerPresses, plannerFailure } from './plannerPresses';
import {
  type PlannerAssignee,
  type PlannerTask,
  type PlannerTruckChoice,
  readAssignee,
  readPlannerTask,
  readTruckChoice,
} from './plannerTask';
import { draftComplaint, draftOfTask, emptyDraft, type PlannerTaskDraft, taskPayload } from './taskDraft';
import type { TaskView } from './taskTables';
import { type AssigneeScope, findTaskByTitle, listForDraft, viewForTask } from './taskViews';

export interface TaskEditor {
  /** Tells this opening of the editor from others. */
  readonly opening: number;
  /** Names a new task to the server, until it has answered clearly. */
  readonly key: string;
  /** An earlier try may have reached the server. */
  readonly wasUnclear: boolean;
  readonly draft: PlannerTaskDraft;
  /** Why it couldn't be saved. */
  readonly complaint: string;
}

export type SnoozeChoice = '15m' | '1h' | 'tomorrow_morning';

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
  readonly isSaving: boolean;
  /** The task whose further actions show, and the comment that is being typed for it. */
  readonly more: { readonly task: PlannerTask; readonly comment: string; readonly complaint: string } | null;
}

export interface PlannerUser {
  readonly token: string;
  readonly id: string;
  readonly isTruckOwner: boolean;
}

export interface TasksDesk {
  readonly store: StoreApi<TasksState>;
  /** Reads tasks and people; what fails keeps what was there. */
  load(): Promise<void>;
  /** Shows the task that a search has named, once for each search. */
  highlight(query: string): void;
  openEditor(task: PlannerTask | null): void;
  changeDraft(draft: PlannerTaskDraft): void;
  closeEditor(): void;
  save(): Promise<void>;
  complete(task: PlannerTask): Promise<void>;
  snooze(choice: SnoozeChoice): Promise<void>;
  addComment(): Promise<void>;
}

const TASKS = '/planner/tasks';

export function createTasksDesk(user: PlannerUser, presses: PlannerPresses): TasksDesk {
  const { token } = user;
  const store = createStore<TasksState>(() => ({
    tasks: LOADING,
    canFilterByUser: false,
    canAssignOthers: false,
    assignees: [],
    trucks: [],
    view: 'today',
    scope: { mode: 'none' },
    highlightedId: '',
    editor: null,
    isSaving: false,
    more: null,
  }));
  const { getState, setState } = store;
  const gate = createLatestGate();
  let foundQuery = '';
  let openings = 0;

  async function readTasks(): Promise<void> {
    const pass = gate.enter();
    try {
      const reply = await fetchAuthedResource(`${TASKS}?view=all`, token);
      if (!pass.current) return;
      const { tasks, canFilterByUser } = isJsonRecord(reply) ? reply : {};
      setState({ tasks: ready(recordsIn(tasks).map(readPlannerTask)), canFilterByUser: Boolean(canFilterByUser) });
    } catch (error) {
      if (!pass.current) return;
      setState({ tasks: failed(getState().tasks, plannerFailure(error)) });
      throw error;
    }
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
    const trucks = await readTruckList(token);
    setState({ trucks: trucks.map(readTruckChoice).filter(({ id }) => id !== '') });
  }

  /** Without these lists the planner offers less, and says nothing. */
  const readChoices = () =>
    readPeople()
      .catch(() => {})
      .then(readTrucks)
      .catch(() => {});

  /** The id of the saved task. */
  async function write({ opening, key, wasUnclear, draft }: TaskEditor): Promise<string> {
    const payload = taskPayload(draft, { ...getState(), isTruckOwner: user.isTruckOwner });
    let { id } = draft;
    if (!id) {
      const reply = await mutateAuthedResource('POST', TASKS, token, payload, { idempotencyKey: key, sentOnce: true });
      id = isJsonRecord(reply) ? fieldText(reply.id) : '';
      // After a lost answer the server may have kept the earlier try: it gets what was changed since.
      if (!wasUnclear || !id) return id;
      // Should that be refused, the next try still means this task.
      setState(({ editor }) => ({
        editor: editor?.opening === opening ? { ...editor, draft: { ...editor.draft, id } } : editor,
      }));
    }
    await mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/update`, token, payload);
    return id;
  }

  /** What the server may have done although no answer came then shows in the list. */
  async function act(path: string, body: JsonRecord): Promise<void> {
    try {
      await mutateAuthedResource('POST', path, token, body);
    } catch (error) {
      if (!isClearRefusal(error)) await readTasks().catch(() => {});
      throw error;
    }
  }

  return {
    store,

    async load() {
      void readChoices();
      await readTasks().catch(presses.tellFailure);
    },

    highlight(query) {
      const wanted = query.trim();
      const { value = [] } = getState().tasks;
      if (wanted === foundQuery) return;
      const task = findTaskByTitle(value, wanted);
      if (!task) return;
      foundQuery = wanted;
      setState({ view: viewForTask(task, businessDay()), highlightedId: task.id });
    },

    openEditor(task) {
      presses.tell('');
      const draft = task ? draftOfTask(task, user.id) : emptyDraft(user.id);
      openings += 1;
      setState({ editor: { opening: openings, key: newRequestKey(), wasUnclear: false, draft, complaint: '' } });
      void readTrucks().catch(() => {});
    },

    changeDraft(draft) {
      setState(({ editor }) => ({ editor: editor && { ...editor, draft } }));
    },

    closeEditor() {
      setState({ editor: null });
    },

    async save() {
      const { editor, isSaving } = getState();
      if (!editor || isSaving) return;
      const { draft } = editor;
      const complaint = draftComplaint(draft, { ...getState(), isTruckOwner: user.isTruckOwner });
      setState({ editor: { ...editor, complaint: complaint ?? '' } });
      if (complaint) return;
      setState({ isSaving: true });
      try {
        const id = await write(editor);
        setState((state) => ({
          view: listForDraft(draft, businessDay()),
          highlightedId: id || draft.id,
          editor: state.editor?.opening === editor.opening ? null : state.editor,
        }));
        const isReminder = draft.taskType === 'payment_reminder';
        const done = isReminder
          ? 'Payment reminder saved. No payment was posted.'
          : draft.id
            ? 'Task updated.'
            : 'Task saved.';
        await presses.tellDone(done, readTasks);
      } catch (error) {
        const isRefused = isRefusedSubmission(error);
        if (!isRefused) void readTasks().catch(() => {});
        if (getState().editor?.opening !== editor.opening) return presses.tellFailure(error);
        setState((state) => ({
          editor: state.editor && {
            ...state.editor,
            key: isRefused ? newRequestKey() : editor.key,
            wasUnclear: !isRefused,
            complaint: plannerFailure(error),
          },
        }));
      } finally {
        setState({ isSaving: false });
      }
    },

    complete: ({ id }) =>
      presses.run(id, async () => {
        await act(apiPath`/planner/tasks/${id}/complete`, {});
        const done = 'This occurrence is completed. A future occurrence stays open when the task repeats.';
        await presses.tellDone(done, readTasks);
      }),

    async snooze(choice) {
      await actOnMore(async (id) => {
        await act(apiPath`/planner/tasks/${id}/snooze`, { choice });
        return () => presses.tellDone('Reminder snoozed. The due date is unchanged.', readTasks);
      });
    },

    async addComment() {
      const { more } = getState();
      const body = more?.comment.trim();
      if (!body || more?.task.visibility !== 'company') return;
      await actOnMore(async (id) => {
        await act(apiPath`/planner/tasks/${id}/comments`, { body });
        return async () => presses.tell('Comment added.');
      });
    },
  };

  /** Closes the sheet when the work is done; a failure is told in the sheet, which keeps what was typed. */
  async function actOnMore(work: (id: string) => Promise<() => Promise<void>>): Promise<void> {
    const { more } = getState();
    if (!more) return;
    const { id } = more.task;
    await presses.run(id, async () => {
      let tell: () => Promise<void>;
      try {
        tell = await work(id);
      } catch (error) {
        const isOpen = getState().more?.task.id === id;
        if (!isOpen) throw error;
        return setState((state) => ({ more: state.more && { ...state.more, complaint: plannerFailure(error) } }));
      }
      if (getState().more?.task.id === id) setState({ more: null });
      await tell();
    });
  }
}
