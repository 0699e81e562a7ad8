import { createContext, use } from 'react';

import { createDocumentInboxViewModel, type DocumentInboxViewModel } from './documentInboxViewModel';
import { createDocumentMemoryViewModel, type DocumentMemoryViewModel } from './documentMemoryViewModel';
import { createPlannerNoticeStore, type PlannerNoticeStore } from './plannerNoticeStore';
import type { PlannerUser } from './tasksInternals';
import { createTasksViewModel, type TasksViewModel } from './tasksViewModel';

export interface PlannerViewModel {
  readonly user: PlannerUser;
  readonly notice: PlannerNoticeStore;
  readonly tasks: TasksViewModel;
  readonly inbox: DocumentInboxViewModel;
  readonly memory: DocumentMemoryViewModel;
}

export function createPlannerViewModel(user: PlannerUser): PlannerViewModel {
  const notice = createPlannerNoticeStore();
  return {
    user,
    notice,
    tasks: createTasksViewModel(user, notice),
    inbox: createDocumentInboxViewModel(user.token, notice),
    memory: createDocumentMemoryViewModel(user.token, notice),
  };
}

export const PlannerViewModelContext = createContext<PlannerViewModel | null>(null);

export function usePlannerViewModel(): PlannerViewModel {
  const viewModel = use(PlannerViewModelContext);
  if (!viewModel) throw new Error('The planner is not open.');
  return viewModel;
}
