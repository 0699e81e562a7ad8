import { createContext, use } from 'react';

import { createInboxViewModel, type InboxViewModel } from './inboxViewModel';
import { createMemoryViewModel, type MemoryViewModel } from './memoryViewModel';
import { createPlannerNotice, type PlannerNotice } from './plannerNotice';
import type { PlannerUser } from './tasksInternals';
import { createTasksViewModel, type TasksViewModel } from './tasksViewModel';

export interface PlannerViewModel {
  readonly user: PlannerUser;
  readonly notice: PlannerNotice;
  readonly tasks: TasksViewModel;
  readonly inbox: InboxViewModel;
  readonly memory: MemoryViewModel;
}

export function createPlannerViewModel(user: PlannerUser): PlannerViewModel {
  const notice = createPlannerNotice();
  return {
    user,
    notice,
    tasks: createTasksViewModel(user, notice),
    inbox: createInboxViewModel(user.token, notice),
    memory: createMemoryViewModel(user.token, notice),
  };
}

export const PlannerViewModelContext = createContext<PlannerViewModel | null>(null);

export function usePlannerViewModel(): PlannerViewModel {
  const viewModel = use(PlannerViewModelContext);
  if (!viewModel) throw new Error('The planner is not open.');
  return viewModel;
}
