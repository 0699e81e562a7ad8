import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { createOnce } from '@/core/desks/postOnce';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { newRequestKey } from '@/core/http/submissionKey';
import { isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readTruckList } from '@/records/trucks/truckList';

import { type PlannerNotice, plannerFailure, tellIn } from './plannerNotice';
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
  /** Tells this opening of the editor from others; it is what is worked on while the task is being saved. */
  readonly opening: string;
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
  /** The task whose further actions show, and the comment that is being typed for it. */
  readonly more: { readonly task: PlannerTask; readonly comment: string; readonly complaint: string } | null;
}

export interface PlannerUser {
  readonly token: string;
  readonly id: string;
  readonly isTruckOwner: boolean;
}

export interface TasksDesk extends Desk<TasksState> {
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

export function createTasksDesk(user: PlannerUser, notice: PlannerNotice): TasksDesk {
  const { token } = user;
  const tell = tellIn(notice);
  const first: TasksState = {
    tasks: LOADING,
    canFilterByUser: false,
    canAssignOthers: false,
    assignees: [],
    trucks: [],
    view: 'today',
    scope: { mode: 'none' },
    highlightedId: '',
    editor: null,
    more: null,
  };
  const desk = createDesk(first, tell);
  const { getState, setState } = desk.store;
  let foundQuery = '';

  readInto(desk, 'tasks', {
    of: [TASKS],
    async ask() {
      const reply = await fetchAuthedResource(`${TASKS}?view=all`, token);
      const { tasks, canFilterByUser } = isJsonRecord(reply) ? reply : {};
      setState({ canFilterByUser: Boolean(canFilterByUser) });
      return recordsIn(tasks).map(readPlannerTask);
    },
    failure: plannerFailure,
  });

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

  /** Gives the id of the task. */
  async function write({ opening, draft }: TaskEditor): Promise<string> {
    const body = taskPayload(draft, { ...getState(), isTruckOwner: user.isTruckOwner });
    const update = (id: string) => mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/update`, token, body);
    if (!draft.id) {
      return createOnce(token, TASKS, {
        body,
        form: opening,
        correct(id) {
          // Should that be refused, the next try still means this task.
          changeEditor(opening, (editor) => ({ draft: { ...editor.draft, id } }));
          return update(id);
        },
      });
    }
    await update(draft.id);
    return draft.id;
  }

  /** False when another one is open by now, or none. */
  function changeEditor(opening: string, change: (editor: TaskEditor) => Partial<TaskEditor>): boolean {
    const { editor } = getState();
    if (editor?.opening !== opening) return false;
    setState({ editor: { ...editor, ...change(editor) } });
    return true;
  }

  return {
    ...desk,

    load() {
      void readChoices();
      return desk.load();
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
      tell('', false);
      const draft = task ? draftOfTask(task, user.id) : emptyDraft(user.id);
      setState({ editor: { opening: newRequestKey(), draft, complaint: '' } });
      void readTrucks().catch(() => {});
    },

    changeDraft(draft) {
      setState(({ editor }) => ({ editor: editor && { ...editor, draft } }));
    },

    closeEditor() {
      setState({ editor: null });
    },

    async save() {
      const { editor } = getState();
      if (!editor) return;
      const { opening, draft } = editor;
      const complaint = draftComplaint(draft, { ...getState(), isTruckOwner: user.isTruckOwner });
      setState({ editor: { ...editor, complaint: complaint ?? '' } });
      if (complaint) return;
      await desk.press(
        opening,
        async () => {
          const highlightedId = await write(editor);
          setState((state) => ({
            view: listForDraft(draft, businessDay()),
            highlightedId,
            editor: state.editor?.opening === opening ? null : state.editor,
          }));
          if (draft.taskType === 'payment_reminder') return 'Payment reminder saved. No payment was posted.';
          return draft.id ? 'Task updated.' : 'Task saved.';
        },
        (error) => {
          const complaint = plannerFailure(error);
          return changeEditor(opening, () => ({ complaint })) ? undefined : complaint;
        },
      );
    },

    async complete({ id }) {
      await desk.press(
        id,
        async () => {
          await mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/complete`, token, {});
          return 'This occurrence is completed. A future occurrence stays open when the task repeats.';
        },
        plannerFailure,
      );
    },

    snooze: (choice) => sendFromMore('snooze', { choice }, 'Reminder snoozed. The due date is unchanged.'),

    async addComment() {
      const { more } = getState();
      const body = more?.comment.trim();
      if (body && more?.task.visibility === 'company') await sendFromMore('comments', { body }, 'Comment added.');
    },
  };

  /** Closes the sheet when it is done; a failure is told in the sheet, which keeps what was typed. */
  async function sendFromMore(step: string, body: JsonRecord, done: string): Promise<void> {
    const { more } = getState();
    if (!more) return;
    const { id } = more.task;
    const isOpen = () => getState().more?.task.id === id;
    await desk.press(
      id,
      async () => {
        await mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/${step}`, token, body);
        if (isOpen()) setState({ more: null });
        return done;
      },
      (error) => {
        const complaint = plannerFailure(error);
        if (!isOpen()) return complaint;
        setState((state) => ({ more: state.more && { ...state.more, complaint } }));
        return undefined;
      },
    );
  }
}
