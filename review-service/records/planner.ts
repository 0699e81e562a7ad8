/*
 * Sets up the planner with sample tasks and with empty lists of documents and rules. Each task
 * starts from the values that readPlannerTask returns, then gets its due date and people, and last
 * the facts particular to it, before it is saved in the store. The people are looked up by role in
 * the accounts, so tasks carry the ids of real test users.
 */
import { type PlannerTask, readPlannerTask } from '@/fleet/planner/plannerTask';
import { TaskFixtureStore } from '@/fleet/planner/taskFixtureStore';

import { type Account, accountWithRole } from './accounts';
import type { Seed } from './seed';

export interface InboxDocument {
  readonly id: string;
  /** The user whose inbox contains the document. */
  readonly user_id: string;
  readonly filename: string;
  readonly status: string;
  readonly amount: number | null;
  readonly currency: string;
  readonly reference: string | null;
  readonly identifier: string | null;
  readonly extracted: { readonly date: string; readonly payer: string; readonly payee: string } | null;
  readonly duplicateOfId: string | null;
  /**
   * Can be changed in place, unlike the other fields.
   */
  classification: { readonly fromLabel: string; readonly toLabel: string } | null;
}

export interface MemoryRule {
  readonly id: string;
  readonly user_id: string;
  readonly classification: { readonly fromLabel: string; readonly toLabel: string };
  readonly identifier: string;
  timesConfirmed: number;
  enabled: boolean;
}

/** Tasks, and documents that can be turned into tasks. */
export interface Planner {
  readonly tasks: TaskFixtureStore;
  /**
   * The list itself is read-only, so a change means assigning a new array. The rules work the
   * other way round: their array stays and is changed in place.
   */
  documents: readonly InboxDocument[];
  readonly rules: MemoryRule[];
}

export function seedPlanner(seed: Seed, accounts: readonly Account[]): Planner {
  const tasks = new TaskFixtureStore();
  // Reduces an account to the id and full name that a task stores for its creator and assignee.
  const named = (role: string) => {
    const { id, first_name, last_name } = accountWithRole(accounts, role);
    return { id, name: `${first_name} ${last_name}` };
  };
  const [admin, clerk, owner] = [named('Admin'), named('Clerk'), named('Truck Owner')];
  // The pair is creator first, then assignee. A count of 3 becomes daysAgo(-3), three days from
  // now, while -2 gives a task that is two days overdue; null leaves the due date empty. The facts
  // are spread last, so they win over everything set before them.
  const add = (
    [from, to]: readonly (typeof admin)[],
    title: string,
    daysAhead: number | null,
    facts: Partial<PlannerTask> = {},
  ) =>
    tasks.save({
      ...readPlannerTask({ title, taskType: 'general', reminderOffsets: 'at_due' }),
      dueDate: daysAhead === null ? '' : seed.daysAgo(-daysAhead),
      createdBy: from?.id ?? '',
      createdByName: from?.name ?? '',
      assignedTo: to?.id ?? '',
      assignedToName: to?.name ?? '',
      ...facts,
    });
  add([admin, admin], 'Call the port about the held container', 0, { taskType: 'call', dueTime: '09:30' });
  add([admin, clerk], 'Collect the signed delivery notes', 0, { visibility: 'company', priority: 'high' });
  add([admin, admin], 'Pay the yard rent', -2, { taskType: 'payment_reminder', amount: 1_250_000, priority: 'urgent' });
  add([clerk, clerk], 'Ask for the overdue invoice', -1, { taskType: 'customer_followup', visibility: 'company' });
  add([admin, admin], 'Meet the insurer', 3, {
    taskType: 'appointment',
    dueTime: '14:00',
    endTime: '15:00',
    location: 'Kurasini office',
    personLabel: 'Bima Salama Insurance',
  });
  add([admin, admin], 'Check the weekly fuel list', 5, { recurrence: 'weekly' });
  add([admin, admin], 'Tidy the spare parts store', null);
  add([owner, owner], 'Renew the road licence', 4, { taskType: 'truck_task' });
  return { tasks, documents: [], rules: [] };
}
