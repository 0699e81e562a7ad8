import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { readTrailerNumber } from '@/records/trucks/truckNumber';
import { readTruckFleetStatusLabel } from '@/records/trucks/truckRows';
import type { Row } from '@/resource-list/contract/row';

import { createFactLineFormatter } from './endpointRules';

const DRIVER = fieldList('open_trip_driver', 'driver_name');
const DRIVER_NAME_PARTS = fieldList('driver_first_name', 'driver_last_name');

export const truckMeta = createFactLineFormatter(
  ' | ',
  ['Driver: ', (row) => firstFilledText(row, DRIVER) || joinFilled(fieldTexts(row, DRIVER_NAME_PARTS), ' ')],
  ['Status: ', readTruckFleetStatusLabel],
  ['Trailer: ', readTrailerNumber],
  ['Current trip: ', currentTrip],
);

/** Truck lists for pickers have no trip fields. Then the text is empty. */
function currentTrip({ open_trip_count, open_trip_number, isOnTrip }: Row): string {
  if (open_trip_count === undefined && isOnTrip === undefined) return '';
  if (Number(open_trip_count) > 0) return fieldText(open_trip_number) || 'open';
  return isOnTrip === true || isOnTrip === 1 ? 'open' : 'none';
}
