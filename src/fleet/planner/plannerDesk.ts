import { createContext, use } from 'react';

import { createInboxDesk, type InboxDesk } from './inboxDesk';
import { createMemoryDesk, type MemoryDesk } from './memoryDesk';
import { createPlannerNotice, type PlannerNotice } from './plannerNotice';
import type { PlannerUser } from './tasksCore';
import { createTasksDesk, type TasksDesk } from './tasksDesk';

export interface PlannerDesk {
  readonly user: PlannerUser;
  readonly notice: PlannerNotice;
  readonly tasks: TasksDesk;
  readonly inbox: InboxDesk;
  readonly memory: MemoryDesk;
}

export function createPlannerDesk(user: PlannerUser): PlannerDesk {
  const notice = createPlannerNotice();
  return {
    user,
    notice,
    tasks: createTasksDesk(user, notice),
    inbox: createInboxDesk(user.token, notice),
    memory: createMemoryDesk(user.token, notice),
  };
}

export const PlannerDeskContext = createContext<PlannerDesk | null>(null);

export function usePlannerDesk(): PlannerDesk {
  const desk = use(PlannerDeskContext);
  if (!desk) throw new Error('The planner is not open.');
  return desk;
}
