import { loadSlice } from '@/resource-list/engine/loadSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { RecordCount } from '@/resource-list/frame/ListSummary';
import { SummaryText } from '@/resource-list/frame/SummaryText';

import { salesTotals } from './registrationSales';

export function RegistrationSalesSummary() {
  const totals = salesTotals(useSettledState((list) => list.rows('visible')));
  // While rows are still loading, their sums would look like the final totals.
  const isPart = useListState((list) => list.read(loadSlice).loading === 'rest');
  return (
    <>
      <RecordCount />
      {totals !== '' && !isPart && <SummaryText text={totals} />}
    </>
  );
}
