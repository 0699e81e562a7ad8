import { createTurns } from '@/core/actions/turns';
import { inTabTurn } from '@/platform/tabTurns';

const inTurn = createTurns();

/** One series of writes to a bank account after another, also from other tabs: each begins with what the last has left. */
export function inAccountTurn<Done>(accountId: string, work: () => Promise<Done>): Promise<Done> {
  return inTurn(() => inTabTurn(`bank-account:${accountId}`, work));
}
