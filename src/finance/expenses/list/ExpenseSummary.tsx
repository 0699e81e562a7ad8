import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { PlainSummary, RecordCount } from '@/resource-list/frame/ListSummary';
import { SummaryNote, SummaryText } from '@/resource-list/frame/SummaryText';

import { isRouteExpensesListExact } from './expenseSlice';

/** Shows the server's totals, because only some of the expenses are loaded on the device. */
export function ExpenseSummary() {
  const isPaged = useListState((list) => isRouteExpensesListExact(list.getSetup().flags));
  return isPaged ? <FilteredTotals /> : <PlainSummary />;
}

const PAGE_HELP = 'Totals below are for the current filter, not the whole history.';
const HELP =
  'This page is the loaded rows. Filtered totals and CSV/PDF/Excel use the current search, pay status and whether test records are included, not the whole history. Load more is after the records.';

function FilteredTotals() {
  const { paging, hasMore, loadedCount, loading } = useListState((open) => open.read(loadStateSlice));
  const isNarrowed = useListState((open) => open.rows('visible').length < open.rows('loaded').length);
  const matched = paging ? formatWhole(paging.matched) : '…';
  const isComplete = paging !== null && !hasMore;
  const { amount, unpaid } = paging?.totals ?? {};
  return (
    <>
      {isNarrowed ? (
        // The list is also filtered on the device, so the server's totals would be too high.
        <PlainSummary />
      ) : (
        <FoldedHelp text={isComplete ? HELP : `${PAGE_HELP} ${HELP}`}>
          {paging || hasMore ? (
            <SummaryText
              text={
                isComplete
                  ? `Filtered total ${matched} expenses`
                  : `This page ${formatWhole(loadedCount)} of ${matched} matching.`
              }
            />
          ) : (
            <RecordCount />
          )}
          {amount !== undefined && unpaid !== undefined && (
            <SummaryText
              text={`${isComplete ? 'Complete filtered totals' : 'Filtered totals (not a full-history total)'}: ${formatMoneyWhole(amount)} · unpaid ${formatMoneyWhole(unpaid)}`}
            />
          )}
        </FoldedHelp>
      )}
      {isNarrowed && hasMore && (
        <SummaryNote text={`Only ${formatWhole(loadedCount)} expenses are loaded so far. There may be more matches.`} />
      )}
      {loading && (
        <SummaryNote text="Loading this page of expenses. Search and filters run on the server so the full history is not downloaded." />
      )}
    </>
  );
}
