import { LOADING } from '@/core/actions/loaded';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';

import { createExpenseDecisionActions } from './expenseDecisionActions';
import { createExpenseFormActions, loadExpenseFormOptions } from './expenseFormActions';
import { createMoneyRequestActions } from './moneyRequestActions';
import { fetchMoneyRequests } from './moneyRequests';
import { createStaffExpenseInternals } from './staffExpenseInternals';
import { type ExpenseStatusFilter, fetchStaffExpenseLines } from './staffExpenseLine';
import type { StaffExpensePermissions } from './staffExpenseState';

export type StaffExpenseViewModel = ReturnType<typeof createStaffExpenseViewModel>;

export function createStaffExpenseViewModel(token: string, rights: StaffExpensePermissions) {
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
  if (rights.enters) loadExpenseFormOptions(internals);

  return {
    ...viewModel,
    rights,
    showLines(filter: ExpenseStatusFilter): Promise<unknown> {
      if (filter !== getState().filter) setState({ filter, lines: LOADING });
      return readLines();
    },
    ...createExpenseFormActions(internals, readLines),
    ...createExpenseDecisionActions(internals),
    ...createMoneyRequestActions(internals),
  };
}
