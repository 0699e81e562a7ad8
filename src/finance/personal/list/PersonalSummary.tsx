import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { PlainSummary } from '@/resource-list/frame/ListSummary';
import { SummaryNote, SummaryText } from '@/resource-list/frame/SummaryText';

/** The sums of all records that match, in either currency, as the server gives them. */
export function PersonalSummary() {
  const { paging, hasMore, loadedCount } = useListState((list) => list.read(loadSlice));
  const isPaged = useListState((list) => list.opening().flags.isPersonalListExact);
  if (!isPaged) return <PlainSummary />;
  const { tzs, usd } = paging?.totals ?? {};
  const scope = hasMore ? 'Matching totals (not this page only, and not a full unfiltered history)' : 'Matching totals';
  return (
    <>
      {paging ? (
        <SummaryText text={`Showing ${formatWhole(loadedCount)} of ${formatWhole(paging.matched)} matching expenses`} />
      ) : (
        <PlainSummary />
      )}
      {tzs !== undefined && (
        <SummaryText text={`${scope}: ${formatMoneyWhole(tzs)} · ${formatMoneyWhole(usd ?? 0, 'USD')}`} />
      )}
      <SummaryNote text="Totals are for the current owner, description search and date filters. A page subtotal is never shown as the full historical total. Load more is after the records." />
    </>
  );
}
