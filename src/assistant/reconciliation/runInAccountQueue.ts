import { createTaskQueue } from '@/core/actions/taskQueue';
import { runInOneTab } from '@/platform/runInOneTab';

const inTurn = createTaskQueue();

/**
 * Runs one series of writes to a bank account after the other, also across browser tabs. Each sees what the last one
 * has saved.
 */
export function runInAccountQueue<Done>(accountId: string, work: () => Promise<Done>): Promise<Done> {
  return inTurn(() => runInOneTab(`bank-account:${accountId}`, work));
}
