import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { plannerErrorMessage } from './plannerNoticeStore';
import type { PlannerTask } from './plannerTask';
import type { TasksInternals } from './tasksInternals';

export type SnoozeChoice = '15m' | '1h' | 'tomorrow_morning';

export function createTaskActions({ user, viewModel }: TasksInternals) {
  const { token } = user;
  const { getState, setState } = viewModel.store;

  /** Closes the "More" sheet after a success. After a failure, it shows the error and keeps the typed comment. */
  async function sendFromMore(step: string, body: JsonRecord, done: string): Promise<void> {
    const { more } = getState();
    if (!more) return;
    const { id } = more.task;
    const isOpen = () => getState().more?.task.id === id;
    await viewModel.runAction(
      id,
      async () => {
        await mutateAuthedResource('POST', apiPath`/planner/tasks/${id}/${step}`, token, body);
        if (isOpen()) setState({ more: null });
        return done;
      },
      (error) => {
        const complaint = plannerErrorMessage(error);
        if (!isOpen()) return complaint;
        setState((state) => ({ more: state.more && { ...state.more, complaint } }));
        return undefined;
      },
    );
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

    snooze: (choice: SnoozeChoice) =>
      sendFromMore('snooze', { choice }, 'Reminder snoozed. The due date is unchanged.'),

    async addComment(): Promise<void> {
      const { more } = getState();
      const body = more?.comment.trim();
      if (body && more?.task.visibility === 'company') await sendFromMore('comments', { body }, 'Comment added.');
    },
  };
}
