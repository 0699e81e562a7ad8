/*
 * Builds the staff expense desk for one session: a store, the readers that fill it and the actions
 * of the screen. The readers for lines and requests are registered first, because the entry steps
 * need `readLines` to refresh the list after a save. The parts share one room, and with it one
 * store.
 */
import { LOADING } from '@/core/actions/loaded';
import { inWords, readInto } from '@/core/desks/readInto';

import { createDecisions } from './decisions';
import { createEntrySteps, readEntryChoices } from './entrySteps';
import { createMoneyRequestSteps } from './moneyRequestSteps';
import { fetchMoneyRequests } from './moneyRequests';
import { fetchStaffExpenseLines, type LineFilter } from './staffExpenseLine';
import { createStaffExpenseRoom } from './staffExpenseRoom';
import type { StaffRights } from './staffExpenseState';

export type StaffExpenseDesk = ReturnType<typeof createStaffExpenseDesk>;

export function createStaffExpenseDesk(token: string, rights: StaffRights) {
  const room = createStaffExpenseRoom(token);
  const { desk } = room;
  const { getState, setState } = desk.store;

  const readLines = readInto(desk, 'lines', {
    of: ['/staff-expenses'],
    async ask() {
      const { filter } = getState();
      const { lines, waiting } = await inWords(
        fetchStaffExpenseLines(token, filter),
        'Could not load supplier expenses.',
      );
      // A reply without `waiting` leaves the previous value in place.
      if (waiting) setState({ waiting });
      return lines;
    },
  });
  readInto(desk, 'requests', {
    of: ['/staff-expenses/inbox'],
    ask: () => inWords(fetchMoneyRequests(token), 'Could not load payment and transfer requests.'),
  });
  // The choices of the entry form are read only for users who may enter expenses.
  if (rights.enters) readEntryChoices(room);

  return {
    ...desk,
    rights,
    showLines(filter: LineFilter): Promise<unknown> {
      // Clears the list only when the filter changes, so lines of the old filter are not shown
      // under the new one. With the same filter they stay visible during the reload.
      if (filter !== getState().filter) setState({ filter, lines: LOADING });
      return readLines();
    },
    ...createEntrySteps(room, readLines),
    ...createDecisions(room),
    ...createMoneyRequestSteps(room),
  };
}
