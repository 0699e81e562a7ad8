import type { RecordKind } from '@/resource-list/contract/recordKind';

import { StockHelp } from './StockHelp';

/** What lies in the warehouse. */
export const stockKind: RecordKind = {
  id: 'stocks',
  fits: (flags) => flags.isStocksEndpoint,
  searchPlaceholder: 'Search item name, ids, on-hand, or lifetime issued…',
  header: { belowSearch: StockHelp },
};
