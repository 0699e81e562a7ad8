import type { RecordKind } from '@/resource-list/contract/recordKind';

import { TripStatusChips } from './TripStatusChips';
import { tripCard } from './tripCard';
import { tripRows } from './tripRows';

/** For all lists whose rows have the status of a trip: trips, routes and tracked trucks. */
export const tripKind: RecordKind = {
  hasOneSize: ({ path }) => path === '/trips',
  rows: tripRows,
  header: { filters: TripStatusChips },
  card: tripCard,
};
