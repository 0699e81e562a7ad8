import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { PlainSummary } from '@/resource-list/frame/ListSummary';

const HELP = [
  'Kila mstari ni bidhaa moja kwenye hifadhi. “On hand now” = idadi iliyopo sasa; “Lifetime issued” = jumla ya kiasi kilichotolewa tangu mwanzo (si kilichobaki).',
  'Each row is one product in the warehouse. On hand now = units available; Lifetime issued = cumulative quantity issued on orders (not remaining).',
].join(' ');

export function StockSummary() {
  return (
    <FoldedHelp text={HELP}>
      <PlainSummary />
    </FoldedHelp>
  );
}
