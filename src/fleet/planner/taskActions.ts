import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';

import { plannerErrorMessage } from './plannerNoticeStore';
import type { PlannerTask } from './plannerTask';
import type { TasksInternals } from './tasksInternals';

export type SnoozeChoice = '15m' | '1h' | 'tomorrow_morning';

export function createTaskActions({ user, viewModel }: TasksInternals) {
  const { token } = user;
  const { getState, setState } = viewModel.store;

  /**
   * Closes the "More" sheet after a success. After a failure, it shows the error and the typed comment, also if the user
   * has closed it meanwhile.
   */
  async function sendFromMore(step: 'snooze' | 'comments', body: JsonRecord, done: string): Promise<void> {
    const { more } = getState();
    if (!more) return;
    const { id } = more.task;
    await viewModel.runAction(
      id,
      async () => {
        await mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/${step}`, token, body);
        const now = getState().more;
        // The user may have typed another comment meanwhile.
        if (now?.task.id === id && now.comment === more.comment) setState({ more: null });
        return done;
      },
      (error) => {
        const complaint = plannerErrorMessage(error);
        const now = getState().more ?? more;
        if (now.task.id !== id) return complaint;
        setState({ more: { ...now, complaint } });
        return undefined;
      },
      step,
    );
  }

  /** Asks before a typed comment is lost. */
  async function mayCloseMore(): Promise<boolean> {
    const { more, busy } = getState();
    const hasUnsentComment = more?.comment.trim() && busy.get(more.task.id) !== 'comments';
    return !hasUnsentComment || confirmDiscard('comment');
  }

  return {
    async complete({ id }: PlannerTask): Promise<void> {
      await viewModel.runAction(
        id,
        async () => {
          await mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/complete`, token, {});
          return 'This occurrence is completed. A future occurrence stays open when the task repeats.';
        },
        plannerErrorMessage,
      );
    },

    async snooze(choice: SnoozeChoice): Promise<void> {
      if (await mayCloseMore())
        await sendFromMore('snooze', { choice }, 'Reminder snoozed. The due date is unchanged.');
    },

    async addComment(): Promise<void> {
      const { more } = getState();
      const body = more?.comment.trim();
      if (body && more?.task.visibility === 'company') await sendFromMore('comments', { body }, 'Comment added.');
    },

    async closeMore(): Promise<void> {
      if (await mayCloseMore()) setState({ more: null });
    },
  };
}
