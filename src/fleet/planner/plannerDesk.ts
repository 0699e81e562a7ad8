import { createContext, use } from 'react';

import { createInboxDesk, type InboxDesk } from './inboxDesk';
import { createPlannerPresses, type PlannerPresses } from './plannerPresses';
import { createTasksDesk, type PlannerUser, type TasksDesk } from './tasksDesk';

export interface PlannerDesk {
  readonly user: PlannerUser;
  readonly presses: PlannerPresses;
  readonly tasks: TasksDesk;
  readonly inbox: InboxDesk;
}

export function createPlannerDesk(user: PlannerUser): PlannerDesk {
  const presses = createPlannerPresses();
  return {
    user,
    presses,
    tasks: createTasksDesk(user, presses),
    inbox: createInboxDesk(user.token, presses),
  };
}

export const PlannerDeskContext = createContext<PlannerDesk | null>(null);

export function usePlannerDesk(): PlannerDesk {
  const desk = use(PlannerDeskContext);
  if (!desk) throw new Error('The planner is not open.');
  return desk;
}
