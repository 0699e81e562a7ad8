import type { RecordKind } from '@/resource-list/contract/recordKind';
import { createExplainedSummary } from '@/resource-list/frame/ListSummary';

const HELP = [
  'Kila mstari ni bidhaa moja kwenye hifadhi. “On hand now” = idadi iliyopo sasa; “Lifetime issued” = jumla ya kiasi kilichotolewa tangu mwanzo (si kilichobaki).',
  'Each row is one product in the warehouse. On hand now = units available; Lifetime issued = cumulative quantity issued on orders (not remaining).',
].join(' ');

/** The products in the warehouse. */
export const stockKind: RecordKind = {
  searchPlaceholder: 'Search item name, on-hand, or lifetime issued…',
  summary: createExplainedSummary(HELP),
  // The title and subtitle already show all figures.
  card: { header: () => ({ meta: '' }) },
};
