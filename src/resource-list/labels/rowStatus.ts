import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readActiveFlag } from '@/records/activeFlag';
import { readTruckIsActive } from '@/records/trucks/truckRows';
import type { Row } from '@/resource-list/contract/row';

import {
  anyList,
  isOrderList,
  isRouteList,
  isTruckList,
  type LabelReader,
  type LabelRule,
  labelReader,
  mentions,
} from './endpointRules';
import { orderStatus } from './stockLabels';

function firstOf(...names: readonly string[]): LabelReader<void> {
  const fields = fieldList(...names);
  return (row) => firstFilledText(row, fields);
}

const RULES: readonly LabelRule<void>[] = [
  [mentions('tracking-summaries'), firstOf('stage', 'status')],
  [
    isRouteList,
    firstOf(
      'status',
      'route_status',
      'route.status',
      'trip.status',
      'trip.trip_status',
      'trip_status',
      'current_stage',
    ),
  ],
  [mentions('/trips'), firstOf('trip_status', 'status', 'current_stage')],
  [mentions('/payment-types'), (row) => activeWord(readActiveFlag(row)) ?? fieldText(row.status)],
  [isTruckList, (row) => activeWord(readTruckIsActive(row))],
  [isOrderList, (row) => orderStatus(row) || null],
  [anyList, firstOf('status')],
];

function activeWord(isActive: boolean | null): string | null {
  if (isActive === null) return null;
  return isActive ? 'active' : 'inactive';
}

/** The word that colours and sorts a row, as the record has it; empty when it has none. */
export const endpointAwareStatus: (row: Row, endpoint: string) => string = labelReader(RULES);
