import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readActiveFlag } from '@/records/activeFlag';
import { readTruckIsActive } from '@/records/trucks/truckRows';
import type { Row } from '@/resource-list/contract/row';

import {
  createLabelReader,
  endpointContains,
  isAnyList,
  isOrderList,
  isRouteList,
  isTruckList,
  type LabelReader,
  type LabelRule,
} from './endpointRules';
import { orderStatusLabel } from './stockLabels';

function firstOf(...names: readonly string[]): LabelReader<void> {
  const fields = fieldList(...names);
  return (row) => firstFilledText(row, fields);
}

const RULES: readonly LabelRule<void>[] = [
  [endpointContains('tracking-summaries'), firstOf('stage', 'status')],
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
  [endpointContains('/trips'), firstOf('trip_status', 'status', 'current_stage')],
  [endpointContains('/payment-types'), (row) => activeWord(readActiveFlag(row)) ?? fieldText(row.status)],
  [isTruckList, (row) => activeWord(readTruckIsActive(row))],
  [isOrderList, (row) => orderStatusLabel(row) || null],
  [isAnyList, firstOf('status')],
];

function activeWord(isActive: boolean | null): string | null {
  if (isActive === null) return null;
  return isActive ? 'active' : 'inactive';
}

/** The status text of a row, which also decides the colours of its chip. Empty if it has none. */
export const endpointAwareStatus: (row: Row, endpoint: string) => string = createLabelReader(RULES);
