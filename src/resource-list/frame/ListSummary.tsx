import type { ComponentType } from 'react';

import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import type { Row } from '@/resource-list/contract/row';
import { countInWords, isUnknown, loadSlice } from '@/resource-list/engine/loadSlice';
import { kindAt } from '@/resource-list/engine/singlePlace';
import { useListState } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { moneyOf } from '@/resource-list/labels/rowMoney';

import { FoldedHelp } from './FoldedHelp';
import { sumRows } from './rowSums';
import { SummaryLines, SummaryNote, SummaryText } from './SummaryText';

const NOTHING_YET = { rows: [] as readonly Row[], isPart: false };

/** How many rows there are and what they come to, in the words of the kind that has its own. */
export function ListSummary() {
  const own = useListState((list) => kindAt(list, 'summary')?.summary);
  const isWaiting = useListState((list) => list.read(loadSlice).loading === 'first');
  if (own === null || isWaiting) return null;
  const Summary = own ?? PlainSummary;
  return (
    <SummaryLines>
      <Summary />
    </SummaryLines>
  );
}

interface PlainSummaryProps {
  /** Whose records they are, where the list is filtered by a person. */
  readonly owner?: string;
}

export function PlainSummary({ owner }: PlainSummaryProps) {
  const { rows, isPart } = useSettledState(
    (list) => ({ rows: list.rows('visible'), isPart: list.read(loadSlice).loading === 'rest' }),
    NOTHING_YET,
  );
  const money = useListState(moneyOf);
  const { amount, unpaid } = sumRows(rows, money);
  const inWords = ({ tzs, usd }: DualAmount) =>
    joinFilled([formatMoneyWhole(tzs), (money.inBothCurrencies || usd !== 0) && formatMoneyWhole(usd, 'USD')], ' · ');
  return (
    <>
      <RecordCount owner={owner} />
      {/* The sum of a part would pass for the whole. */}
      {amount && !isPart && (
        <SummaryText
          text={joinFilled([`Total Amount: ${inWords(amount)}`, unpaid && `unpaid ${inWords(unpaid)}`], ' · ')}
        />
      )}
      <RestOnItsWay />
    </>
  );
}

/** The same for a kind whose figures need an explanation. */
export function explainedSummary(help: string): ComponentType {
  return () => (
    <FoldedHelp text={help}>
      <PlainSummary />
    </FoldedHelp>
  );
}

/** The rows on screen, which may be a part of the list: their number, and no sum that would pass for the whole. */
export function RecordCount({ owner }: PlainSummaryProps) {
  // Read like the sums beside it: they belong to the same rows.
  const { count, load } = useSettledState((list) => ({
    count: list.rows('visible').length,
    load: list.read(loadSlice),
  }));
  // Until the server has answered a new search, that this device knows no match says nothing.
  const isOpen = isUnknown(load) || load.loading !== null;
  return (
    (count > 0 || !isOpen) && (
      <SummaryText text={joinFilled([`Records: ${countInWords(load, count) ?? formatWhole(count)}`, owner], ' · ')} />
    )
  );
}

function RestOnItsWay() {
  const { title } = useListState((list) => list.opening().props);
  const { loading, loadedCount } = useListState((list) => list.read(loadSlice));
  // The rest of what the device has kept is there in a moment.
  if (loading !== 'rest' || loadedCount === 0) return null;
  return (
    <SummaryNote
      text={`Loading more ${title.toLowerCase()} in background (${formatWhole(loadedCount)} loaded so far)…`}
    />
  );
}
