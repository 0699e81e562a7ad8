import { LOADING } from '@/core/actions/loaded';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';

import { createDecisions } from './decisions';
import { createEntrySteps, readEntryChoices } from './entrySteps';
import { createMoneyRequestSteps } from './moneyRequestSteps';
import { fetchMoneyRequests } from './moneyRequests';
import { createStaffExpenseInternals } from './staffExpenseInternals';
import { fetchStaffExpenseLines, type LineFilter } from './staffExpenseLine';
import type { StaffRights } from './staffExpenseState';

export type StaffExpenseViewModel = ReturnType<typeof createStaffExpenseViewModel>;

export function createStaffExpenseViewModel(token: string, rights: StaffRights) {
  const internals = createStaffExpenseInternals(token);
  const { viewModel } = internals;
  const { getState, setState } = viewModel.store;

  const readLines = autoLoadField(viewModel, 'lines', {
    dependsOn: ['/staff-expenses'],
    async load() {
      const { filter } = getState();
      const { lines, waiting } = await withReadableError(
        fetchStaffExpenseLines(token, filter),
        'Could not load supplier expenses.',
      );
      if (waiting) setState({ waiting });
      return lines;
    },
  });
  autoLoadField(viewModel, 'requests', {
    dependsOn: ['/staff-expenses/inbox'],
    load: () => withReadableError(fetchMoneyRequests(token), 'Could not load payment and transfer requests.'),
  });
  if (rights.enters) readEntryChoices(internals);

  return {
    ...viewModel,
    rights,
    showLines(filter: LineFilter): Promise<unknown> {
      if (filter !== getState().filter) setState({ filter, lines: LOADING });
      return readLines();
    },
    ...createEntrySteps(internals, readLines),
    ...createDecisions(internals),
    ...createMoneyRequestSteps(internals),
  };
}
