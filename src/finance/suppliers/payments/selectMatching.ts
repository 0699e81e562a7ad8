import { createActionGuard } from '@/core/actions/actionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { formatWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadAllMatchingRows } from '@/resource-list/engine/matchingRows';

import { createPayableExpenseCheck, selectExpensesToPay } from './paySelection';

const guard = createActionGuard();

/** Selects all payable expenses that match the filters, including those that aren't loaded yet. */
export function selectAllMatchingUnpaidExpenses(list: OpenList): Promise<void> {
  return guard.run(() => selectMatching(list)).then(() => {});
}

async function selectMatching(list: OpenList): Promise<void> {
  if (!list.getSetup().session.token) return;
  try {
    const found = await loadAllMatchingRows(list, { payStatus: 'unpaid' });
    const payable = found.rows.filter(createPayableExpenseCheck(list));
    selectExpensesToPay(list, payable, 'replace');
    const count = formatWhole(payable.length);
    void showAlert(
      'Selection',
      found.truncated
        ? `Selected ${count} matching unpaid records (limit reached; ${formatWhole(found.matched)} match this filter). This is not only the current page.`
        : `Selected ${count} matching unpaid records in this search (test records stay hidden unless they are included). This is not only the current page.`,
    );
  } catch (error) {
    void showAlert('Select matching failed', parseApiError(error, "Couldn't load the matching expenses."));
  }
}
