import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { newRequestKey } from '@/core/http/submissionKey';
import { businessDay } from '@/core/time/businessTime';
import { createOnce } from '@/core/view-models/postOnce';

import { plannerFailure } from './plannerNotice';
import type { PlannerTask } from './plannerTask';
import { draftComplaint, draftOfTask, emptyDraft, type PlannerTaskDraft, taskPayload } from './taskDraft';
import { TASKS, type TaskEditor, type TasksInternals } from './tasksInternals';
import { listForDraft } from './taskViews';

export function createTaskEditing({ user, viewModel, tell, readTrucks }: TasksInternals) {
  const { token } = user;
  const { getState, setState } = viewModel.store;

  /** Saves the task and returns its id. */
  async function write({ opening, draft }: TaskEditor): Promise<string> {
    const body = taskPayload(draft, { ...getState(), isTruckOwner: user.isTruckOwner });
    const update = (id: string) => mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/update`, token, body);
    if (!draft.id) {
      return createOnce(token, TASKS, {
        body,
        form: opening,
        correct(id) {
          // If this update fails, the next attempt must still change the same task.
          changeEditor(opening, (editor) => ({ draft: { ...editor.draft, id } }));
          return update(id);
        },
      });
    }
    await update(draft.id);
    return draft.id;
  }

  /** Returns false if this editor was closed in the meantime. */
  function changeEditor(opening: string, change: (editor: TaskEditor) => Partial<TaskEditor>): boolean {
    const { editor } = getState();
    if (editor?.opening !== opening) return false;
    setState({ editor: { ...editor, ...change(editor) } });
    return true;
  }

  return {
    openEditor(task: PlannerTask | null): void {
      tell('', false);
      const draft = task ? draftOfTask(task, user.id) : emptyDraft(user.id);
      setState({ editor: { opening: newRequestKey(), draft, complaint: '' } });
      void readTrucks().catch(() => {});
    },

    changeDraft(draft: PlannerTaskDraft): void {
      setState(({ editor }) => ({ editor: editor && { ...editor, draft } }));
    },

    closeEditor(): void {
      setState({ editor: null });
    },

    async save(): Promise<void> {
      const { editor } = getState();
      if (!editor) return;
      const { opening, draft } = editor;
      const complaint = draftComplaint(draft, { ...getState(), isTruckOwner: user.isTruckOwner });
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
          const complaint = plannerFailure(error);
          return changeEditor(opening, () => ({ complaint })) ? undefined : complaint;
        },
      );
    },
  };
}
