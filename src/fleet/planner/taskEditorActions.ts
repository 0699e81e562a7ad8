import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { newRequestKey } from '@/core/http/submissionKey';
import { businessDay } from '@/core/time/businessTime';
import { mergeFormWithLatest, requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { createOnce } from '@/core/view-models/postOnce';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';

import { plannerErrorMessage } from './plannerNoticeStore';
import type { PlannerTask } from './plannerTask';
import { buildTaskBody, buildTaskDraft, emptyDraft, type PlannerTaskDraft, validateTaskDraft } from './taskDraft';
import { buildTaskParts } from './taskParts';
import { PLANNER_TASKS_PATH, type TaskEditorState, type TasksInternals } from './tasksInternals';
import { listForDraft } from './taskViews';

export function createTaskEditorActions({ user, viewModel, tell, loadTasks, readTrucks }: TasksInternals) {
  const { token } = user;
  const { getState, setState } = viewModel.store;

  /** The server replaces the whole task, so this returns the user's changes in its latest version. */
  async function withLatest({ opening, opened, draft }: TaskEditorState): Promise<PlannerTaskDraft> {
    const task = opened && (await requireLatestRecord(loadTasks())).find(({ id }) => id === draft.id);
    if (!task) return draft;
    const latest = buildTaskDraft(task, user.id);
    const parts = buildTaskParts(getState());
    const { form, requireNoClash } = mergeFormWithLatest(parts, { opened, typed: draft, latest });
    changeEditor(opening, (editor) => ({
      opened: latest,
      draft: mergeFormWithLatest(parts, { opened, typed: editor.draft, latest }).form,
    }));
    requireNoClash();
    return form;
  }

  /** Saves the task and returns its id. */
  async function write(editor: TaskEditorState): Promise<string> {
    const { opening } = editor;
    const draft = await withLatest(editor);
    const body = buildTaskBody(draft, { ...getState(), isTruckOwner: user.isTruckOwner });
    const update = (id: string) => mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/update`, token, body);
    if (!draft.id) {
      return createOnce(token, PLANNER_TASKS_PATH, {
        body,
        form: opening,
        correct(id) {
          // If this update fails, the next attempt must still change the same task.
          changeEditor(opening, (now) => ({ draft: { ...now.draft, id } }));
          return update(id);
        },
      });
    }
    await update(draft.id);
    return draft.id;
  }

  /** Returns false if another editor was opened in the meantime. */
  function changeEditor(opening: string, change: (editor: TaskEditorState) => Partial<TaskEditorState>): boolean {
    const { editor } = getState();
    if (editor?.opening !== opening) return false;
    setState({ editor: { ...editor, ...change(editor) } });
    return true;
  }

  return {
    openEditor(task: PlannerTask | null): void {
      tell('', false);
      const opened = task && buildTaskDraft(task, user.id);
      const draft = opened ?? emptyDraft(user.id);
      setState({ editor: { opening: newRequestKey(), opened, draft, isTyped: false, isHidden: false, complaint: '' } });
      void readTrucks().catch(() => {});
    },

    changeDraft(draft: PlannerTaskDraft): void {
      setState(({ editor }) => ({ editor: editor && { ...editor, draft, isTyped: true } }));
    },

    async closeEditor(): Promise<void> {
      const { editor, busy } = getState();
      if (editor && busy.has(editor.opening)) setState({ editor: { ...editor, isHidden: true } });
      else if (!editor?.isTyped || (await confirmDiscard('task'))) setState({ editor: null });
    },

    async save(): Promise<void> {
      const { editor } = getState();
      if (!editor) return;
      const { opening, draft } = editor;
      const complaint = validateTaskDraft(draft, { ...getState(), isTruckOwner: user.isTruckOwner });
      setState({ editor: { ...editor, complaint: complaint ?? '' } });
      if (complaint) return;
      await viewModel.runAction(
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
          const complaint = plannerErrorMessage(error);
          return changeEditor(opening, () => ({ complaint })) ? undefined : complaint;
        },
      );
      // Only a failed save leaves the editor open.
      changeEditor(opening, () => ({ isHidden: false }));
    },
  };
}
