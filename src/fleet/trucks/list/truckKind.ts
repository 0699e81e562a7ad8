import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { withQuery } from '@/resource-list/engine/withQuery';
import { explainedSummary } from '@/resource-list/frame/ListSummary';

import { truckCard } from './truckCard';
import { truckRows } from './truckRows';

const truckSource: ListSource = {
  requestPath: (path) => withQuery(path, 'include_finance', '1'),
  timeoutMs: 120_000,
};

export const truckKind: RecordKind = {
  id: 'trucks',
  fits: (flags) => flags.isTrucksEndpoint,
  source: () => truckSource,
  rows: truckRows,
  summary: explainedSummary('All dates · TZS route invoices, route expenses, and monthly indirect'),
  card: truckCard,
};
