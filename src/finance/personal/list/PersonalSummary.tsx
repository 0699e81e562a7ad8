import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { PlainSummary, RecordCount } from '@/resource-list/frame/ListSummary';
import { SummaryText } from '@/resource-list/frame/SummaryText';

import { isPersonalListExact, personalRecordPlural } from './personalLists';
import { personalSlice } from './personalSlice';

const OWNER_HELP = [
  'Owner selection searches that person’s full authorised history on the server. Description search is a separate field above. Date chips default to all dates, newest first. Exports follow the same filters. Duplicate names stay as separate owners — pick the person from the list.',
  'Selecting an owner does not change the description search. Clear owner is a separate action.',
];
const HELP = [
  'Totals are for the current owner, description search and date filters. A page subtotal is never shown as the full historical total. Load more is after the records.',
  ...OWNER_HELP,
].join('\n');

/** The server's totals of all matching records, not only of the loaded ones. */
export function PersonalSummary() {
  const { paging, hasMore, loadedCount } = useListState((list) => list.read(loadStateSlice));
  const isPaged = useListState((list) => isPersonalListExact(list.getSetup().flags));
  const records = useListState((list) => personalRecordPlural(list.getSetup().flags));
  const owner = useListState(selectedOwnerName);
  if (!isPaged) {
    return (
      <FoldedHelp text={OWNER_HELP.join('\n')}>
        <PlainSummary owner={owner} />
      </FoldedHelp>
    );
  }
  const { tzs, usd } = paging?.totals ?? {};
  const scope = hasMore ? 'Matching totals (not this page only, and not a full unfiltered history)' : 'Matching totals';
  return (
    <FoldedHelp text={HELP}>
      {paging ? (
        <SummaryText
          text={joinFilled(
            [`Showing ${formatWhole(loadedCount)} of ${formatWhole(paging.matched)} matching ${records}`, owner],
            ' · ',
          )}
        />
      ) : (
        <RecordCount owner={owner} />
      )}
      {tzs !== undefined && (
        <SummaryText text={`${scope}: ${formatMoneyWhole(tzs)} · ${formatMoneyWhole(usd ?? 0, 'USD')}`} />
      )}
    </FoldedHelp>
  );
}

/** Name of the truck owner that the list is filtered by. */
export function selectedOwnerName(list: OpenList): string {
  const { personalOwnerFilterId: id, personalOwnerFilterLabel: label } = list.read(personalSlice);
  if (!id) return '';
  return label.trim() && label !== id ? label.trim() : 'selected owner';
}
