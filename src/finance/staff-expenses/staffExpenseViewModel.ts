import { LOADING } from '@/core/actions/loaded';
import { readInto, withReadableError } from '@/core/view-models/readInto';

import { createDecisions } from './decisions';
import { createEntrySteps, readEntryChoices } from './entrySteps';
import { createMoneyRequestSteps } from './moneyRequestSteps';
import { fetchMoneyRequests } from './moneyRequests';
import { createStaffExpenseCore } from './staffExpenseCore';
import { fetchStaffExpenseLines, type LineFilter } from './staffExpenseLine';
import type { StaffRights } from './staffExpenseState';

export type StaffExpenseViewModel = ReturnType<typeof createStaffExpenseViewModel>;

export function createStaffExpenseViewModel(token: string, rights: StaffRights) {
  const core = createStaffExpenseCore(token);
  const { viewModel } = core;
  const { getState, setState } = viewModel.store;

  const readLines = readInto(viewModel, 'lines', {
    of: ['/staff-expenses'],
    async ask() {
      const { filter } = getState();
      const { lines, waiting } = await withReadableError(
        fetchStaffExpenseLines(token, filter),
        'Could not load supplier expenses.',
      );
      if (waiting) setState({ waiting });
      return lines;
    },
  });
  readInto(viewModel, 'requests', {
    of: ['/staff-expenses/inbox'],
    ask: () => withReadableError(fetchMoneyRequests(token), 'Could not load payment and transfer requests.'),
  });
  if (rights.enters) readEntryChoices(core);

  return {
    ...viewModel,
    rights,
    showLines(filter: LineFilter): Promise<unknown> {
      if (filter !== getState().filter) setState({ filter, lines: LOADING });
      return readLines();
    },
    ...createEntrySteps(core, readLines),
    ...createDecisions(core),
    ...createMoneyRequestSteps(core),
  };
}
