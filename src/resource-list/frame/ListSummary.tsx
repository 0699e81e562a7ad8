import { useDeferredValue } from 'react';

import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { useListState } from '@/resource-list/engine/useOpenList';

import { sumRows } from './rowSums';
import { SummaryLines, SummaryNote, SummaryText } from './SummaryText';

/** How many rows there are and what they come to, in the words of the kind that has its own. */
export function ListSummary() {
  const own = useListState((list) => list.kinds().find(({ summary }) => summary !== undefined)?.summary);
  const isWaiting = useListState((list) => list.read(loadSlice).loading === 'first');
  if (own === null || isWaiting) return null;
  const Summary = own ?? PlainSummary;
  return (
    <SummaryLines>
      <Summary />
    </SummaryLines>
  );
}

export function PlainSummary() {
  // The rows come first: they are never kept waiting for their sum.
  const rows = useDeferredValue(useListState((list) => list.rows('visible')));
  const hasDollars = useListState((list) => list.opening().flags.isInvoicesEndpoint);
  const { withAmount, tzs, usd } = sumRows(rows);
  const sum = joinFilled([formatMoneyWhole(tzs), (hasDollars || usd !== 0) && formatMoneyWhole(usd, 'USD')], ' · ');
  return (
    <>
      <SummaryText text={`Records: ${formatWhole(rows.length)}`} />
      {withAmount > 0 && <SummaryText text={`Total Amount: ${sum}`} />}
      <RestOnItsWay />
    </>
  );
}

function RestOnItsWay() {
  const { title } = useListState((list) => list.opening().props);
  const { loading, loadedCount } = useListState((list) => list.read(loadSlice));
  if (loading !== 'rest') return null;
  return (
    <SummaryNote
      text={`Loading more ${title.toLowerCase()} in background (${formatWhole(loadedCount)} loaded so far)…`}
    />
  );
}
