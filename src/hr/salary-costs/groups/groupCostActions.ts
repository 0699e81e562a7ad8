import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import { validateCostGroupPreview } from './costGroupDraft';
import type { SalaryCostGroupSummary } from './costGroups';
import { COST_GROUP_BUSY_KEY, type CostGroupsInternals, groupMonthCostKey } from './costGroupsState';
import { fetchGroupCost, fetchUnsavedGroupPreview, saveGroupMonthCosts } from './groupAllocation';

export const GROUP_PREVIEW_BUSY_KEY = 'preview';
const TYPING_MS = 200;
const HALF_TYPED = 'Use YYYY-MM for the payroll month.';

/** Costs of the groups in the chosen payroll month. */
export function createGroupCostActions({ token, viewModel, tell }: CostGroupsInternals) {
  const { getState, setState } = viewModel.store;
  const runs = createLatestRequestGuard();
  let typing: ReturnType<typeof setTimeout> | undefined;

  /** Loads the groups one after another, because thirty requests at once would slow down the whole app. */
  async function readCosts(rows: readonly SalaryCostGroupSummary[]): Promise<void> {
    const run = runs.enter();
    const { month } = getState();
    if (!isCompleteMonth(month)) return;
    for (const { id, memberCount } of rows) {
      if (memberCount === 0) continue;
      const cost = await fetchGroupCost(token, month, id).then(formatMoneyWhole, (error: unknown) =>
        parseApiError(error, 'Period employer cost could not be loaded.'),
      );
      if (!run.current) return;
      setState(({ costs }) => ({ costs: new Map(costs).set(groupMonthCostKey(id, month), cost) }));
    }
  }

  return {
    readCosts,
    chooseMonth(month: string): void {
      runs.close();
      setState({ month, preview: null });
      clearTimeout(typing);
      typing = setTimeout(() => void readCosts(getState().list.value ?? []), TYPING_MS);
    },
    async previewEntries(): Promise<void> {
      const { entries, month } = getState();
      const complaint = isCompleteMonth(month) ? validateCostGroupPreview(entries) : HALF_TYPED;
      if (complaint) return tell(complaint, true);
      await viewModel.runAction(
        GROUP_PREVIEW_BUSY_KEY,
        async () => {
          const preview = await fetchUnsavedGroupPreview(token, month, entries);
          const now = getState();
          if (now.entries === entries && now.month === month) setState({ preview });
          return '';
        },
        'Could not preview this group.',
      );
    },
    async saveMonth(): Promise<void> {
      const { opened, month, leftOut } = getState();
      if (!opened) return;
      if (!isCompleteMonth(month)) return tell(HALF_TYPED, true);
      await viewModel.runAction(
        COST_GROUP_BUSY_KEY,
        async () => {
          await saveGroupMonthCosts(token, opened.id, month, leftOut);
          return `Payroll month ${month} saved. Later group edits will not change it. No expense or salary payment was created.`;
        },
        'Could not save this payroll month. Your entries are still here.',
        'month',
      );
    },
  };
}
