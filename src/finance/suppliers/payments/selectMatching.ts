import { createActionGuard } from '@/core/actions/actionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { sameEntries } from '@/core/json/sameEntries';
import { formatWhole } from '@/core/money/moneyText';
import { fetchExpensesMatchingForExport } from '@/core/server-calls/matchingRows';
import { expenseSource } from '@/finance/expenses/list/expenseSource';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';

import { ofPayFilter, payFilterSlice } from './payFilter';
import { payableTest, selectToPay } from './paySelection';

const guard = createActionGuard();

/** Selects every payable expense that the list's search and the filter find, also those that aren't loaded. */
export function selectAllMatchingUnpaidExpenses(list: OpenList): Promise<void> {
  return guard.run(() => selectMatching(list)).then(() => {});
}

async function selectMatching(list: OpenList): Promise<void> {
  const { flags, session } = list.opening();
  if (!session.token) return;
  const asked = () => ({
    ...list.read(payFilterSlice),
    ...expenseSource.filters?.(list),
    userKey: list.opening().session.userKey,
    endpoint: list.opening().flags.endpoint,
  });
  const before = asked();
  try {
    const found = flags.isRouteExpensesListExact
      ? await findExpenses(session.token, list)
      : { rows: list.rows('visible'), matched: 0, truncated: false };
    // What was found for another search or supplier must not be paid.
    if (!sameEntries(before, asked())) return;
    const payable = ofPayFilter(found.rows, list.read(payFilterSlice)).filter(payableTest(list));
    selectToPay(list, payable, 'replace');
    const count = formatWhole(payable.length);
    void showAlert(
      'Selection',
      found.truncated
        ? `Selected ${count} matching unpaid records (limit reached; ${formatWhole(found.matched)} match this filter). This is not only the current page.`
        : `Selected ${count} matching unpaid records in this search (test records stay hidden unless Include QA is on). This is not only the current page.`,
    );
  } catch (error) {
    void showAlert('Select matching failed', parseApiError(error, 'Unable to load matching expense ids.'));
  }
}

async function findExpenses(token: string, list: OpenList) {
  const filters = expenseSource.filters?.(list) ?? {};
  const found = await fetchExpensesMatchingForExport(token, {
    search: filters.search,
    payStatus: filters.payStatus === 'paid' ? 'paid' : 'unpaid',
    includeQa: filters.includeQa === '1',
  });
  return { ...found, rows: expenseSource.prepare?.(found.rows, filters) ?? found.rows };
}
