import type { ComponentType } from 'react';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { countWithNoun } from '@/core/text/countWithNoun';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import type { Row } from '@/resource-list/contract/row';
import { findKindForSlot } from '@/resource-list/engine/findKindForSlot';
import { formatRowCount, isRowCountUnknown, loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { findRecordAmountReaders } from '@/resource-list/labels/recordAmountReaders';

import { FoldedHelp } from './FoldedHelp';
import { sumRows } from './rowSums';
import { SummaryLines, SummaryNote, SummaryText } from './SummaryText';

const NOTHING_YET = { rows: [] as readonly Row[], isPart: false };

/** The number of rows and their sum, or the summary of the list's kind. */
export function ListSummary() {
  const own = useListState((list) => findKindForSlot(list, 'summary')?.summary);
  const isWaiting = useListState((list) => list.read(loadStateSlice).loading === 'first');
  const isIncomplete = useListState((list) => list.read(loadStateSlice).isIncomplete);
  if (own === null || isWaiting) return null;
  const Summary = isIncomplete ? RecordCount : (own ?? PlainSummary);
  return (
    <SummaryLines>
      <Summary />
    </SummaryLines>
  );
}

interface PlainSummaryProps {
  /** Whose records they are, if the list is filtered by a person. */
  readonly owner?: string;
}

export function PlainSummary({ owner }: PlainSummaryProps) {
  const { rows, isPart } = useSettledState(
    (list) => ({ rows: list.rows('visible'), isPart: list.read(loadStateSlice).loading === 'rest' }),
    NOTHING_YET,
  );
  const money = useListState(findRecordAmountReaders);
  const { amount, unpaid, unreadable } = sumRows(rows, money);
  const inWords = ({ tzs, usd }: DualAmount) =>
    joinFilled(
      [formatMoneyWhole(tzs), (money.showsBothCurrencies || usd !== 0) && formatMoneyWhole(usd, 'USD')],
      ' · ',
    );
  return (
    <>
      <RecordCount owner={owner} />
      {/* The sum of only some rows would look like the total. */}
      {amount && !isPart && (
        <SummaryText
          text={joinFilled(
            [
              `Total Amount: ${inWords(amount)}`,
              unpaid && `unpaid ${inWords(unpaid)}`,
              unreadable > 0 && `${countWithNoun(unreadable, 'amount')} can't be read`,
            ],
            ' · ',
          )}
        />
      )}
      <LoadingRest />
    </>
  );
}

/** The plain summary with an explanation, for kinds whose figures need one. */
export function createExplainedSummary(help: string): ComponentType {
  return () => (
    <FoldedHelp text={help}>
      <PlainSummary />
    </FoldedHelp>
  );
}

/** The number of rows on screen without their sum, for lists that may be loaded only in part. */
export function RecordCount({ owner }: PlainSummaryProps) {
  // Read in the same way as the sums next to it, so that both are about the same rows.
  const { count, load } = useSettledState((list) => ({
    count: list.rows('visible').length,
    load: list.read(loadStateSlice),
  }));
  // Don't show 0 before the server has answered a new search.
  const isOpen = isRowCountUnknown(load) || load.loading !== null;
  return (
    (count > 0 || !isOpen) && (
      <SummaryText text={joinFilled([`Records: ${formatRowCount(load, count) ?? formatWhole(count)}`, owner], ' · ')} />
    )
  );
}

function LoadingRest() {
  const { title } = useListState((list) => list.getSetup().props);
  const { loading, loadedCount } = useListState((list) => list.read(loadStateSlice));
  // `loadedCount` is 0 while the rest comes from the cache, which takes only a moment.
  if (loading !== 'rest' || loadedCount === 0) return null;
  return (
    <SummaryNote
      text={`Loading more ${title.toLowerCase()} in background (${formatWhole(loadedCount)} loaded so far)…`}
    />
  );
}
