import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { RecordCount } from '@/resource-list/frame/ListSummary';
import { SummaryText } from '@/resource-list/frame/SummaryText';

import { formatRegistrationSalesTotals } from './registrationSales';

export function RegistrationSalesSummary() {
  const totals = formatRegistrationSalesTotals(useSettledState((list) => list.rows('visible')));
  // While rows are still loading, their sums would look like the final totals.
  const isPart = useListState((list) => list.read(loadStateSlice).loading === 'rest');
  return (
    <>
      <RecordCount />
      {totals !== '' && !isPart && <SummaryText text={totals} />}
    </>
  );
}
