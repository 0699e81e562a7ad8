import type { RecordKind } from '@/resource-list/contract/recordKind';

import { StockSummary } from './StockSummary';

/** What lies in the warehouse. */
export const stockKind: RecordKind = {
  id: 'stocks',
  fits: (flags) => flags.isStocksEndpoint,
  searchPlaceholder: 'Search item name, ids, on-hand, or lifetime issued…',
  summary: StockSummary,
  // The title and the line below it hold every figure, and the list explains them once.
  card: { header: () => ({ meta: '' }) },
};
